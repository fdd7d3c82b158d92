#pragma once
#include <string>

#include "Engine/Events/Callback.h"

// Looks for the way to hosts, to see whether the outside can be reached.
class HostNames {
public:
    // Its name is known, and a network that is there leads to it.
    // Only a name takes time, some seconds at most. For any thread.
    static bool HaveWayTo(const std::string& host);
    // Answers on the main loop.
    static void Ask(const std::string& host, Callback<bool> callback);

    // Of this machine's addresses the one from which it would ask
    // another one; none when no network leads there. It asks nobody.
    static std::string OwnAddressTowards(const std::string& address);
    // Whether a program of this machine takes what comes to that port; it need not answer. Blocks for a moment.
    enum class Way { Tcp, Udp };
    static bool IsAnybodyHere(Way way, int port);

    // Is there any network besides this machine's own? A cheap look that asks nobody.
    static bool IsAnyNetworkThere();
};
