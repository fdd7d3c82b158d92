#pragma once
#include "BaseMatchController.h"
#include "HamsterInvasionController.h"

// The story as a match: one player, one life. The director decides how it went.
class HamsterInvasionBattleController : public BaseMatchController {
private:
    MatchResult GetMatchResult() const override { return HamsterInvasionController::currentResult; }
    float GetPlayerHappines() const override { return Clamp01(float(TotalExp) / 10); }
    bool MayBeHurt() const override { return !HamsterInvasionController::IsDecided(); }
    void Init() override;
    void OnDeath() override;
    void OnMatchAbandoned() override;

    DESCRIBE(HamsterInvasionBattleController, (BaseMatchController), ())
};
