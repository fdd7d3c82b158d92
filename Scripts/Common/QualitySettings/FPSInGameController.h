#pragma once
#include "Engine/Engine.h"

// Where a battle goes slowly, less is drawn: after a while with too few pictures a second the effects go down a level,
// and below the lowest one the picture gets coarser for the rest of the battle.
class FPSInGameController : public Component {
private:
    float updateInterval = 20;  // seconds that are measured together
    double _begun = 0, _last = 0;
    int _frames = 0;
    bool _isTold = false;     // once in a battle is enough
    bool _isCoarse = false;   // by this, not by the player
    bool _wasCoarse = false;  // who has chosen another one since then keeps it

    void OnCreated() override;
    void OnActivated() override { BeginAnew(); }
    void OnDeactivated() override;
    void OnFrame() override;
    void BeginAnew();
    void DrawLess();

    DESCRIBE(FPSInGameController, (Component), (), (updateInterval))
};
