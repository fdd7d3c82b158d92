#include "PlayerTeam.h"

#include <algorithm>

#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "ModeController.h"
#include "ModeRules.h"

int PlayerTeam::CountMates() {
    const auto isMate = [](const Relay::Player& other) { return other->Properties().Get<int>("Team") == Mine; };
    return int(std::ranges::count_if(Relay::OtherPlayers(), isMate));
}
int PlayerTeam::CountFoes() { return int(Relay::OtherPlayers().size()) - CountMates(); }

// With the player his side has two more than the other: afterwards both are even, or he stands where one is missing.
void PlayerTeam::EvenOut() {
    if (ModeController::Rules().isFriendly && CountMates() > CountFoes()) ChangeTeam();
}

void PlayerTeam::ChangeTeam() {
    Mine = Mine == 1 ? 2 : 1;
    Relay::LocalPlayer()->SetProperties({{"Team", Mine}});
    Events::ChangeTeamColor(Mine);
}

bool PlayerTeam::HasNoFoe() {
    if (!CountMates() || CountFoes()) return false;
    const int mine = Relay::LocalPlayer()->ActorNumber();
    const auto cameBefore = [mine](const Relay::Player& other) { return other->ActorNumber() < mine; };
    return std::ranges::all_of(Relay::OtherPlayers(), cameBefore);
}
