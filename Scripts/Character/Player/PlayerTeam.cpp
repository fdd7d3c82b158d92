#include "PlayerTeam.h"

#include <algorithm>

#include "Events.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "RoomValues.h"

int PlayerTeam::CountMates() { return int(std::ranges::count_if(Relay::OtherPlayers(), &RoomValues::IsPlayerInMyTeam)); }
int PlayerTeam::CountFoes() { return int(Relay::OtherPlayers().size()) - CountMates(); }

// With him his side has two more than the other one: afterwards they are even, or he stands where one is missing.
void PlayerTeam::EvenOut() {
    if (ModeController::Rules().isFriendly && CountMates() > CountFoes()) ChangeTeam();
}

void PlayerTeam::ChangeTeam() {
    GlobalVariables::myTeam = GlobalVariables::myTeam == 1 ? 2 : 1;
    RoomValues::SetPlayerInt(Relay::LocalPlayer(), "Team", GlobalVariables::myTeam);
    Events::ChangeTeamColor(GlobalVariables::myTeam);
}

bool PlayerTeam::HasNoFoe() {
    const auto cameBefore = [](const Relay::Player& other) { return other->ActorNumber() < Relay::LocalPlayer()->ActorNumber(); };
    return CountMates() > 0 && CountFoes() == 0 && std::ranges::all_of(Relay::OtherPlayers(), cameBefore);
}
