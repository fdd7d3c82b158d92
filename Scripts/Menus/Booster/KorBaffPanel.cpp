/*
 * Renews the booster's remaining time and gains twice a second while the panel is shown, and
 * closes it shortly before the end.
 */
#include "KorBaffPanel.h"

#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "KorBaff.h"

Routine KorBaffPanel::CountDown() {
    const BoosterOfKorness::KorBaff& booster = BoosterOfKorness::KorBaff::Instance();
    // With less than two seconds left, or none at the start, it goes straight to Close.
    for (TimeSpan left = booster.TimeLeft(); left >= TimeSpan::FromSeconds(2); left = booster.TimeLeft()) {
        // Whole days go into the hours: 1 day and 3 hours give 27.
        const int hours = left.Days() * 24 + left.Hours();
        const std::string time = Text::Format("{0:00}:{1:00}:{2:00}", hours, left.Minutes(), left.Seconds());
        const int gold = booster.BoosterGold(), experience = booster.BoosterExp();
        _mainText->SetText(Localization::Text("1285", "[f7f0e4]" + time + "[c2b5a7]", gold, experience));
        _goldLabel->SetText("+" + std::to_string(gold));
        _expLabel->SetText("+" + std::to_string(experience));
        co_await Seconds(0.5f);
    }
    Close();
}
