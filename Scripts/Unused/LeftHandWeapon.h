#pragma once
#include "Engine/Engine.h"

// Keeps the second one of a pair of weapons in the left hand of whoever holds the first.
class LeftHandWeapon : public Component {
public:
    void SetPoint(const Ref<SceneObject>& point) { _leftWeaponPoint = point; }

private:
    Ref<SceneObject> _leftWeaponPoint;

    void OnActivated() override;
    void OnAfterUpdates() override;

    DESCRIBE(LeftHandWeapon, (Component), (SetPoint), (_leftWeaponPoint))
};
