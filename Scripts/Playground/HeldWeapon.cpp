/*
 * Hangs a copy of the weapon's model on the object's Weapon_Point_Right and gives it the object's
 * layer.
 */
#include "HeldWeapon.h"

#include "PropManager.h"

void HeldWeapon::OnCreated() {
    _model = Copy("Models/" + weapon, PropManager::FindTransform(Object(), "Weapon_Point_Right"));
    _model->SetLayer(Object()->Layer());
}
