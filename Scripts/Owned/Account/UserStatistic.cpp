#include "UserStatistic.h"

#include "Dal/DAL/Api/StatisticsAPI.h"
#include "GameMode.h"

ServerCopy UserStatistic::_copy{DAL::Legacy::StatisticsAPI::Battles.set, &UserStatistic::LoadData};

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
    if (int* counter = CounterOf(gameMode)) *counter = value;
}

Routine UserStatistic::LoadData() {
    const auto reply = _copy.Asked(DAL::Legacy::StatisticsAPI::GetBattleInfo());
    co_await reply->WaitUntilComplete();
    DAL::Legacy::StatisticsAPI::BattleStatisticInfo info;
    if (!_copy.Take(reply, info)) co_return;
    DeathmatchWins = info.DeathMatchWins;
    TeamBattleWins = info.TeamBattleWins;
    KillCounter = info.KillCounter;
    MaxScoreArena = info.MaxScoreArena;
    Wins = info.Wins;
}
void UserStatistic::SaveData() {
    if (_copy.MayWrite()) DAL::Legacy::StatisticsAPI::SetBattleInfo({DeathmatchWins, TeamBattleWins, KillCounter, MaxScoreArena, Wins});
}
