/*
 * Looks for a way to the outside on separate threads, which share only atomic values with whoever
 * asked.
 */
#include "HostLookup.h"

#include "Engine/Network/HostNames.h"
#include "Engine/Network/Http.h"
#include "Engine/Time/Helpers.h"
#include "GameSettings.h"

std::string HostLookup::Host() { return GameSettings::Instance().Hosts().ReachabilityHost(); }

void HostLookup::Begin() {
    constexpr int most = 4;
    if (_state->open >= most) return;
    _state->open++;
    Helpers::DoApart([state = _state, host = Host(), services = services, certificates = Http::TrustedCertificates()] {
        // Stored before the count falls, so when IsOver is true the outcome can be read.
        state->succeeded =
            HostNames::HaveWayTo(host) && (services.empty() || Http::IsAnybodyAt(services, certificates));
        state->open--;
    });
}
