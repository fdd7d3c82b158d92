#include "LostWay.h"

#include "Dal/DAL/ServerKey.h"
#include "Engine/Data/Localization.h"
#include "Engine/Network/Http.h"

std::string LostWay::Why(const std::string& elsewhere) {
    const bool isAtHome = DAL::ServerKey::Beside(Http::TrustedCertificates()).has_value();
    return Localization::Text(isAtHome ? "rooms.stopped" : elsewhere);
}
