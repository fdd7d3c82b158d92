#include "Gap.h"

#include <enet/enet.h>
#include <enet/time.h>

#include <algorithm>

void Gap::Bear(ENetPeer& peer) { enet_peer_timeout(&peer, 0, longest, longest); }

// The library doubles the pause before each repeat, so after a gap it would be silent for as long again.
void Gap::KeepRepeating(ENetPeer& peer) {
    constexpr enet_uint32 longestPause = 1000;  // milliseconds
    const ENetListIterator end = enet_list_end(&peer.sentReliableCommands);
    for (ENetListIterator i = enet_list_begin(&peer.sentReliableCommands); i != end; i = enet_list_next(i)) {
        auto& sent = *reinterpret_cast<ENetOutgoingCommand*>(i);
        sent.roundTripTimeout = std::min(sent.roundTripTimeout, longestPause);
    }
    const enet_uint32 next = peer.host->serviceTime + longestPause;
    if (ENET_TIME_GREATER(peer.nextTimeout, next)) peer.nextTimeout = next;
}
