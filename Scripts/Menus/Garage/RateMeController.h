#pragma once
#include "Engine/Scenes/Scene.h"
#include "PopupUiHandler.h"

// Asks the player to rate the game in its store: when he has come home from a good match, and not on his first day.
// Whoever closes the question is asked again some hours later, whoever has answered it never.
class RateMeController : public PopupUiHandler {
public:
    static constexpr const char *IsRateMessageViewed = "isRateMessageViewed", *RateStartTimeName = "rateStartTime";

    void OkButtonClick();
    void CloseWindow() override;  // "later"

    static void SetRate();  // he has
    static std::string GetMarketLink();

private:
    int _waitingHours = 12;

    void OnFirstRun() override;
    bool IsTime() const;
    Routine CallRate();

    DESCRIBE(RateMeController, (PopupUiHandler), (OkButtonClick), (_waitingHours))
};
