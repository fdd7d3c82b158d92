#include "InvitedAddress.h"

#include "AccountController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Network/HostNames.h"
#include "Garage.h"
#include "Messages.h"

Routine InvitedAddress::Watch() {
    constexpr float pause = 1, patience = 15, length = 15;  // seconds
    const std::string invited = AccountController::InvitesTo;
    if (!AccountController::LetsFriendsIn || invited.empty()) co_return;
    std::string known = invited;
    for (float since = 0; true;) {
        co_await RealSeconds(pause);
        const std::string own = HostNames::OwnAddressTowards(invited);
        since = own.empty() || own == known ? 0 : since + pause;
        if (since < patience) continue;

        known = own;
        if (own == invited) continue;
        Messages::Show(Localization::Text("rooms.newAddress", own), length);
        if (Garage::IsHere()) continue;
        co_await Until(&Garage::IsHere);
        known = invited;  // in a match he may have had no eyes for it, so he reads it once more
    }
}
