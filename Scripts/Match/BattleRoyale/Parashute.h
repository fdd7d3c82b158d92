#pragma once
#include "Engine/Engine.h"

// A parachute or glider that somebody hangs on. It opens at once, and flies off when he lets go.
class Parashute : public Component {
public:
    // Also for the shop. None when the tables have no such one.
    static Ref<Parashute> InstantiateOffline(const std::string& parashuteId, const Ref<SceneObject>& parentTo);

    void Open();   // with a jerk
    void LetGo();  // it is gone soon after

private:
    bool _isGlider = false;

    Routine Unfold();
    Routine FlyOff();

    DESCRIBE(Parashute, (Component), (Open, LetGo), (_isGlider))
};
