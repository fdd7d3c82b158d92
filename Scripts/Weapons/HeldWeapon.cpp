/*
 * Settles which weapon the figure holds and hangs its model on the right hand. OnCreated fills in
 * the weapon's name, which OnActivated needs to choose the hold that Play then reads.
 */
#include "HeldWeapon.h"

#include "Engine/Data/GameData.h"
#include "PropManager.h"
#include "WeaponData.h"

void HeldWeapon::Play(const std::string& state) {
    const Ref<Animator> animator = Object()->Get<Animator>();
    // A hold of 2 turns "Shoot" into the state "Shoot_2".
    animator->Play(state + "_" + std::to_string(int(animator->Get("weapon"))));
}

// What he used last, if it fills both hands; else his rifle.
static std::string OfPlayer() {
    constexpr int firstLarge = 2, rifle = 3;
    const WeaponData& own = WeaponData::Instance();
    return own.currentWeapons[size_t(own.LastSlot >= firstLarge ? own.LastSlot : rifle)];
}
void HeldWeapon::OnCreated() {
    const std::string own = weapon.empty() ? OfPlayer() : "", model = GameData::Text(own, "model");
    // A player's weapon without a model of its own becomes a plain rifle.
    if (weapon.empty()) weapon = model.empty() ? "rifle" : model;
    _model = Copy("Models/" + weapon, PropManager::FindTransform(Object(), "Weapon_Point_Right"));
    _model->SetLayer(Object()->Layer());
    if (!model.empty()) _model->Get<::Model>()->SetPath(own);  // in its own paint
}
