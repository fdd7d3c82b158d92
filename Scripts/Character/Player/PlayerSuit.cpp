#include "PlayerSuit.h"

#include "DamageGetter.h"
#include "ObjectTrees.h"

void PlayerSuit::OnCreated() {
    const auto find = [this](const char* name) { return ObjectTrees::FindTransform(Object(), name); };
    animator = Object()->GetBelow<Animator>();
    rotator_head = find("Head_Rotate");
    rotator_hand_r = find("Arms_Point_Rotate_Right");
    rotator_hand_l = find("Arms_Point_Rotate_Left");
    wpn_right = find("Weapon_Point_Right");
}
// Not the weapon: it goes on to other hands, and would stay hidden there.
void PlayerSuit::Show(bool visible) {
    for (const Ref<Model>& model : Object()->GetAllBelow<Model>())
        if (!wpn_right || !model->Object()->IsBelow(*wpn_right)) model->SetEnabled(visible);
}
void PlayerSuit::CollidersActive(bool on) {
    for (const Ref<DamageGetter>& limb : Object()->GetAllBelow<DamageGetter>())
        limb->Object()->Get<Collider>()->SetEnabled(on);
}
