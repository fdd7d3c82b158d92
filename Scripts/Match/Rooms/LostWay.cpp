/*
 * Picks the sentence for a lost line by whose machine holds the rooms, and tells a guest in the
 * garage that his host's game has ended.
 */
#include "LostWay.h"

#include "AccountController.h"
#include "Dal/DAL/ServerKey.h"
#include "Engine/Data/Localization.h"
#include "Engine/Network/Http.h"
#include "Engine/Rooms/RoomLine.h"
#include "Extenders.h"
#include "Messages.h"

std::string LostWay::Why(const std::string& elsewhere) {
    const bool isAtHome = DAL::ServerKey::Beside(Http::TrustedCertificates()).has_value();
    if (isAtHome || AccountController::HostName.empty()) return Localization::Text(isAtHome ? "rooms.stopped" : elsewhere);
    return Localization::Text(RoomLine::HasHostEnded() ? "rooms.hostEnded" : "rooms.hostSilent", StringExtender::CleanName(AccountController::HostName));
}

Routine LostWay::TellOfHost() {
    while (true) {
        co_await Until([] { return !AccountController::HostName.empty() && RoomLine::HasHostEnded(); });
        if (Scenes::Active().Name() == "GaragePlayer") Messages::Show(Why(""), 10);
        // Without this wait the message would come again at once; an end that falls into another
        // scene is not told later.
        co_await Until([] { return !RoomLine::HasHostEnded(); });
    }
}
