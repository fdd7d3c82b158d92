#include "HostLookup.h"

#include <thread>

#include "Engine/Network/HostNames.h"
#include "GameSettings.h"

std::string HostLookup::Host() { return GameSettings::Instance().Hosts().ReachabilityHost(); }

void HostLookup::Begin() {
    constexpr int most = 4;
    if (_state->open >= most) return;
    _state->open++;
    std::thread([state = _state, host = Host()] {
        state->succeeded = HostNames::Resolves(host);
        state->open--;
    }).detach();
}
