#pragma once
#include "ConnectionDependedObject.h"
#include "Engine/Interface/Interface.h"
#include "LeaderboardController.h"

// The best players of a table, and the place of this one.
class LeaderboardPanel : public ConnectionDependedObject {
public:
    void ShowTeamBattleLeaderBoardUI() { ShowLeaderboardUI(LeaderboardType::TeamBattle); }
    void ShowDeathMatchLeaderBoardUI() { ShowLeaderboardUI(LeaderboardType::DeathMatch); }
    void ShowArenaLeaderBoardUI() { ShowLeaderboardUI(LeaderboardType::Arena); }

private:
    Ref<SceneObject> _row, _rows;       // what each is a copy of, and where they stand
    Ref<SceneObject> _empty, _waiting;  // in place of them
    Ref<Label> _why;
    Ref<Label> _goal;  // below whoever stands there alone
    int _asked = 0;    // only the last answer counts

    void OnCreated() override;
    void OnActivated() override;
    void ShowLeaderboardUI(LeaderboardType type);
    void Fill(const std::optional<std::vector<GameServices::Score>>& scores);
    void Clear(const std::string& why);
    void ShowGoal(int points) const;

    DESCRIBE(LeaderboardPanel, (ConnectionDependedObject),
        (ShowTeamBattleLeaderBoardUI, ShowDeathMatchLeaderBoardUI, ShowArenaLeaderBoardUI),
        (_row, _rows, _empty, _waiting, _why, _goal))
};
