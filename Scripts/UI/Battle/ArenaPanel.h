#pragma once
#include "Engine/Interface/Interface.h"

// What counts in the arena: the wave, how many of it are left, and the score. In other modes it isn't there.
class ArenaPanel : public Component {
    Ref<Label> _scoreLabel, _enemyLabel, _wavesLabel, _currentWaveLabel;
    Ref<SceneObject> _banner;  // greets each wave but the first, at which the battle itself is announced

    void OnCreated() override;
    void ShowWave(int wave);

    DESCRIBE(ArenaPanel, (Component), (), (_scoreLabel, _enemyLabel, _wavesLabel, _currentWaveLabel, _banner))
};
