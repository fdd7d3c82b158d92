/*
 * Asks the game service for the scores of a table and shows them as copied rows. ShowLeaderboardUI
 * clears the panel and turns on the waiting sign, and the answer reaches Fill later, which clears
 * again before it shows rows or a reason for having none. Signing in and activating the panel both
 * load the arena's table.
 */
#include "LeaderboardPanel.h"

#include "ArenaController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "LeaderboardRow.h"
#include "SocialServicesConnection.h"

void LeaderboardPanel::OnCreated() {
    ConnectionDependedObject::OnCreated();
    SocialServicesConnection::onConnectSuccess.Add({this, &LeaderboardPanel::OnActivated});
}
// The arena's is the only one that anybody can get into so far.
void LeaderboardPanel::OnActivated() {
    if (IsConnected) ShowArenaLeaderBoardUI();
}

void LeaderboardPanel::ShowLeaderboardUI(LeaderboardType type) {
    const std::optional<Leaderboard> leaderboard = LeaderboardController::GetLeaderboard(type);
    if (!leaderboard || !GPGManager::userSigned) return Log::Information("LEADERBOARDS: Not found LB :( ");
    Clear("");
    // Has to follow Clear, which turns the waiting sign off.
    _waiting->SetActive(true);
    LeaderboardController::UpdateLeaderboard(type);
    // If table A is asked for as number 1 and table B as number 2, a late answer for A finds
    // _asked at 2 and is dropped. The panel itself may be gone by then, so it is tested first.
    GPGManager::Service->LoadScores(leaderboard->id, [panel = Ref(this), number = ++_asked](const auto& scores) {
        if (panel && panel->_asked == number) panel->Fill(scores);
    });
}
void LeaderboardPanel::Clear(const std::string& why) {
    for (const Ref<SceneObject>& row : _rows->Children()) row->DestroyNow();
    _empty->SetActive(!why.empty());
    _why->SetText(why);
    _waiting->SetActive(false);
    _goal->Object()->SetActive(false);
}
void LeaderboardPanel::Fill(const std::optional<std::vector<GameServices::Score>>& scores) {
    // No value means that the service gave no answer; an empty list is an answer without scores.
    if (!scores) return Clear(Localization::Text("stats.leaders.silent"));
    Clear(scores->empty() ? Localization::Text("stats.leaders.empty") : "");
    for (const GameServices::Score& score : *scores) Copy(_row, At(_rows))->Get<LeaderboardRow>()->SetData(score);
    if (scores->size() == 1 && scores->front().isOwn) ShowGoal(scores->front().points);
}
// Nobody else is there to beat, but the arena is.
void LeaderboardPanel::ShowGoal(int points) const {
    // The goal is the score that ArenaController gives for the wave that the player's points
    // reach.
    const int wave = ArenaController::WaveAt(points);
    _goal->SetText(Localization::Text("stats.leaders.goal", Text::Grouped(ArenaController::ScoreAfter(wave)), wave));
    _goal->Object()->SetActive(true);
}
