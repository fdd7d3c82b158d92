#pragma once
#include "Engine/Interface/Interface.h"

// What counts in the arena: the wave, how many of it are left, and the score. In other modes it isn't there.
// Who died may go on for an advertisement, a few times; who declines ends the match.
class ArenaPanel : public Component {
public:
    void ShowOurRespawns(int haveRespawns, int maxRespawns);
    void OnADSButton();
    void OnADSOfferClose();

private:
    Ref<Label> _scoreLabel, _enemyLabel, _wavesLabel, _currentWaveLabel, _infoLabels;
    Ref<SceneObject> _adsOffer;
    Ref<SceneObject> _banner;  // greets each wave but the first, at which the battle itself is announced

    void OnCreated() override;
    void ShowWave(int wave);
    void GoOn();

    DESCRIBE(ArenaPanel, (Component), (ShowOurRespawns, OnADSButton, OnADSOfferClose),
        (_scoreLabel, _enemyLabel, _wavesLabel, _currentWaveLabel, _infoLabels, _adsOffer, _banner))
};
