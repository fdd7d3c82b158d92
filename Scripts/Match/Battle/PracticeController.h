#pragma once
#include "BaseMatchController.h"
#include "BotPanel.h"

// Nothing counts here: the player tries what he has, on a few
// bots too, for as long as he likes. Whoever dies comes back.
class PracticeController : public BaseMatchController {
private:
    MatchResult GetMatchResult() const override { return MatchResult::Leave; }
    bool Counts() const override { return false; }
    void StartMatch() override {
        constexpr int company = 3;
        BaseMatchController::StartMatch();
        const std::vector<std::string> kinds = BotPanel::GetBotsByWave(1);
        for (size_t i = 0; i < company && !kinds.empty(); i++) AddBot(kinds[i % kinds.size()], true, 1, false);
    }

    DESCRIBE(PracticeController, (BaseMatchController), ())
};
