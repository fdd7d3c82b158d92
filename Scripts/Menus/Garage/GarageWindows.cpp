#include "GarageWindows.h"

#include "AccountNews.h"
#include "Battle.h"
#include "Deeds.h"
#include "ExpController.h"
#include "GetServerDateTime.h"
#include "GroupController.h"
#include "GuestArrival.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "NewsController.h"
#include "OfferwallPrizes.h"
#include "PopupWindowsController.h"
#include "PrizeType.h"
#include "PromoDailyGifts.h"
#include "QBRgarageManager.h"
#include "Reachability.h"
#include "RelayController.h"
#include "ServerCopy.h"

static bool hasFought = false;  // in this run
static const RunState runState(hasFought);
static const Deeds::Listener<Deeds::MatchEnded> ends([](const auto&) { hasFought = true; });
static const Deeds::Listener<Deeds::MatchGivenUp> flights([](const auto&) { hasFought = true; });

// The player sees first what he has earned, and before that the friend whose guest he is. Whoever is taken along into
// the next match sees it after that: now it would come under the loading screen.
static bool IsFree() {
    if (RelayController::IsOnTheWay() || Battle::IsComing()) return false;
    return !QBRgarageManager::IsCounting() && !GuestArrival::IsExpected() &&
        MainScreenController::AreAllWindowsClosed();
}

void GarageWindows::OnActivated() {
    if (!_hasInvited) _isTurnFree = false;
    GroupController::Instance();  // from now on others can invite him, also while he reads these
    Start(TellOfAccount());
    Start(OpenWaiting());
}

Routine GarageWindows::TellOfAccount() {
    while (true) {
        co_await Until([] { return AccountNews::IsThere() && !QBRgarageManager::IsNameMissing() && IsFree(); });
        AccountNews::Show();
        co_await NextFrame();  // until it is open
        co_await NextFrame();
    }
}

// What was asked for opens a frame later.
static Routine UntilClosed() {
    co_await NextFrame();
    co_await NextFrame();
    co_await Until(&IsFree);
}

Routine GarageWindows::OpenWaiting() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    const bool isNew = QBRgarageManager::IsNameMissing();
    co_await Until([] { return !QBRgarageManager::IsNameMissing() && IsFree(); });
    ExpController::TryShowLevelUp();
    co_await UntilClosed();
    if (const int gems = std::exchange(OfferwallPrizes::GemsToShow, 0)) {
        MenuEvents::OpenMenuEvent(MenuType::GetPrize, std::vector<Value>{PrizeType::GEM, gems});
        co_await UntilClosed();
    }
    if (!_hasInvited) _invitation = Start(Invite(isNew));
    GetServerDateTime::onNewDay.Add({this, &GarageWindows::BeginDay});

    // A level that had to wait for the network, or that was reached by a prize.
    while (true) {
        co_await Until([] { return ExpController::IsLevelUpWaiting() && Reachability::IsThere() && IsFree(); });
        ExpController::TryShowLevelUp();
    }
}

void GarageWindows::BeginDay() {
    _isTurnFree = _hasInvited = false;
    _invitation.Stop();
    _invitation = Start(Invite(false));
}
Routine GarageWindows::Invite(bool isFirstVisit) {
    const Ref<PromoDailyGifts> gifts = Object()->GetBelow<PromoDailyGifts>();
    co_await Seconds(isFirstVisit ? 2.5f : 0.6f);  // the garage first
    co_await Until(&PromoDailyGifts::IsKnown);
    PromoDailyGifts::CatchUp();
    if (!isFirstVisit && gifts->IsToday()) {
        co_await Until([] { return ServerCopy::MayGive() && IsFree(); });
        gifts->Initialize();
    } else if (hasFought) _isTurnFree = true;
    else {
        co_await Until([] { return NewsController::Instance().IsLoaded() && IsFree(); });
        NewsController::Instance().OpenNewsPanel();
    }
    _hasInvited = true;
}
// Nor while others wait for him.
bool GarageWindows::MayInvite() {
    return _isTurnFree && GroupController::Size() == 1 && IsFree() && std::exchange(_isTurnFree, false);
}

void GarageWindows::OnFrame() {
    const Ref<PopupWindowsController> popups = PopupWindowsController::Instance;
    if (!popups || !MenuController::WentBack()) return;
    if (!MainScreenController::AreAllWindowsClosed() || popups->CheckQueue(PopupWindow::QuitMenu)) return;
    if (MainScreenController::IsInCraft()) return MainScreenController::SwitchToGarage();
    popups->ShowWindow(PopupWindow::QuitMenu);
}
