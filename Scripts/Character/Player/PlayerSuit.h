#pragma once
#include "Engine/Engine.h"
#include "PlayerLook.h"

// The body of a figure, with the joints that look where he looks.
// PlayerLook dresses it. What can be hit of it stands in Player/limbs.
class PlayerSuit : public Component {
public:
    int suitId = 0;               // that it is made for
    PlayerLook worn{.skin = ""};  // by now
    Ref<Animator> animator;
    Ref<SceneObject> rotator_head, rotator_hand_r, rotator_hand_l, wpn_right;

    void Show(bool visible);        // he still casts no shadow and can't be seen by himself in first person
    void CollidersActive(bool on);  // of his limbs

private:
    void OnCreated() override;

    DESCRIBE(PlayerSuit, (Component), (suitId, Show, CollidersActive))
};
