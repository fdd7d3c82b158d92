/*
 * Puts a copy of a weapon's model under the figure's right hand point and lets the animator hold
 * it accordingly. Taking another one destroys the last.
 */
#include "HeldWeapon.h"

#include "Engine/Data/GameData.h"
#include "ObjectTrees.h"
#include "WeaponData.h"

void HeldWeapon::Play(const std::string& state) {
    const Ref<Animator> animator = Object()->Get<Animator>();
    // The animator's "weapon" value picks the variant: with 2 in it, "Shoot" plays "Shoot2".
    animator->Play(state + "_" + std::to_string(int(animator->Get("weapon"))));
}

std::string HeldWeapon::Own() {
    constexpr int firstLarge = 2, rifle = 3;
    const WeaponData& own = WeaponData::Instance();
    // A LastSlot of 4 reads index 4; a LastSlot of 1 is too small and reads index 3.
    const std::string& carried = own.currentWeapons[size_t(own.LastSlot >= firstLarge ? own.LastSlot : rifle)];
    return carried == WeaponData::None ? "rifle" : carried;
}
void HeldWeapon::Take(const std::string& item) {
    const std::string& model = GameData::Text(item, "model");
    weapon = model.empty() ? item : model;
    if (_model) _model->Destroy();
    _model = Copy("Models/" + weapon, ObjectTrees::FindTransform(Object(), "Weapon_Point_Right"));
    _model->SetLayer(Object()->Layer());
    if (!model.empty()) _model->Get<::Model>()->SetPath(item);  // in its own paint
    Grip();
}
void HeldWeapon::OnCreated() {
    if (weapon.empty()) TakeOwn();
    else Take(weapon);
}
