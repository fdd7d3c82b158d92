#include "LeftHandWeapon.h"

#include "ObjectTrees.h"

// The same weapon may come into another hand: that of the figure, or the one before the eyes.
void LeftHandWeapon::OnActivated() {
    for (Ref<SceneObject> above = Object()->Parent(); above && !_leftWeaponPoint; above = above->Parent())
        _leftWeaponPoint = ObjectTrees::FindTransform(above, "Weapon_Point_Left");
}
void LeftHandWeapon::OnAfterUpdates() {
    if (!_leftWeaponPoint || !_leftWeaponPoint->IsActive()) return;
    Object()->SetPosition(_leftWeaponPoint->Position());
    Object()->SetRotation(_leftWeaponPoint->Rotation());
}
