#pragma once
#include "Engine/Engine.h"

// The ground of a battle, beside its map's model: an invisible wall
// stands around it, where the map has bounds. Shots pass through.
class BattleGround : public Component {
private:
    void OnCreated() override;

    DESCRIBE(BattleGround, (Component), ())
};
