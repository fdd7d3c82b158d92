#include "KorBaffPanel.h"

#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "KorBaff.h"

Routine KorBaffPanel::CountDown() {
    const BoosterOfKorness::KorBaff& booster = BoosterOfKorness::KorBaff::Instance();
    for (TimeSpan left = booster.TimeLeft(); left >= TimeSpan::FromSeconds(2); left = booster.TimeLeft()) {
        const std::string time =
            Text::Format("{0}:{1:00}:{2:00}", left.Days() * 24 + left.Hours(), left.Minutes(), left.Seconds());
        _mainText->SetText(
            Localization::Text("1285", "[f7f0e4]" + time + "[c2b5a7]", booster.BoosterGold(), booster.BoosterExp()));
        _goldLabel->SetText("+" + std::to_string(booster.BoosterGold()));
        _expLabel->SetText("+" + std::to_string(booster.BoosterExp()));
        co_await Seconds(0.5f);
    }
    Close();
}
