#pragma once
#include "BattleResults.h"
#include "Engine/Engine.h"
#include "LabelCountAnimator.h"

// How a match ended and what it brought, which is given here, once. From here one plays again or goes home.
class FinishPanelBase : public Component {
public:
    void FinishMenu(MatchResult matchResult, int totalExp);
    void OnRestartClick();
    void OnLeaveClick();

protected:
    virtual void ProcessMatchResult();

private:
    Ref<Label> _labelResult, _kills;
    Ref<LabelCountAnimator> _coins, _experience;
    const Sound *_winSound = nullptr, *_failSound = nullptr;
    ::MatchResult _matchResult = ::MatchResult::Leave;

    void OnFirstRun() override {
        if (BattleResults::LastGameMode != GameMode::None) FinishMenu(BattleResults::MatchResult, BattleResults::TotalExp);
    }
    static void SaveReward(int experience, int coins);

    DESCRIBE(FinishPanelBase, (Component), (FinishMenu, OnRestartClick, OnLeaveClick), (_labelResult, _kills, _coins, _experience, _winSound, _failSound))
};
