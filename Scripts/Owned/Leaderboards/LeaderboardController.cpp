/*
 * Sends three of the player's statistics to the score tables of the game service. Saved statistics
 * and each sign-in lead to UpdateAll, which compares every score with the highest one noted in
 * _sent and passes on what has grown. The tables exist from the first sign-in on; before that,
 * updates end without sending.
 */
#include "LeaderboardController.h"

#include "GPGManager.h"
#include "GameMode.h"
#include "SocialServicesConnection.h"
#include "UserStatistic.h"

int Leaderboard::prefCounter() const {
    switch (type) {
        case LeaderboardType::TeamBattle:
            return UserStatistic::GetValueByGameMode(GameMode::TeamBattle);
        case LeaderboardType::DeathMatch:
            return UserStatistic::GetValueByGameMode(GameMode::DeathMatch);
        case LeaderboardType::Arena:
            return UserStatistic::GetValueByGameMode(GameMode::Arena);
        default:
            return 0;
    }
}

void LeaderboardController::Initialize() {
    if (instance) return;
    instance = std::make_shared<GooglePlayLeaderboardController>();
    UserStatistic::onSaved.Add(&UpdateAll);
}
std::optional<Leaderboard> LeaderboardController::GetLeaderboard(LeaderboardType type) {
    switch (type) {
        case LeaderboardType::TeamBattle:
            return teamBattleLeaderboard;
        case LeaderboardType::DeathMatch:
            return deathmatchLeaderboard;
        case LeaderboardType::Arena:
            return arenaLeaderboard;
        default:
            return {};
    }
}
void LeaderboardController::UpdateLeaderboard(LeaderboardType type) {
    const std::optional<Leaderboard> leaderboard = GetLeaderboard(type);
    // A type without an entry counts as 0, so a score of 0 isn't sent. After 12 was sent, another
    // 12 stops here and 13 goes on.
    if (!leaderboard || leaderboard->prefCounter() <= _sent[type]) return;
    if (!SocialServicesConnection::isInstanceConnected()) return;
    // Noted before sending, since a failed answer erases the entry; noted afterwards, an answer
    // that came at once would be overwritten.
    _sent[type] = leaderboard->prefCounter();
    instance->SendScore(*leaderboard);
}
void LeaderboardController::UpdateAll() {
    using enum LeaderboardType;
    for (const LeaderboardType type : {TeamBattle, DeathMatch, Arena}) UpdateLeaderboard(type);
}

GooglePlayLeaderboardController::GooglePlayLeaderboardController() {
    GPGManager::onSignInSuccess.Add({this, &GooglePlayLeaderboardController::OnSignedIn});
}

// What was sent before may not have arrived.
void GooglePlayLeaderboardController::OnSignedIn() {
    // The arena table is made last, so it stands for all three.
    if (!arenaLeaderboard) CreateLeaderboards();
    // Without this, an unchanged score would count as sent and be held back by UpdateLeaderboard.
    _sent.clear();
    UpdateAll();
}
void GooglePlayLeaderboardController::CreateLeaderboards() {
    teamBattleLeaderboard = {"TeamBattle", LeaderboardType::TeamBattle};
    deathmatchLeaderboard = {"DeathMatch", LeaderboardType::DeathMatch};
    arenaLeaderboard = {"Arena", LeaderboardType::Arena};
}
void GooglePlayLeaderboardController::SendScore(const Leaderboard& leaderboard) {
    // The answer takes a copy of the type, because the leaderboard belongs to UpdateLeaderboard
    // and may be gone by then.
    GPGManager::Service->SendScore(
        leaderboard.id, leaderboard.prefCounter(), [type = leaderboard.type](bool hasArrived) {
            if (!hasArrived) _sent.erase(type);  // it goes with the next one, or when he looks at the table
        });
}
