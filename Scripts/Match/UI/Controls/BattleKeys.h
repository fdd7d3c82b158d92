#pragma once
#include "Engine/Engine.h"
#include "PlayerManager_2.h"

// What keys and mouse do for the player's character. On a phone there are buttons for all of it. The mouse turns the
// view until something needs it to point with: a menu, the list of gestures, the offer to go on.
class BattleKeys : public Component {
private:
    void OnFrame() override;
    void OnDeactivated() override;
    void Aim(const Ref<PlayerManager_2>& player);

    double _aimsSince = 0;

    DESCRIBE(BattleKeys, (Component), ())
};
