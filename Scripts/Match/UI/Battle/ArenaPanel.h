#pragma once
#include "Engine/Interface/Interface.h"

// What a match against bots or the clock counts, such as the wave and how many of it are left. What its match doesn't
// tell isn't there. Who died in the arena may go on for an advertisement, a few times; who declines ends the match.
class ArenaPanel : public Component {
public:
    void ShowOurRespawns(int haveRespawns, int maxRespawns);
    void OnADSButton();
    void OnADSOfferClose();

private:
    Ref<Label> _scoreLabel, _enemyLabel, _wavesLabel, _timeLabel, _currentWaveLabel, _infoLabels;
    Ref<SceneObject> _adsOffer, _announcements;
    int _wave = 0;
    // Greets each wave but the first, at which the battle itself is announced, and praises after each.
    Ref<SceneObject> _banner;
    const Sound *_clipBegins = nullptr, *_clipWave = nullptr;  // of the first, and of all others

    void OnCreated() override;
    void OnFrame() override;
    static void Show(const Ref<Label>& counter, const std::string& text);
    void ShowWave(int wave);
    void NameWave();
    void ShowEnemies(int enemies);
    void ShowTimeLeft(int64_t seconds);
    void GoOn();

    DESCRIBE(ArenaPanel, (Component), (ShowOurRespawns, OnADSButton, OnADSOfferClose),
        (_scoreLabel, _enemyLabel, _wavesLabel, _timeLabel, _currentWaveLabel, _infoLabels, _adsOffer, _announcements,
            _banner, _clipBegins, _clipWave))
};
