#pragma once
#include "Engine/Engine.h"
#include "HeldControls.h"
#include "PlayerManager_2.h"

// What keys and mouse do for the player's character. On a phone there are buttons for all of it; here only fire is
// heard, which is held. The mouse turns the view until something needs it to point with: a menu, the list of gestures,
// the offer to go on.
class BattleKeys : public Component {
private:
    HeldControls _held;
    int _fingers = 0;          // that fire
    bool _holdsSight = false;  // the press that asked for it goes on
    double _aimsSince = 0;
    bool _sightWaits = false;  // until the weapon is up, or loaded

    void OnCreated() override;
    void OnFrame() override;
    void OnDeactivated() override;
    void HearKeys(const Ref<PlayerManager_2>& player);
    void HearFire(const Ref<PlayerManager_2>& player, bool mayShoot);
    void ChooseByKeys(bool isInGesture);
    void Aim(const Ref<Weapon>& weapon);
    void LowerSight();

    DESCRIBE(BattleKeys, (Component), ())
};
