/*
 * Refills the table from the list of participants whenever the match changes while it is visible,
 * and on activation, so changes missed while hidden are caught up then. Fill sorts out who belongs
 * to which side and hands the rows to the ScoreRows parts. Those parts are switched on or off to
 * suit the mode and the number of players.
 */
#include "Scoreboard.h"

#include "BattleController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "ModeRules.h"
#include "PlayerTeam.h"

void Scoreboard::OnCreated() {
    using Player = std::shared_ptr<VirtualPlayer>;
    using RoomPlayer = std::shared_ptr<RelayPlayer>;
    const auto follow = [this] {
        if (Object()->IsActive()) Fill();
    };
    Events::onPlayerConnected.Add({this, [follow](const RoomPlayer&) { follow(); }});
    Events::onPlayerDisonnected.Add({this, [follow](const RoomPlayer&) { follow(); }});
    Events::onPlayerPropertiesChange.Add({this, [follow](const RoomPlayer&, const RelayProperties&) { follow(); }});
    Events::OnPlayerKill.Add({this, [follow](const Player&, const Player&, const std::string&) { follow(); }});
    Events::onMyPlayerDeath.Add({this, follow});  // nobody may have killed him
    Localization::onChanged.Add({this, follow});  // bots have other names then
}

// Where the last one wins, the order would tell who is still there.
void Scoreboard::Fill() const {
    const bool inOrder = !ModeController::Rules().lastOneWins;
    std::vector<BattleController::Participant> players = BattleController::GetPlayerList(inOrder), others;
    std::erase_if(players, [](const auto& one) { return one->Nickname.empty(); });  // he is only just coming
    if (ModeController::isTeamMode) {
        const auto isMate = [](const auto& one) { return one->Team == PlayerTeam::Mine; };
        // The partition is stable, so both sides keep the order of the list; rest is the range of
        // those who are not mates.
        const auto rest = std::ranges::stable_partition(players, isMate);
        // Copied before the erase below, which would destroy them.
        others.assign(rest.begin(), rest.end());
        players.erase(rest.begin(), rest.end());
    }
    constexpr size_t most = 10;  // above the weapons
    // Where _halves is not empty it must hold two, as both are filled below.
    const bool areMany = !_halves.empty() && players.size() > most;
    _players->Object()->SetActive(!areMany);
    for (const Ref<ScoreRows>& half : _halves) half->Object()->SetActive(areMany);
    if (areMany) {
        // The first half takes the odd one: of 11 players it shows 6, and the second starts at
        // number 7.
        const auto middle = players.begin() + ptrdiff_t(players.size() + 1) / 2;
        _halves[0]->Show({players.begin(), middle});
        _halves[1]->Show({middle, players.end()}, int(middle - players.begin()) + 1);
    } else _players->Show(players);
    _others->Show(others);
    _others->Object()->SetActive(!others.empty());
    _mates->SetActive(ModeController::isTeamMode);
}
