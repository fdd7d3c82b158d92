#include "ArenaController.h"

#include "BotPanel.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Deeds.h"
#include "Events.h"
#include "PostponeController.h"
#include "Reachability.h"
#include "ServerCopy.h"
#include "TransferController.h"
#include "UserData.h"
#include "UserStatistic.h"
#include "Waves.h"

static constexpr int bots = 15;  // of a wave
static int ScoreOfKill(int wave) { return 100 + 20 * wave; }

int ArenaController::ScoreAfter(int wave) { return wave > 0 ? ScoreAfter(wave - 1) + bots * ScoreOfKill(wave) : 0; }
int ArenaController::WaveAt(int score) {
    int wave = 1;
    while (ScoreAfter(wave) <= score) wave++;
    return wave;
}

// The table of bots says who comes in which wave.
static WavePlan Plan() {
    constexpr int described = 9;
    WavePlan plan{.atOnce = 5, .between = 5, .fewest = 3, .rest = 5, .hunters = 3};
    for (int wave = 1; wave <= described; wave++) plan.waves.push_back({BotPanel::GetBotsByWave(wave), bots});
    return plan;
}

void ArenaController::Init() {
    BaseMatchController::Init();
    _waves = Object()->Add<Waves>();
    Events::onMyPlayerDeath.Add({this, &ArenaController::PayLastLife});
    _waves->onCleared.Add({this, &ArenaController::PayWave});
    TransferController::onRefused.Add({this, &ArenaController::OnRefused});
}
// The game may be killed before the result comes.
void ArenaController::PayLastLife() {
    if (!IsActive || _numRespawns < _maxRespawns) return;
    Pay(GetMatchResult());
    PostponeController::SaveNow();
}
void ArenaController::StartMatch() {
    BaseMatchController::StartMatch();
    _bestBefore = UserStatistic::MaxScoreArena;
    _numRespawns = 0;
    _maxRespawns = ConfigurationValues::GetConfigIntByPlatform("Max_arena_respawns");
    onScore(BattleResults::Score);
    _waves->Begin(Plan());
}
std::vector<BaseMatchController::Participant> ArenaController::Listed() const { return _waves->ByKind(); }

void ArenaController::OnKill(const Participant& killer, const Participant& target, const std::string& weapon) {
    BaseMatchController::OnKill(killer, target, weapon);
    if (!killer || !killer->IsMyPlayer()) return;  // bots also hit each other
    BattleResults::Score += ScoreOfKill(_waves->Current());
    onScore(BattleResults::Score);
}

// The game may be killed in the next one.
void ArenaController::PayWave(int wave) {
    TotalExp += ConfigurationValues::GetConfigIntByPlatform("ExpForWave");
    Pay(GetMatchResult());
    Deeds::Tell(Deeds::WaveCleared{ModeController::Mode, wave, BattleResults::Score});
    PostponeController::SaveNow();
    if (!_arrival.IsRunning()) _arrival = Start(Arrive());
}
static bool IsAllThere() {
    return UserData::Profile.MayWrite() && Reachability::IsThere() &&
        PostponeController::Unsent(DAL::Legacy::UserAPI::Numbers.set).empty();
}
Routine ArenaController::Arrive() {
    do {
        co_await Until(&IsAllThere);
        co_await NextFrame();  // what has waited for the network is only being sent now
    } while (!IsAllThere());
    _arrived = BattleResults::Reward;
}
void ArenaController::OnRefused() {
    if (!_arrival.IsRunning()) return;
    _arrival.Stop();
    Start(PayRefused());
}
// Another game has changed the account since, and all that was
// on its way there is given up: but not what he has earned here.
Routine ArenaController::PayRefused() {
    co_await NextFrame();  // then nobody goes by the old balance any more
    const MatchReward all = BattleResults::Reward;
    MatchReward{all.Experience - _arrived.Experience, all.Coins - _arrived.Coins}.Give();
    PostponeController::SaveNow();
    if (!_arrival.IsRunning()) _arrival = Start(Arrive());
}

// Each wave that he cleared has raised his best score already.
void ArenaController::KeepResults(MatchResult result) const {
    BaseMatchController::KeepResults(result);
    BattleResults::IsRecord = _bestBefore > 0 && BattleResults::Score > _bestBefore;
}

// Nobody who has fought goes home with empty hands.
void ArenaController::Pay(MatchResult result) {
    constexpr int hasFought = bots / 2 + 1;
    if (MyKills >= hasFought) TotalExp = std::max(TotalExp, 1);
    BaseMatchController::Pay(result);
}

void ArenaController::OnDeath() {
    if (!IsActive) return;
    MyDeaths++;
    if (_numRespawns >= _maxRespawns) return ForceCompleteMatch();
    const int left = _maxRespawns - _numRespawns++;
    if (onRespawnOffer.Count()) onRespawnOffer(left, _maxRespawns);
    else ComeBack();
}
