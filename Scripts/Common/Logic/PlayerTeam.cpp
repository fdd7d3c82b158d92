#include "PlayerTeam.h"

#include <algorithm>

#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "ModeController.h"
#include "ModeRules.h"

int PlayerTeam::CountMates() {
    return int(std::ranges::count_if(Relay::OtherPlayers(),
        [](const Relay::Player& other) { return other->Properties().Get<int>("Team") == Mine; }));
}
int PlayerTeam::CountFoes() { return int(Relay::OtherPlayers().size()) - CountMates(); }

// With him his side has two more than the other one: afterwards they are even, or he stands where one is missing.
void PlayerTeam::EvenOut() {
    if (ModeController::Rules().isFriendly && CountMates() > CountFoes()) ChangeTeam();
}

void PlayerTeam::ChangeTeam() {
    Mine = Mine == 1 ? 2 : 1;
    Relay::LocalPlayer()->SetProperties({{"Team", Mine}});
    Events::ChangeTeamColor(Mine);
}

bool PlayerTeam::HasNoFoe() {
    const auto cameBefore = [](const Relay::Player& other) {
        return other->ActorNumber() < Relay::LocalPlayer()->ActorNumber();
    };
    return CountMates() > 0 && CountFoes() == 0 && std::ranges::all_of(Relay::OtherPlayers(), cameBefore);
}
