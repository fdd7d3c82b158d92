#pragma once
#include "BaseMatchController.h"

// The player walks through the map that he builds. Nothing counts,
// whoever dies comes back, and Escape leads back to building.
class WalkController : public BaseMatchController {
private:
    MatchResult GetMatchResult() const override { return MatchResult::Leave; }
    bool Counts() const override { return false; }
    bool MayPause() const override { return false; }
    void OnFrame() override;

    DESCRIBE(WalkController, (BaseMatchController), ())
};
