/*
 * Runs a match against a clock, with an optional warm-up before it counts. Init picks the timer
 * and listens for players who come and go; StartMatch and both of those events end in
 * CheckPlayerCount, which closes the warm-up and starts the timer. The flag _warmUp is copied from
 * the room once, and kills are dropped while it holds.
 */
#include "TimeDependedMatchController.h"

#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"
#include "Events.h"
#include "KillingInfo.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "RatingController.h"
#include "RelayTimer.h"
#include "RoomValues.h"
#include "Whizzbang.h"

static const char* const WARM_UP = "RoomWarmUp";

void TimeDependedMatchController::Init() {
    LoadExperience();
    const Class& timer = ModeController::isOnline ? ClassOf<RelayTimer>() : ClassOf<OfflineTimer>();
    _timer = static_cast<BaseTimer*>(&Object()->Add(timer));
    BaseMatchController::Init();
    _warmUp = RoomValues::GetRoomBool(WARM_UP);
    Events::onPlayerConnected.Add({this, [this](const Relay::Player&) { CheckPlayerCount(); }});
    Events::onPlayerDisonnected.Add({this, &TimeDependedMatchController::KeepWhoLeft});
}
void TimeDependedMatchController::LoadExperience() {
    const std::string setting = ModeController::Rules().Setting("ExpForKillPlayer");
    const std::string each = ConfigurationValues::GetConfigurationStringByPlatform(setting);
    ExpPerKill = std::atoi(each.c_str());
    // Cleared before the early return, since the ranges are shared by all matches: an empty or
    // unreadable setting then leaves none from the match before.
    KillingInfo::ExpForRanges.clear();
    std::map<std::string, int> ranges;
    if (each.empty() || !Json::Read(ConfigurationValues::GetConfigurationStringByPlatform("ExpForRanges"), ranges))
        return;
    // JSON keys are text, so an entry "3": 50 becomes ExpForRanges[3] = 50.
    for (const auto& [kills, exp] : ranges) KillingInfo::ExpForRanges[std::atoi(kills.c_str())] = exp;
}

void TimeDependedMatchController::StartMatch() {
    BaseMatchController::StartMatch();
    _timer->StartNewMatch();
    CheckPlayerCount();
}
void TimeDependedMatchController::CheckPlayerCount() {
    if (!IsActive || !Relay::Room()) return;
    if (_warmUp && HavePlayersForStart()) {
        _warmUp = false;
        BeginAnew();
        RoomValues::SetRoomBool(WARM_UP, false, true);
    }
    // No else here: the call that ends the warm-up goes on to start the timer as well.
    if (!_warmUp) _timer->StartTimer();
    RatingController::UpdateRoomRating();
}
void TimeDependedMatchController::BeginAnew() {
    ResetMatch();
    // The record may be missing, but the property in the room is set to 0 either way.
    if (const Participant me = Find(std::to_string(Relay::LocalPlayer()->ActorNumber()))) me->Deaths = 0;
    Relay::LocalPlayer()->SetProperties({{"Deaths", 0}});
    Whizzbang::DestroyAll();
    Events::BroadcastString("Replay");
}
void TimeDependedMatchController::KeepWhoLeft(const std::shared_ptr<RelayPlayer>& player) {
    const Participant record = VirtualPlayer::Of(player);
    // Taken out by Id first, so that whoever is put back below stands in the list once.
    std::erase_if(_all, [&](const Participant& one) { return one->Id == record->Id; });
    if (!_warmUp && RoomValues::GetRoomBool("Invis")) _all.push_back(record);
    CheckPlayerCount();
}

void TimeDependedMatchController::OnKill(
    const Participant& killer, const Participant& target, const std::string& weapon) {
    if (!_warmUp) BaseMatchController::OnKill(killer, target, weapon);
}
void TimeDependedMatchController::ForceCompleteMatch() {
    BaseMatchController::ForceCompleteMatch();
    _timer->StopTimer();
}
bool TimeDependedMatchController::IsBonusRewardAvailable() const {
    // Without a RelayTimer on the object there is no bonus.
    const Ref<RelayTimer> clock = Object()->Get<RelayTimer>();
    return clock && clock->IsMostOfTimeInMatch();
}
