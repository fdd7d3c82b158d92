/*
 * Counts victories, kills and the best arena score, and sends them to the server together. The
 * Deeds listeners call AddKill, AddMatch or SaveChanges; changes pass through Set, which marks
 * them unsaved, and SaveData sends them and clears the mark. Counting waits until the server's
 * values are loaded, as LoadData overwrites the counters.
 */
#include "UserStatistic.h"

#include "Dal/DAL/Api/StatisticsAPI.h"
#include "Deeds.h"
#include "Engine/Routines/LastingWork.h"
#include "GameMode.h"
#include "ModeRules.h"

ServerCopy UserStatistic::_copy{DAL::Legacy::StatisticsAPI::Battles.set, &UserStatistic::LoadData};

// Two modes can share a counter: a victory in CapturePoint raises TeamBattleWins. Null means that
// the mode has no counter of its own, and callers have to check for it.
int* UserStatistic::CounterOf(GameMode gameMode) {
    switch (gameMode) {
        case GameMode::TeamBattle:
        case GameMode::CapturePoint:
            return &TeamBattleWins;
        case GameMode::DeathMatch:
        case GameMode::BotDeathMatch:
            return &DeathmatchWins;
        case GameMode::Arena:
            return &MaxScoreArena;
        default:
            return nullptr;
    }
}
int UserStatistic::GetValueByGameMode(GameMode gameMode) {
    const int* counter = CounterOf(gameMode);
    return counter ? *counter : 0;
}
void UserStatistic::SetValueByGameMode(int value, GameMode gameMode) {
    if (int* counter = CounterOf(gameMode)) Set(*counter, value);
}

Routine UserStatistic::LoadData() {
    const auto reply = _copy.Asked(DAL::Legacy::StatisticsAPI::GetBattleInfo());
    co_await reply->WaitUntilComplete();
    DAL::Legacy::StatisticsAPI::BattleStatisticInfo info;
    // On failure the counters keep their values.
    if (!_copy.Take(reply, info)) co_return;
    DeathmatchWins = info.DeathMatchWins;
    TeamBattleWins = info.TeamBattleWins;
    KillCounter = info.KillCounter;
    MaxScoreArena = info.MaxScoreArena;
    Wins = info.Wins;
}
void UserStatistic::SaveData() {
    // The mark stays set when writing isn't allowed, so a later SaveChanges tries again.
    if (!_copy.MayWrite()) return;
    // Cleared before onSaved, so a handler that calls SaveChanges doesn't send again.
    _isUnsaved = false;
    // The order matters: all five are plain ints, so the compiler wouldn't notice two that are
    // swapped.
    DAL::Legacy::StatisticsAPI::SetBattleInfo({DeathmatchWins, TeamBattleWins, KillCounter, MaxScoreArena, Wins});
    onSaved();
}

// --- What is counted

static const Deeds::Listener<Deeds::Killed> kills([](const auto&) { UserStatistic::AddKill(); });
static const Deeds::Listener<Deeds::Died> deaths([](const auto&) { UserStatistic::SaveChanges(); });

// A cleared wave is no victory; only its score can count.
static const Deeds::Listener<Deeds::WaveCleared> waves(
    [](const auto& wave) { UserStatistic::AddMatch(wave.mode, false, wave.score); });
static const Deeds::Listener<Deeds::MatchEnded> ends(
    [](const auto& match) { UserStatistic::AddMatch(match.mode, match.result == MatchResult::Win, match.score); });
// Giving up never counts as won, but a best score does, and kills that are still unsaved go out
// with it.
static const Deeds::Listener<Deeds::MatchGivenUp> flights(
    [](const auto& match) { UserStatistic::AddMatch(match.mode, false, match.score); });

// An equal value sets no mark, and a mark already set remains.
void UserStatistic::Set(int& counter, int value) { _isUnsaved |= std::exchange(counter, value) != value; }

// Kills come fast: they are saved together, when he dies or the match is over, or a while after the first of them.
void UserStatistic::AddKill() {
    _copy.WhenLoaded([] {
        // Has to come before Set, which sets the mark. So only the first unsaved kill starts the
        // wait, and those after it share it.
        if (!_isUnsaved) LastingWork::Start(SaveLater());
        Set(KillCounter, KillCounter + 1);
    });
}
Routine UserStatistic::SaveLater() {
    constexpr float pause = 30;
    co_await RealSeconds(pause);
    SaveChanges();
}
void UserStatistic::AddMatch(GameMode gameMode, bool hasWon, int score) {
    _copy.WhenLoaded([=] {
        // Read inside the callback, so that it is the loaded value: 10 from the server and one
        // victory make 11.
        const int before = GetValueByGameMode(gameMode);
        Set(Wins, Wins + hasWon);
        // With a best of 12, a score of 9 leaves 12. A mode without a counter changes only Wins.
        SetValueByGameMode(ModeRules::Of(gameMode).best ? std::max(before, score) : before + hasWon, gameMode);
        SaveChanges();
    });
}
