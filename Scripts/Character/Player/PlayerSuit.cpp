/*
 * Finds the animator and the joints of a body by their names when it is created, and switches its
 * models and the colliders of its limbs.
 */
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
void PlayerSuit::ShowModels(const Ref<SceneObject>& figure, const Ref<SceneObject>& hand, bool visible) {
    // Without a hand every model below the figure is switched.
    for (const Ref<Model>& model : figure->GetAllBelow<Model>())
        if (!hand || !model->Object()->IsBelow(*hand)) model->SetEnabled(visible);
}
void PlayerSuit::CollidersActive(bool on) {
    // A limb is whatever has a DamageGetter, and its Collider must be on the same object.
    for (const Ref<DamageGetter>& limb : Object()->GetAllBelow<DamageGetter>())
        limb->Object()->Get<Collider>()->SetEnabled(on);
}
