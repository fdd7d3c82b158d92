#include "Reachability.h"

#include "Dal/DAL/Settings.h"
#include "Engine/Network/HostNames.h"
#include "Engine/Program/Setting.h"
#include "Engine/Time/Time.h"

static const Setting<int> network("Network", -1);  // 0 or 1 instead of a look, for tests

// A server on this machine needs no network.
static bool Look() {
    if (network >= 0) return network;
    for (const char* const own : {"//localhost", "//127.0.0.1"})
        if (DAL::Settings::HasWebHost() && DAL::Settings::WebHost().find(own) != std::string::npos) return true;
    return HostNames::IsAnyNetworkThere();
}

static long frame = -1;
static bool isThere = false;
BEGINS_ANEW(frame, isThere)
bool Reachability::IsThere() {
    if (frame != Time::FrameNumber()) {
        isThere = Look();
        frame = Time::FrameNumber();
    }
    return isThere;
}
