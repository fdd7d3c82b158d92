#include "BattleRoyaleTimer.h"

#include "ConfigurationValues.h"
#include "Cover.h"
#include "DayNightController.h"
#include "Engine/Data/Json.h"
#include "Events.h"
#include "Gathering.h"
#include "Maps.h"
#include "PartnerGames.h"
#include "RelayController.h"
#include "RoomClock.h"
#include "RoomValues.h"
#include "TestParams.h"

static const char* const START = "StartTime";
static const char* const LEAST = "MinPlayers";
static const char* const PLAN = "PlannedZoneReducing";
static const char* const DAY = "StartDayTime";

// Those that have begun, so that the last one is 1 until it is over. A frame doesn't count.
static int64_t SecondsUntil(int64_t moment) {
    return std::max<int64_t>(0, int64_t(std::ceil(double(moment) - RoomClock::Exact() - 0.05)));
}

static int64_t Configured(const char* key, int64_t otherwise) {
    const int seconds = ConfigurationValues::GetConfigIntByPlatform(key);
    return seconds > 0 ? seconds : otherwise;
}
static int64_t TimeWaitPlayers() {
    return TestParams::WarmUpTime > 0 ? TestParams::WarmUpTime : Configured("TimeWaitPlayers", 60);
}
static int WantedPlayers() {
    if (TestParams::NeededPlayersForStart > 0) return TestParams::NeededPlayersForStart;
    const int least = ConfigurationValues::GetConfigInt("BattleRoyaleMinPlayers");
    return least > 0 ? least : 2;
}

static void SetRoomLong(const char* name, int64_t value) {
    if (RoomValues::GetRoomLong(name) != value) RoomValues::SetRoomLong(name, value, false);
}
static bool IsPlanned() { return !RoomValues::GetRoomString(PLAN).empty(); }
static int PlayersInBattle() {
    const auto isThere = [](const Relay::Player& one) { return RoomValues::GetPlayerBool(one, "InBattle"); };
    return int(std::ranges::count_if(Relay::Players(), isThere));
}

// --- Beginning and end

void BattleRoyaleTimer::OnCreated() {
    Events::onBattleLeft.Add({this, &BattleRoyaleTimer::StopTimer});
    Events::OnBattleRoyalEnd.Add({this, &BattleRoyaleTimer::StopTimer});
}
void BattleRoyaleTimer::StopTimer() { StopAll(); }
void BattleRoyaleTimer::StartNewMatch() { Start(StartingNewMatch()); }

void BattleRoyaleTimer::Enter(StormState state, int64_t until) {
    _state = state;
    onState(state, SecondsUntil(until));
}

// All games of a room see the same hour. Others may say anything: a day that is no match old has only just begun.
static void BeginDay() {
    constexpr int64_t longest = 3600;
    const Ref<DayNightController>& day = DayNightController::instance;
    if (!day || !Relay::Room()) return;
    if (RoomValues::GetRoomLong(DAY) == 0) SetRoomLong(DAY, RoomClock::GetServerTime());
    const int64_t now = RoomClock::GetServerTime(), begun = RoomValues::GetRoomLong(DAY);
    const bool isSound = begun > now - longest && begun < now;
    day->SynchronizationDayTime(day->BeginningFor(Relay::Room()->name) + (isSound ? float(now - begun) : 0));
}

// A game that stood still for a while would believe that the match begins much later than it does. And when the machine
// of the rooms has slept for a moment, all others are ahead of it.
static Routine KeepClockRight() {
    constexpr float pause = 5;
    for (;; co_await Seconds(pause)) Relay::RefreshClock();
}

// --- Players gather

static Gathering::Sight LookAround() {
    const int there = PlayersInBattle();
    const int least = RoomValues::GetRoomInt(LEAST);  // somebody else may have written hundreds
    return {
        .now = RoomClock::GetServerTime(),
        .start = RoomValues::GetRoomLong(START),
        .hasPlan = IsPlanned(),
        .isMaster = Relay::IsMaster(),
        .inRoom = int(Relay::Players().size()),
        .inBattle = there,
        .least = std::min(least, WantedPlayers()),
        .most = Relay::Room() ? Relay::Room()->maxPlayers : 0,
        .lacksPartners = PartnerGames::instance && PartnerGames::instance->Coming() >= there,
        .wait = TimeWaitPlayers(),
    };
}

// The player has just told the others that he is there, and they may begin at once. So it is now that he looks whether
// he is late: on a busy machine his first frame takes longer than their last seconds.
Routine BattleRoyaleTimer::StartingNewMatch() {
    if (RoomClock::GetServerTime() <= 0) co_await Until([] { return RoomClock::GetServerTime() > 0; });
    const bool isTooLate = Gathering::Arrive(LookAround()).isTooLate;
    co_await NextFrame();
    BeginDay();
    if (isTooLate) co_return RelayController::JoinNextMatch();

    const Gathering::Sight sight = LookAround();
    const Gathering::Arrival arrival = Gathering::Arrive(sight);
    if (arrival.isFirst) {
        SetRoomLong(RoomClock::CREATED, sight.now);
        RoomValues::SetRoomInt(LEAST, WantedPlayers(), false);
    }
    SetRoomLong(START, arrival.start);
    Enter(StormState::WAITPLAYERS, RoomValues::GetRoomLong(START));
    Start(KeepClockRight());
    Start(WaitForStart());
    Start(WaitForPlan());
}

