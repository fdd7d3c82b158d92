#include "HostNames.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <resolv.h>

#include <thread>

#include "Engine/Time/Frame.h"

bool HostNames::Resolves(const std::string& host) {
    // The resolver's own patience of half a minute is too long for a game that waits for it.
    if (res_init() == 0) {
        _res.retrans = 2;
        _res.retry = 1;
    }
    addrinfo* found = nullptr;
    const bool resolves = !host.empty() && getaddrinfo(host.c_str(), nullptr, nullptr, &found) == 0;
    if (found) freeaddrinfo(found);
    return resolves;
}

void HostNames::Ask(const std::string& host, Callback<bool> callback) {
    std::thread([host, callback] {
        const bool resolves = Resolves(host);
        Frame::Later([callback, resolves] { callback(resolves); });
    }).detach();
}

bool HostNames::IsAnyNetworkThere() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first)) return false;
    bool there = false;
    for (const ifaddrs* one = first; one; one = one->ifa_next)
        there |= one->ifa_addr && !(one->ifa_flags & IFF_LOOPBACK) && (one->ifa_flags & IFF_RUNNING) &&
                 (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
    freeifaddrs(first);
    return there;
}
