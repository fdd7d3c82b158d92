#pragma once
#include "Engine/Engine.h"

// The invisible wall around the ground of a battle, where its map has it. Shots pass through. It sits beside the map's model.
class BattleGround : public Component {
private:
    void OnCreated() override;

    DESCRIBE(BattleGround, (Component), ())
};
