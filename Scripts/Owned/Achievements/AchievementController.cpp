/*
 * Pays gems when the player's counters reach a step, and keeps the record of what has been paid.
 * Purchases, levels, saved statistics and skins lead to CheckSoon, which starts a Check; that
 * waits for MayPay, lets the achievements of each group pay themselves and hands what was earned
 * to Tell for the message. The record is one string in UserData::AchievementsProgress, which
 * LoadProgress fetches, GetProgress parses and SetProgress writes. FillAchievementGroups has to
 * run before a check can pay, as the groups hold no achievements until then.
 */
#include "AchievementController.h"

#include <algorithm>

#include "Dal/DAL/Api/ProgressAPI.h"
#include "Deeds.h"
#include "Engine/Data/Localization.h"
#include "Engine/Routines/LastingWork.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "Garage.h"
#include "GooglePlayAchievementController.h"
#include "MenuController.h"
#include "Messages.h"
#include "PopupWindowsController.h"
#include "Prize.h"
#include "ShopPurchaseManager.h"
#include "SocialServicesConnection.h"
#include "TransferController.h"
#include "UserData.h"
#include "UserSkinsCustom.h"
#include "UserStatistic.h"

using DAL::Legacy::AchieveAPI;

ServerCopy AchievementController::_copy{AchieveAPI::Achievements.set, &AchievementController::LoadProgress};

// Each currency is paid by itself, and an amount of 0 makes no prize at all. FillAchievementGroups
// sets only the gems, so coinReward keeps its 0 there.
void Achievement::GetReward() const {
    if (gemReward) Prize{PrizeType::GEM, "", "", gemReward}.ApplyReward(CurrencyLogCategory::ACHIEVEMENT);
    if (coinReward) Prize{PrizeType::GOLD, "", "", coinReward}.ApplyReward(CurrencyLogCategory::ACHIEVEMENT);
}

// UnlockAchievement takes the enum value as an index into this list, so a new group goes at the
// end or moves the enum along. Within a group ids, steps and rewards belong together by position:
// the second step of "kill" is idKill200, due at 200 kills, for 7 gems. The counters are
// functions, so each check reads the value of that moment.
AchievementController::AchievementController() {
    // The flag is static and would outlive an earlier instance; cleared, it holds payments back
    // until the new groups are filled.
    isAchievementsLoaded = false;
    const std::vector<int> gems{3, 7, 20};
    // The first ones as AchievementType has them.
    // clang-format off
    _groups = {
        {"kill", "kills", {"idKill20", "idKill200", "idKill1000"},
            [] { return UserStatistic::KillCounter; }, {20, 200, 1000}, gems},
        {"wins", "place", {"idWins5", "idWins40", "idWins150"},
            [] { return UserStatistic::Wins; }, {5, 40, 150}, gems},
        {"level", "experience", {"idReachLevel3", "idReachLevel7", "idReachLevel11"},
            [] { return int(UserData::Level); }, {3, 7, 11}, gems},
        {"spendCoins", "coins", {"idSpend100Coins", "idSpend500Coins", "idSpend2000Coins"},
            [] { return ShopPurchaseManager::GetSpended(CurrencyType::COINS); }, {100, 500, 2000}, gems},
        {"createSkin", "paint", {"idCreateSkin"},
            &UserSkinsCustom::CountPainted, {1}, {5}},
    };
    // clang-format on
}

// These two listen from static initialisation on, possibly before Initialize; CheckSoon does
// nothing without an instance, so an early event has no effect.
static const Deeds::Listener<Deeds::Bought> purchases([](const auto&) { AchievementController::CheckSoon(); });
static const Deeds::Listener<Deeds::LevelReached> levels([](const auto&) { AchievementController::CheckSoon(); });

void AchievementController::Initialize() {
    // A second call ends here, or every handler below would be added twice.
    if (instance) return;
    instance = std::make_shared<GooglePlayAchievementController>();
    UserStatistic::onSaved.Add(&CheckSoon);
    Events::OnCustomSkinUpdated.Add(&CheckSoon);
    TransferController::onRefused.Add(&CheckSoon);  // perhaps the rewards were among it
}

// --- The groups

const std::vector<AchievementGroup>& AchievementController::GetAchievementGroups() {
    // Static, so that the returned reference stays valid after the call.
    static const std::vector<AchievementGroup> none;
    return instance ? instance->_groups : none;
}
// May run again after each load: the achievements are replaced by new objects, so whoever kept old
// ones holds outdated data. The pointer to the group stays good because _groups isn't resized
// after the constructor.
void AchievementController::FillAchievementGroups() {
    if (!instance) return;
    for (AchievementGroup& group : instance->_groups) {
        group.achievements = instance->GetAchievements(group.key);
        for (size_t i = 0; i < group.achievements.size(); i++) {
            Achievement& one = *group.achievements[i];
            one.group = &group;
            one.orderInGroup = int(i) + 1;
            // One beyond the configured steps keeps the default 0 as its threshold and its reward.
            if (i >= group.steps.size()) continue;
            one.requiredConditionValue = group.steps[i];
            one.gemReward = group.reward[i];
        }
    }
}

// Goes through all steps, not just the next one: with 250 kills and nothing paid yet, idKill20 and
// idKill200 are both earned in one call, for 3 + 7 gems. The type isn't checked against the number
// of groups.
AchievementController::Achievements AchievementController::UnlockAchievement(AchievementType type) {
    Achievements earned;
    if (!instance) return earned;
    for (const auto& achievement : instance->_groups[size_t(type)].achievements)
        if (achievement->ProgressAchievement()) earned.push_back(achievement);
    return earned;
}

