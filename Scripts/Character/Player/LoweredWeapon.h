#pragma once
#include "Engine/Engine.h"

// What the player had in his hand before his eyes sinks out of his sight while
// the next weapon comes. It is only seen: the weapon itself is away already.
class LoweredWeapon : public Component {
public:
    // A grenade that was thrown leaves nothing.
    static void LeaveBehind(const Ref<SceneObject>& weapon, const Ref<SceneObject>& eyes) {
        const Ref<SceneObject> look = weapon->Child("Model");
        if (look && look->IsActive()) Copy(look, At(eyes, Keep::WorldPose))->Add<LoweredWeapon>();
    }

private:
    float _speed = 0, _sunk = 0;  // meters

    void OnFrame() override {
        constexpr float pull = 60, droops = 300, deepest = 0.5f;  // m/s², degrees a second, meters
        _speed += pull * Time::Delta();
        _sunk += _speed * Time::Delta();
        Object()->SetLocalPosition(Object()->LocalPosition() - Vector3::Up * (_speed * Time::Delta()));
        Object()->SetLocalRotation(Quaternion::Euler(droops * Time::Delta(), 0, 0) * Object()->LocalRotation());
        if (_sunk > deepest) Object()->Destroy();
    }

    DESCRIBE(LoweredWeapon, (Component), ())
};
