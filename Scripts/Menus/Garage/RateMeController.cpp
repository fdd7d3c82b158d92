#include "RateMeController.h"

#include "BattleResults.h"
#include "ConfigurationValues.h"
#include "Engine/Data/StoredSettings.h"
#include "GarageWindows.h"
#include "GetServerDateTime.h"
#include "PopupWindowsController.h"
#include "SoftTaskController.h"
#include "StoredValues.h"
#include "Utils.h"

// The player rates the game, not one of his accounts.
static StoredSettings& Kept() { return StoredSettings::Protected(); }

// One of the first quests is to rate the game.
static bool HasRated() {
    constexpr int toRate = 5;
    if (Kept().Get(RateMeController::IsRateMessageViewed, false)) return true;
    return std::ranges::count(SoftTasks::SoftTaskController::Instance().data.completedMainTasks, toRate);
}
void RateMeController::OnFirstRun() {
    if (IsTime() && BattleResults::WentWell() && !HasRated()) Start(CallRate());
}
// The first visit begins to count. So does a clock that was set back, or he would wait for its return.
bool RateMeController::IsTime() const {
    const DateTime now = GetServerDateTime::dtm, since = StoredValues::GetTimeFromPrefsSQL(RateStartTimeName);
    if (since > now) Kept().Set(RateStartTimeName, GetServerDateTime::DateForSQL());
    return now - since >= TimeSpan::FromSeconds(_waitingHours * 3600.);
}
Routine RateMeController::CallRate() {
    co_await Seconds(3);
    co_await Until(&GarageWindows::MayInvite);
    PopupWindowsController::Instance->ShowWindow(PopupWindow::RateMe);
}

std::string RateMeController::GetMarketLink() {
    return ConfigurationValues::GetConfigurationStringByPlatform("ShopLink");
}
void RateMeController::SetRate() {
    SoftTasks::SoftTaskController::ProgressTask(SoftTasks::SoftTask::Type::GoToWeb, 1, {GetMarketLink()});
    Kept().Set(IsRateMessageViewed, true);
}

void RateMeController::OkButtonClick() {
    SetRate();
    Utils::OpenURL(GetMarketLink());
    PopupUiHandler::CloseWindow();
}
void RateMeController::CloseWindow() {
    Kept().Set(RateStartTimeName, GetServerDateTime::DateForSQL());
    PopupUiHandler::CloseWindow();
}
