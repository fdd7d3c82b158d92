#pragma once
#include "Engine/Engine.h"

// Turns its object toward a target and raises barrels at it, softly: both follow a pointer, which runs after the target and goes back to
// its rest when there is none.
class AimingTurret : public Component {
public:
    Ref<SceneObject> target;
    bool rotateBase = true, rotateBarrel = true;

    Vector3 Pointer() const { return Object()->ToWorld(_pointer); }
    Vector3 PlaceOfTarget() const { return target->Position() + Vector3::Up * height; }

private:
    float speedHor = 4, speedVer = 4;  // shares of the way in a second
    float height = 1.1f;               // of what it aims at, above the target's feet
    Vector3 pointerStartPos{0, 1.1f, 5};
    std::vector<Ref<SceneObject>> turretStuff;  // the barrels
    Vector3 _pointer;                           // as seen from here

    void OnCreated() override { _pointer = pointerStartPos; }
    void OnAfterUpdates() override;
    void MovePointer();

    DESCRIBE(AimingTurret, (Component), (rotateBase, rotateBarrel, Pointer), (speedHor, speedVer, height, pointerStartPos, turretStuff))
};
