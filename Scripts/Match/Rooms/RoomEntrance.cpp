/*
 * Gives the player a side, worked out from the team, rating and squad of those already in the
 * room, then publishes it with zeroed counters, his level, his squad's rating and full health and
 * armour.
 */
#include "RoomEntrance.h"

#include "ConfigurationValues.h"
#include "GroupController.h"
#include "Life.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerLook.h"
#include "PlayerTeam.h"
#include "RoomValues.h"
#include "UserData.h"

void RoomEntrance::Introduce() {
    PlayerTeam::Mine = GetMyTeam();
    Relay::LocalPlayer()->SetProperties({{"Defeated", false}, {"Kills", 0}, {"Deaths", 0}, {"Exp", 0},
        {"Level", uint8_t(UserData::Level)}, {"Team", PlayerTeam::Mine}, {"Rate", GroupController::GetMaxRating()},
        {"HP", ToWhole(std::floor(Life::Mine().mostHealth))}, {"Armor", ToWhole(std::floor(Life::Mine().mostArmor))}});
    PlayerLook::Own().Tell();
}

// Where something can be won a squad fights on its leader's side.
int RoomEntrance::GetMyTeam() {
    const bool canWin = ModeController::isTeamMode && !ModeController::Rules().isFriendly;
    const bool followsLeader = canWin && GroupController::IsLed();
    int players[2]{}, ratings[2]{}, friends[2]{};
    for (const Relay::Player& other : Relay::OtherPlayers()) {
        // Index 0 stands for team 1; any value but 1 counts for team 2.
        const int team = RoomValues::GetPlayerInt(other, "Team") == 1 ? 0 : 1;
        if (followsLeader && other->UserId() == GroupController::GetLeaderID()) return team + 1;
        players[team]++;
        friends[team] += GroupController::IsMember(other->UserId());
        ratings[team] += RoomValues::GetPlayerInt(other, "Rate");
    }
    // In friendly modes a squad is split up: with two members in team 1 and one in team 2 he goes
    // to 2.
    if (ModeController::Rules().isFriendly && friends[0] != friends[1]) return friends[0] < friends[1] ? 1 : 2;
    const int smaller = players[0] < players[1] ? 1 : 2, most = ConfigurationValues::GetConfigInt("TeamMaxDifference");
    // Numbers go before strength: if the limit is 2, at 3 against 1 he joins the one, however
    // strong. Below the limit the lower sum of ratings gets him. A limit of 0 switches this off,
    // and equal numbers give team 2.
    if ((most > 0 && std::abs(players[0] - players[1]) >= most) || ratings[0] == ratings[1]) return smaller;
    return ratings[0] < ratings[1] ? 1 : 2;
}
