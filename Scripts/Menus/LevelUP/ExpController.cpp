/*
 * Turns the player's score into a level and draws it with its bar. Currency events and the loaded
 * profile lead to RefreshLevel, which first lets Rise grant levels, then lets FitExperience adjust
 * the score, and then draws. Levels gained are remembered in _lastPaid until TakeLevelUp fetches
 * them for the reward window.
 */
#include "ExpController.h"

#include "Currency.h"
#include "Deeds.h"
#include "Engine/Events/AlwaysHears.h"
#include "Events.h"
#include "LevelController.h"
#include "PopupWindowsController.h"
#include "Price.h"
#include "ServerCopy.h"
#include "TransferController.h"
#include "UserData.h"

// The experience for it is refused, too. What the account has reached is found again once that is loaded.
static const AlwaysHears forgets(&TransferController::onRefused, [] { ExpController::TakeLevelUp(); });

void ExpController::OnCreated() {
    Instance = this;
    Events::OnRefreshCurrency.Add({this, &ExpController::RefreshWhenLoaded});
    Events::onCurrencyChange.Add({this, &ExpController::OnCurrencyChange});
    RefreshWhenLoaded();
}
void ExpController::RefreshWhenLoaded() {
    // The profile may be loaded after this component is gone, so the reference is tested before
    // use.
    UserData::Profile.WhenLoaded([self = Ref(this)] {
        if (self) self->RefreshLevel();
    });
}
// What was earned without a network comes when there is one again.
void ExpController::OnCurrencyChange(const Price& change) {
    if (change.Currency == Currency::Experience) RefreshLevel();
}

void ExpController::RefreshLevel() {
    // While the level table is empty, level and score stay as they are and are only drawn.
    if (LevelController::GetCountLevels()) {
        Rise();
        FitExperience();
    }
    const int level = UserData::Level, from = LevelController::GetExpByLevel(level);
    const LevelData* next = LevelController::Find(level + 1);
    levelLabel->SetText(std::to_string(level));
    const std::string way = next ? std::to_string(UserData::Score - from) + "/" + std::to_string(next->exp - from) : "";
    if (wayLabel) wayLabel->SetText(way);
    // With levels at 1000 and 2000, a score of 1620 shows "620/1000" and a share of 0.62. At the
    // last level there is no next one: the text is empty and the bar full.
    SetWidth(next && next->exp > from ? Clamp(float(UserData::Score - from) / float(next->exp - from), 0.02f, 1.f) : 1);
}

void ExpController::Rise() {
    for (int level = UserData::Level + 1; level <= LevelController::GetCountLevels(); level++) {
        const LevelData* one = LevelController::Find(level);
        if (!one || UserData::Score < one->exp) continue;
        // Has to come before the level changes, since it notes the last level already paid. Rising
        // from 3 to 5 passes 3 and then 4; KeepLevelUp keeps the lower, so both 4 and 5 are paid.
        KeepLevelUp(UserData::Level);
        UserData::Level = uint8_t(level);
        Events::OnNewLevel(level);
        Deeds::Tell(Deeds::LevelReached{level});
    }
}

void ExpController::TryShowLevelUp() {
    const Ref<PopupWindowsController>& popups = PopupWindowsController::Instance;
    if (!popups || !IsLevelUpWaiting()) return;
    if (!popups->CheckQueue(PopupWindow::NewLevel)) popups->ShowWindow(PopupWindow::NewLevel);
}

// The table may have changed since the player has got his level:
// he keeps it, with as much of the way to the next one as he had.
void ExpController::FitExperience() {
    const LevelData* own = LevelController::Find(UserData::Level);
    const LevelData* next = LevelController::Find(UserData::Level + 1);
    const LevelData* last = LevelController::Find(LevelController::GetCountLevels());
    int experience = UserData::Score;
    if (own && experience < own->exp) {
        // Finds where the score lies in the present table. With levels at 0, 100, 300 and 600, a
        // player of level 3 with 150 is a quarter of the way from 100 to 300, so he gets 300 +
        // 0.25 * 300 = 375. A score exactly on a threshold leaves the share at 0.
        float share = 0;
        for (int i = 1; i < LevelController::GetCountLevels(); i++) {
            const LevelData *low = LevelController::Find(i), *high = LevelController::Find(i + 1);
            if (low && high && low->exp < experience && experience < high->exp)
                share = float(experience - low->exp) / float(high->exp - low->exp);
        }
        experience = own->exp + int(share * float(next ? next->exp - own->exp : 0));
    }
    // The score never goes beyond what the last level needs.
    if (last) experience = std::min(experience, last->exp);
    if (experience != UserData::Score) Currency::Experience->SetUserBalance(experience);
}

void ExpController::SetWidth(float progress) {
    progressSprite->SetWidth(Length::Fixed(float(int(_maxWidthLine * progress))));
}
