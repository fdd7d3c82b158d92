#pragma once
#include "BaseMatchController.h"
#include "HamsterInvasionController.h"

// The story as a match: one player, one life. The director decides how it went; from then on the player has what it
// brings, whether he sees the last scene or not.
class HamsterInvasionBattleController : public BaseMatchController {
private:
    MatchResult GetMatchResult() const override {
        return HamsterInvasionController::currentResult == MatchResult::Win ? MatchResult::Win : MatchResult::Lose;
    }
    float GetPlayerHappines() const override { return Clamp01(float(TotalExp) / 10); }
    bool MayBeHurt() const override { return !HamsterInvasionController::IsDecided() && !Cutscene::IsShown(); }
    float MendsByKill() const override { return HamsterInvasionController::data.droneMends; }
    void Init() override;
    void OnDeath() override;

    DESCRIBE(HamsterInvasionBattleController, (BaseMatchController), ())
};
