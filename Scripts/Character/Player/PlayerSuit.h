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

    // The player still casts no shadow and can't be seen by himself in first person.
    void Show(bool visible) { ShowModels(Object(), wpn_right, visible); }
    void CollidersActive(bool on);  // of his limbs
    // Of a figure, or of arms alone. All else of them goes on.
    static void ShowModels(const Ref<SceneObject>& figure, const Ref<SceneObject>& hand, bool visible);

private:
    void OnCreated() override;

    DESCRIBE(PlayerSuit, (Component), (suitId, Show, CollidersActive))
};