// The last one is 1 until the plan is there. When that takes longer, whoever should make it is gone.
void BattleRoyaleTimer::TellWait() {
    const int64_t left = RoomValues::GetRoomLong(START) - RoomClock::GetServerTime();
    if (left != 0) onTimeLeft(std::max<int64_t>(0, left));
}
Routine BattleRoyaleTimer::WaitForStart() {
    for (Gathering::Step step;; co_await NextFrame()) {
        step = Gathering::Next(LookAround(), step.notes);
        if (step.begins) break;
        TellWait();
        SetRoomLong(START, step.start);
    }

    if (Relay::IsMaster()) CreatePlan();
    Start(PlanWhenOthersDont());
    for (; !IsPlanned(); co_await NextFrame()) TellWait();  // a new master may have put it off
}

// --- The plan

static PlannedZoneReducing OwnPlan(const PlannedZoneReducing::ShareOfCover& cover = {}) {
    return PlannedZoneReducing::Make(RoomClock::GetServerTime(), Configured("TimeShowStorm", 60),
        ServerDataReducing::All(), Maps::SizeHere(), cover);
}
bool BattleRoyaleTimer::LacksPlan() const {
    return !_hasPlan && (!IsPlanned() || RoomValues::GetRoomString(PLAN) == _refused);
}
void BattleRoyaleTimer::CreatePlan() {
    if (!LacksPlan()) return;
    RoomValues::SetRoomString(PLAN, Json::Write(OwnPlan(&Cover::ShareOf)), false);
}

// The master may be gone or asleep. The others take over in the order in which they came, each a moment after the one
// before him, who may be no player at all; and at last whoever is master by then.
Routine BattleRoyaleTimer::PlanWhenOthersDont() {
    constexpr int64_t patience = 21, moment = 3;  // seconds
    const auto isLate = [](int64_t seconds) {
        return RoomClock::GetServerTime() >= RoomValues::GetRoomLong(START) + seconds;
    };
    const std::vector<Relay::Player> players = Relay::Players();
    for (size_t turn = 1; turn < players.size(); turn++) {
        co_await Until([=] { return isLate(patience + moment * int64_t(turn - 1)); });
        if (players[turn]->IsLocal()) CreatePlan();
    }
    co_await Until([=, this] { return _hasPlan || (Relay::IsMaster() && isLate(0) && LacksPlan()); });
    CreatePlan();
}

// All games hear of plans in the order in which the rooms have taken them. So the first good one is everybody's,
// whatever others write later, and also for whoever made one while his network was gone.
void BattleRoyaleTimer::OnRoomPropertiesChanged(const RelayProperties& changes) {
    const std::string text = changes.Get<std::string>(PLAN).value_or("");
    if (!_hasPlan && !text.empty()) ReadPlan(text);
}
void BattleRoyaleTimer::ReadPlan(const std::string& text) {
    PlannedZoneReducing plan;
    if (Json::Read(text, plan) && plan.IsSound(RoomClock::GetServerTime()) && plan.Resembles(OwnPlan())) {
        _plan = std::move(plan);
        _hasPlan = true;
        return;
    }
    Log::Information("The plan of the match isn't believed");
    _refused = text;
}

Routine BattleRoyaleTimer::WaitForPlan() {
    co_await Until([this] { return _hasPlan; });
    Start(BattleInProcess());
    onPlan();
}

// --- The storm

Routine BattleRoyaleTimer::BattleInProcess() {
    const ZoneCycles none;
    Enter(StormState::WAITFORSHOWSTORM, _plan.timeShowStorm);
    for (; RoomClock::Exact() < double(_plan.timeShowStorm); co_await NextFrame())
        onTimeLeft(SecondsUntil(_plan.timeShowStorm));

    const std::vector<ZoneCycles> circles = _plan.zoneCycles;
    ZoneCycles before;
    for (const ZoneCycles& next : circles) {
        _circle++;
        Enter(StormState::WAITREDUCE, next.timeToStartReduce);
        for (; RoomClock::Exact() < double(next.timeToStartReduce); co_await NextFrame()) {
            onTimeLeft(SecondsUntil(next.timeToStartReduce));
            onStorm(before, next, 0);
        }
        Enter(StormState::REDUCE, next.timeToFinishReduce);
        for (; RoomClock::Exact() < double(next.timeToFinishReduce); co_await NextFrame()) {
            onTimeLeft(SecondsUntil(next.timeToFinishReduce));
            const auto takes = double(next.timeToFinishReduce - next.timeToStartReduce);
            const double passed = RoomClock::Exact() - double(next.timeToStartReduce);
            onStorm(before, next, std::max(0.f, float(passed / takes)));  // the clock may have been set back
        }
        before = next;
    }
    for (;; co_await NextFrame()) onStorm(before, none, 1);
}
