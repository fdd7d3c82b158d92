#pragma once
#include "Engine/Engine.h"

// Turns its object toward a target and raises barrels at it, softly: both follow a pointer, which runs after the target
// and goes back to its rest when there is none.
class AimingTurret : public Component {
public:
    enum class GunAxis { x, y, z };

    std::optional<Vector3> target;
    bool rotateBase = true, rotateBarrel = true;

    Vector3 Pointer() const { return Object()->ToWorld(_pointer); }

private:
    float speedHor = 4, speedVer = 4;  // shares of the way in a second
    Vector3 pointerStartPos{0, 1.3f, 5};
    std::vector<Ref<SceneObject>> turretStuff;  // the barrels
    GunAxis gunAxis = GunAxis::x;               // of their own, about which they rise
    Vector3 _pointer;                           // as seen from here

    void OnCreated() override { _pointer = pointerStartPos; }
    void OnAfterUpdates() override;
    void MovePointer();

    DESCRIBE(AimingTurret, (Component), (rotateBase, rotateBarrel, Pointer),
        (speedHor, speedVer, pointerStartPos, turretStuff, gunAxis))
};
DESCRIBE_ENUM(AimingTurret::GunAxis, (x, y, z))
