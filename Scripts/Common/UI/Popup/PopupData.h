#pragma once
#include <functional>

#include "Engine/Describe/Describe.h"

// The small windows that wait for each other: one is seen at a time.
enum class PopupWindow {
    None = 0,
    Method = 1,
    Update = 5,
    NewLevel = 10,
    Messages = 20,
    ProgressRecovery = 30,
    Confirmation = 35,
    RateMe = 45,
    QuitMenu = 50,
    ComplexConfirmation = 80,
    PrizeController = 90,
    RewardedInterstitialsMenu = 100
};
DESCRIBE_ENUM(PopupWindow,
    (None, Method, Update, NewLevel, Messages, ProgressRecovery, Confirmation, RateMe, QuitMenu, ComplexConfirmation,
        PrizeController, RewardedInterstitialsMenu))

// What a window shows. Those with contents of their own derive from it.
struct PopupData {
    explicit PopupData(PopupWindow window) : Window(window) {}
    virtual ~PopupData() = default;
    const PopupWindow Window;
};

// How a window was answered.
enum class PopupResultStatus { Ok, Cancel, Ignore };
struct PopupResult {
    PopupResultStatus Status = PopupResultStatus::Ignore;
};
