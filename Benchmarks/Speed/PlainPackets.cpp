/*
 * Sends datagrams through the loopback from a socket to itself and adds up the processor time of
 * the calling thread. The constructor ties the socket to its own address, and Send may then be
 * called repeatedly, with Took growing each time.
 */
#include "PlainPackets.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <ctime>
#include <stdexcept>

PlainPackets::PlainPackets() : _socket(socket(AF_INET, SOCK_DGRAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const place = reinterpret_cast<sockaddr*>(&address);
    // The port is zero at first, so the system picks a free one. getsockname writes it into the
    // same address, and connect then points the socket at itself, so the order matters.
    if (bind(_socket, place, size) || getsockname(_socket, place, &size) || connect(_socket, place, size))
        throw std::runtime_error("no socket to compare with");
}
PlainPackets::~PlainPackets() { close(_socket); }

void PlainPackets::Send(int many) {
    // Of this thread alone: the players' own go on meanwhile.
    const auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
    };
    const double before = now();
    // Each datagram is taken out before the next is sent, so they don't pile up.
    char text[120]{};
    for (; many > 0; many--)
        if (send(_socket, text, sizeof text, 0) != sizeof text || recv(_socket, text, sizeof text, 0) != sizeof text)
            throw std::runtime_error("a datagram is lost");
    _took += now() - before;
}
