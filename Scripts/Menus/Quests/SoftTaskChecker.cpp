/*
 * Shows or hides the badge whenever the quests report a change, for as long as it is active.
 * Beside that, a routine has the marathon checked and then waits for a moment to open the quests'
 * panel.
 */
#include "SoftTaskChecker.h"

#include "Dal/DAL/Settings.h"
#include "Engine/Data/StoredSettings.h"
#include "GarageWindows.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "SoftTaskController.h"
#include "UserStatistic.h"

using SoftTasks::SoftTaskController;

void SoftTaskChecker::OnActivated() {
    _getBonusBalloon->SetActive(false);
    // Without a host neither the listener nor the routine starts, and the badge stays hidden.
    if (!DAL::Settings::HasWebHost()) return;  // a garage that is only looked at
    SoftTaskController::onChanged.Add({this, &SoftTaskChecker::ShowBadge});
    ShowBadge();
    Start(Look());
}
void SoftTaskChecker::OnDeactivated() { SoftTaskController::onChanged.Remove({this, &SoftTaskChecker::ShowBadge}); }

void SoftTaskChecker::ShowBadge() { _getBonusBalloon->SetActive(SoftTaskController::Instance().CheckRewardReady()); }

Routine SoftTaskChecker::Look() {
    constexpr int fewMatches = 1;
    co_await Seconds(1.5f);
    SoftTaskController::Instance().CheckMarathonTasks();

    // With "BRtimes" at 1 and no arena score this is false; at 2, or with a score above 0, it is
    // true.
    const bool isExperienced =
        StoredSettings::Account().Get("BRtimes", 0) > fewMatches || UserStatistic::MaxScoreArena > 0;
    if (!isExperienced || _marathonShowed) co_return;
    // Both must hold at the same moment, however long that takes.
    co_await Until([] { return SoftTaskController::Instance().CheckRewardReady() && GarageWindows::MayInvite(); });
    // Set only after the wait, so a wait that never ends well doesn't use up the one time.
    _marathonShowed = true;
    MenuEvents::OpenMenuEvent(MenuType::TaskPanel);
}