// What can't be paid as a whole isn't paid at all, and comes later.
static bool MayPay() {
    // Without isAchievementsLoaded a check could run over groups that are still empty, and end
    // with nothing paid.
    return SocialServicesConnection::isInstanceConnected() && AchievementController::isAchievementsLoaded &&
        Garage::IsHere() && !TransferController::Instance().IsSignedOut() && ServerCopy::MayGive();
}
// Calls during a running check are dropped. Nothing is lost by that, as Check reads the counters
// only after its wait: several purchases during one battle lead to a single check in the garage.
void AchievementController::CheckSoon() {
    if (instance && !_check.IsRunning()) _check = LastingWork::Start(Check());
}
Routine AchievementController::Check() {
    // The only wait in here. Once it is over, all groups are paid without a break, so the
    // conditions can't change between two payments.
    co_await Until(&MayPay);
    Achievements earned;
    for (size_t group = 0; group < GetAchievementGroups().size(); group++)
        std::ranges::move(UnlockAchievement(AchievementType(group)), std::back_inserter(earned));
    // The news gets a routine of its own, so that _check is free for the next call while the
    // message still waits for a quiet moment.
    if (!earned.empty()) LastingWork::Start(Tell(earned));
}

// Works with ids, steps and counters instead of the achievements, so it can answer before the
// platform has told of any. With 25 kills and no idKill20 in the record it is true; without an
// instance it is false.
bool AchievementController::IsRewardWaiting() {
    const Progress paid = GetProgress();
    return std::ranges::any_of(GetAchievementGroups(), [&](const AchievementGroup& group) {
        for (size_t i = 0; i < group.ids.size(); i++)
            if (group.condition(group.steps[i]) && !paid.contains(group.ids[i])) return true;
        return false;
    });
}

// Not over what has opened by itself: he is still reading that.
static bool IsListening() {
    if (!Garage::IsHere() || PopupWindowsController::AnyPopupOpened()) return false;
    using enum MenuType::Named;
    if (!MenuController::Instance) return true;
    // With no menu open this is true as well; a single one of another type holds the news back.
    return std::ranges::all_of(MenuController::Instance->GetOpenedMenus(), [](const Ref<MenuBase>& menu) {
        return menu->Type() == Stats || menu->Type() == Settings || menu->Type() == Shop;
    });
}
// Takes the list by value, since Check is over long before the message appears and a reference
// would dangle.
Routine AchievementController::Tell(Achievements earned) {
    constexpr float seconds = 5;
    constexpr double pause = 1.5;  // windows that come by themselves follow each other faster
    // The start moves along as long as he isn't listening, so 1.5 seconds have to pass without
    // interruption: a window that opens after one second makes the wait begin anew when it closes.
    for (double since = Time::Real(); Time::Real() < since + pause; co_await NextFrame())
        if (!IsListening()) since = Time::Real();
    int gems = 0;
    for (const auto& one : earned) gems += one->gemReward;
    // A single one is told by its name, several by their number and the sum: idKill20 together
    // with idKill200 gives 2 and 10.
    const std::string news = earned.size() == 1
        ? Localization::Text("achievement.earned", earned[0]->GetNativeName(), gems)
        : Localization::Text("achievement.earned.many", earned.size(), gems);
    Messages::Show(news, seconds);
}

// --- The record

static constexpr char afterId = '_', afterEntry = ';';

Routine AchievementController::LoadProgress() {
    const auto reply = _copy.Asked(AchieveAPI::Get());
    co_await reply->WaitUntilComplete();
    std::optional<std::string> progress;
    // A reply that isn't taken leaves the record in memory as it was. One that is taken but has no
    // value means an empty record: nothing has been paid yet.
    if (!_copy.TakeChoice(reply, progress)) co_return;
    UserData::AchievementsProgress = progress.value_or("");
    // What can't be read counts as not loaded, or all of it would be paid again.
    if (!UserData::AchievementsProgress.empty() && GetProgress().empty()) _copy.SetLoaded(false);
}
// Reads text such as "idKill20_True;idWins5_False;". An entry that doesn't split into exactly two
// parts is left out, so an id must not contain an underscore, and every value but "True" counts as
// false.
AchievementController::Progress AchievementController::GetProgress() {
    Progress progress;
    for (const std::string& entry : Text::Split(UserData::AchievementsProgress, afterEntry))
        if (const std::vector<std::string> parts = Text::Split(entry, afterId); parts.size() == 2)
            progress[parts[0]] = parts[1] == "True";
    return progress;
}
// Replaces the whole record in memory and sends it, so the map has to hold all entries, not just
// the changed ones.
void AchievementController::SetProgress(const Progress& progress) {
    std::string text;
    for (const auto& [id, isUnlocked] : progress) text += id + afterId + (isUnlocked ? "True" : "False") + afterEntry;
    UserData::AchievementsProgress = text;
    AchieveAPI::Set(text);
}
// Each call sends the full text again; a second one in the same frame already includes the change
// of the first, as it reads from memory.
void AchievementController::SetProgress(const std::string& id, bool isUnlocked) {
    Progress progress = GetProgress();
    progress[id] = isUnlocked;
    SetProgress(progress);
}
// An unknown id gives false. The entry that the brackets add for it vanishes with the temporary
// map.
bool AchievementController::isPrefsAchievementUnlocked(const std::string& id) { return GetProgress()[id]; }
