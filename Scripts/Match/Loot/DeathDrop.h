#pragma once
#include "Engine/Engine.h"

// Lets the weapon in the player's hand and all that he has gathered fall to the ground when he dies, for the others.
class DeathDrop : public Component {
    void OnCreated() override;
    static void CreateFallEquip();
    static Vector3 PlaceBeside(const Vector3& feet, float aside);

    DESCRIBE(DeathDrop, (Component), ())
};
