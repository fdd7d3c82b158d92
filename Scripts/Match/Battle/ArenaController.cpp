#include "ArenaController.h"

#include "BotPanel.h"
#include "ConfigurationValues.h"
#include "Events.h"
#include "PostponeController.h"
#include "Waves.h"

static constexpr int bots = 15;  // of a wave
static int ScoreOfKill(int wave) { return 100 + 20 * wave; }

int ArenaController::ScoreAfter(int wave) { return wave > 0 ? ScoreAfter(wave - 1) + bots * ScoreOfKill(wave) : 0; }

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
    Events::onMyPlayerDeath.Add({this, [this] {  // his last life: the game may be killed before the result comes
                                     if (!IsActive || _numRespawns < _maxRespawns) return;
                                     Pay(GetMatchResult());
                                     PostponeController::SaveNow();
                                 }});
    _waves->onCleared.Add({this, [this](int) { TotalExp += ConfigurationValues::GetConfigIntByPlatform("ExpForWave"); }});
}
void ArenaController::StartMatch() {
    BaseMatchController::StartMatch();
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
