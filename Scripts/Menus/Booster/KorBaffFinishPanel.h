#pragma once
#include "BattleResults.h"
#include "Engine/Interface/Interface.h"

// What the booster has added to the reward of the last match, in its result. The booster may be over by now.
class KorBaffFinishPanel : public Component {
    Ref<Label> _goldLabel, _expLabel;

    void OnFirstRun() override {
        const MatchReward& more = BattleResults::Boost;
        Object()->SetActive(more.Coins || more.Experience);
        _goldLabel->SetText(std::to_string(more.Coins));
        _expLabel->SetText(std::to_string(more.Experience));
    }

    DESCRIBE(KorBaffFinishPanel, (Component), (), (_goldLabel, _expLabel))
};
