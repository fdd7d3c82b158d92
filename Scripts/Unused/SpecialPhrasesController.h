#pragma once
#include "PlayerManager_2.h"

// A player's character that doesn't stop shooting has something to say now and then.
class SpecialPhrasesController : public Component {
public:
    HandlerList<> onLaugh;

private:
    float _chance = 0.2f, _shoots = 0;  // seconds

    void OnFrame() override {
        constexpr float patience = 6;
        _shoots = Object()->Get<PlayerManager_2>()->isShoot ? _shoots + Time::Delta() : 0;
        if (_shoots <= patience) return;
        _shoots = 0;
        if (Random::Share() <= _chance) onLaugh();
    }

    DESCRIBE(SpecialPhrasesController, (Component), (), (_chance))
};
