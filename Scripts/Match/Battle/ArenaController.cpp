#include "ArenaController.h"

#include "BotPanel.h"
#include "Events.h"
#include "PropManager.h"
#include "UserData.h"

void ArenaController::StartMatch() {
    BaseMatchController::StartMatch();
    const Participant me = VirtualPlayer::Of(Relay::LocalPlayer());
    me->Nickname = UserData::Name;
    _active = _kinds = {me};
    _maxRespawns = PropManager::GetConfigIntByPlatform("Max_arena_respawns");
    onScore(_score);
    Start(StartNewWave(0));
}
void ArenaController::ResetMatch() {
    BaseMatchController::ResetMatch();
    _currentWave = _score = _numRespawns = 0;
}

Routine ArenaController::StartNewWave(float delay) {
    constexpr int described = 9;  // waves; later ones are like the last of them
    if (delay > 0) co_await Seconds(delay);
    _lastBots = false;
    _displayedBotCount = BOTS_PER_WAVE;
    _currentWave++;
    onWave(_currentWave);
    onEnemies(_displayedBotCount);
    _possibleBots = BotPanel::GetBotsByWave(std::min(_currentWave, described));
    if (_possibleBots.empty()) Log::Error("The tables have no bots for wave " + std::to_string(_currentWave));
    else Start(TimedSpawner());
}
Routine ArenaController::TimedSpawner() {
    for (int i = 0; i < FIRST_BOTS; i++) AddOne();
    _toCome = BOTS_PER_WAVE - BotCount();
    while (_toCome > 0) {
        AddOne();
        if (--_toCome <= LAST_BOTS) _lastBots = true;
        HuntWhenFew();
        co_await Seconds(SPAWN_TIME);
    }
}
void ArenaController::AddOne() { AddBot(_possibleBots[size_t(Random::Between(0, int(_possibleBots.size())))], true, 1, false); }

void ArenaController::OnKill(const Participant& killer, const Participant& target, const std::string& weapon) {
    BaseMatchController::OnKill(killer, target, weapon);
    if (killer && target->IsMyPlayer()) KindOf(killer)->Kills++;
    if (!killer || !killer->IsMyPlayer()) return;  // bots also hit each other
    KindOf(target)->Deaths++;
    _score += 100 + 20 * _currentWave;
    onScore(_score);
}

ArenaController::Participant ArenaController::KindOf(const Participant& bot) {
    const std::string kind = bot->Id.substr(0, bot->Id.rfind('#'));
    const auto known = std::ranges::find(_kinds, kind, &VirtualPlayer::Id);
    if (known != _kinds.end()) return *known;
    const Participant made = std::make_shared<VirtualPlayer>();
    made->Id = kind, made->Nickname = bot->Nickname, made->PlayerType = PlayerType::Bot;
    return _kinds.emplace_back(made);
}

void ArenaController::OnBotDie(const Participant& bot) {
    const Participant record = Find(bot->Id);
    if (!record) return;
    _active.erase(std::ranges::find(_active, record));
    onEnemies(--_displayedBotCount);
    HuntWhenFew();
    if (BotCount() > 0 || _toCome > 0) return;
    TotalExp += PropManager::GetConfigIntByPlatform("ExpForWave");
    Start(StartNewWave(SPAWN_TIME));
}

// Nobody has to look for the last ones of a wave, also when they came after all others had died.
void ArenaController::HuntWhenFew() const {
    if (_lastBots && BotCount() <= LAST_BOTS && BotPanel::Instance) BotPanel::Instance->HuntThePlayer();
}

void ArenaController::OnDeath() {
    if (!IsActive) return;
    MyDeaths++;
    if (_numRespawns >= _maxRespawns) return Events::MatchCompleted();
    const int left = _maxRespawns - _numRespawns++;
    if (onRespawnOffer.Count()) onRespawnOffer(left, _maxRespawns);
    else ComeBack();
}

void ArenaController::ShowFinishPanel(MatchResult result) {
    BattleResults::Wave = _currentWave;
    BattleResults::Score = _score;
    BaseMatchController::ShowFinishPanel(result);
}
