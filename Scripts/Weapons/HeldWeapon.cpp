#include "HeldWeapon.h"

#include "PropManager.h"

void HeldWeapon::Play(const std::string& state) {
    const Ref<Animator> animator = Object()->Get<Animator>();
    animator->Play(state + "_" + std::to_string(int(animator->Get("weapon"))));
}

void HeldWeapon::OnCreated() {
    _model = Copy("Models/" + weapon, PropManager::FindTransform(Object(), "Weapon_Point_Right"));
    _model->SetLayer(Object()->Layer());
}
