/*
 * Asks the operating system how hosts and ports can be reached, through sockets and the list of
 * network interfaces. A host counts as reachable when its name resolves and the local address the
 * system would use towards it sits on a running interface. Both sides of that comparison are
 * printed addresses. Ask does the slow look apart from its caller and brings the answer back
 * through the main loop.
 */
#include "HostNames.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <poll.h>
#include <resolv.h>
#include <unistd.h>

#include <memory>

#include "Engine/Time/Frame.h"
#include "Engine/Time/Helpers.h"

using Interfaces = std::unique_ptr<ifaddrs, void (*)(ifaddrs*)>;
static Interfaces AllInterfaces() {
    ifaddrs* first = nullptr;
    // On failure the pointer goes back to null: the loops over the list then end at once, and the
    // unique_ptr does not call freeifaddrs.
    if (getifaddrs(&first)) first = nullptr;
    return {first, &freeifaddrs};
}
static bool IsIp(const sockaddr* address) {
    return address && (address->sa_family == AF_INET || address->sa_family == AF_INET6);
}
static std::string Printed(const sockaddr* address) {
    char text[NI_MAXHOST] = "";
    const socklen_t size = address->sa_family == AF_INET ? sizeof(sockaddr_in) : sizeof(sockaddr_in6);
    getnameinfo(address, size, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return text;
}

// Nothing is sent: the system only says from which of its addresses it would be.
static std::string OwnTowards(const addrinfo& host) {
    const int line = socket(host.ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    sockaddr_storage mine{};
    socklen_t size = sizeof mine;
    auto* const from = reinterpret_cast<sockaddr*>(&mine);
    // Connecting a datagram socket makes the system choose a route and with it the local address,
    // which getsockname then reads. Without a route connect fails, and the result is an empty
    // text.
    const bool leads =
        line >= 0 && connect(line, host.ai_addr, host.ai_addrlen) == 0 && getsockname(line, from, &size) == 0;
    if (line >= 0) close(line);
    return leads ? Printed(from) : "";
}
// A pulled cable leaves the address there.
static bool AnyNetworkLeadsTo(const addrinfo& host) {
    const std::string own = OwnTowards(host);
    const Interfaces all = AllInterfaces();
    for (const ifaddrs* one = all.get(); !own.empty() && one; one = one->ifa_next)
        if (IsIp(one->ifa_addr) && (one->ifa_flags & IFF_RUNNING) && Printed(one->ifa_addr) == own) return true;
    return false;
}

bool HostNames::HaveWayTo(const std::string& host) {
    // The resolver's own patience of half a minute is too long for a game that waits for it.
    if (res_init() == 0) {
        // Two seconds for a server to answer, and one try.
        _res.retrans = 2;
        _res.retry = 1;
    }
    addrinfo wanted{}, *found = nullptr;
    // With one socket type given, an address is not listed again for each of the others.
    wanted.ai_socktype = SOCK_DGRAM;
    if (host.empty() || getaddrinfo(host.c_str(), nullptr, &wanted, &found)) return false;
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> all(found, &freeaddrinfo);
    for (const addrinfo* one = found; one; one = one->ai_next)
        if (AnyNetworkLeadsTo(*one)) return true;
    return false;
}

std::string HostNames::OwnAddressTowards(const std::string& address) {
    addrinfo wanted{}, *found = nullptr;
    // Takes only an address in digits, so that no name server is asked; a host name fails here and
    // gives an empty text.
    wanted.ai_flags = AI_NUMERICHOST;
    wanted.ai_socktype = SOCK_DGRAM;
    if (getaddrinfo(address.c_str(), nullptr, &wanted, &found)) return "";
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> all(found, &freeaddrinfo);
    return OwnTowards(*all);
}

void HostNames::Ask(const std::string& host, Callback<bool> callback) {
    Helpers::DoApart([host, callback] {
        const bool isThere = HaveWayTo(host);
        Frame::Later([callback, isThere] { callback(isThere); });
    });
}

bool HostNames::IsAnybodyHere(Way way, int port) {
    constexpr int patience = 20;  // milliseconds: a refusal is there at once, unless the machine is very busy
    const int line = socket(AF_INET, (way == Way::Tcp ? SOCK_STREAM : SOCK_DGRAM) | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    sockaddr_in here{};
    here.sin_family = AF_INET;
    here.sin_port = htons(uint16_t(port));
    here.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    int problem = connect(line, reinterpret_cast<const sockaddr*>(&here), sizeof here) ? errno : 0;
    if (problem != ECONNREFUSED) {
        // The empty datagram provokes an answer: if no program holds the port, the system reports
        // a refusal, which stays with the connected socket as its error. For TCP the attempt to
        // connect does the same.
        if (way == Way::Udp) send(line, "", 0, 0);
        // UDP waits for no event by name, since poll reports errors unasked. TCP also wakes when
        // the connection stands.
        pollfd answer{line, short(way == Way::Tcp ? POLLOUT : 0), 0};
        poll(&answer, 1, patience);
        socklen_t size = sizeof problem;
        // Replaces the "in progress" of the non-blocking connect by the outcome. Silence leaves 0
        // here, which counts as somebody being there.
        getsockopt(line, SOL_SOCKET, SO_ERROR, &problem, &size);
    }
    if (line >= 0) close(line);
    return problem != ECONNREFUSED;
}

bool HostNames::IsAnyNetworkThere() {
    const Interfaces all = AllInterfaces();
    for (const ifaddrs* one = all.get(); one; one = one->ifa_next)
        if (IsIp(one->ifa_addr) && !(one->ifa_flags & IFF_LOOPBACK) && (one->ifa_flags & IFF_RUNNING)) return true;
    return false;
}
