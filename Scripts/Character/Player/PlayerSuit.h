#pragma once
#include "Engine/Engine.h"

// The body that a character wears, with the joints that look where he looks. What can be hit of it stands in Player/limbs.
class PlayerSuit : public Component {
public:
    int suitId = 0;
    Ref<Animator> animator;
    Ref<SceneObject> rotator_head, rotator_hand_r, rotator_hand_l, wpn_right;

    void Show(bool visible);        // he still casts no shadow and can't be seen by himself in first person
    void CollidersActive(bool on);  // of his limbs

private:
    void OnCreated() override;

    DESCRIBE(PlayerSuit, (Component), (suitId, Show, CollidersActive))
};
