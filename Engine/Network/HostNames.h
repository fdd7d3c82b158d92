#pragma once
#include <string>

#include "Engine/Events/Callback.h"

// Looks up names of hosts, to see whether the outside can be reached.
class HostNames {
public:
    // Blocks, for some seconds at most. For any thread.
    static bool Resolves(const std::string& host);
    // Answers on the main loop.
    static void Ask(const std::string& host, Callback<bool> callback);

    // Is there any network besides this machine's own? A cheap look that asks nobody.
    static bool IsAnyNetworkThere();
};
