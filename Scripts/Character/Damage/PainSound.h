#pragma once
#include "Engine/Engine.h"

// What the player hears when something hurts him. With closed eyes he
// can tell what it was and, where somebody did it, from which side.
class PainSound {
public:
    // The weapon's key, "Storm" or "Water"; whoever did it, if
    // anybody; whether it is the fire or the poison of an earlier hit.
    static void Play(const std::string& weapon, const Ref<SceneObject>& attacker, bool lingers);

private:
    static bool IsBlade(const std::string& weapon, const Vector3& way);
};
