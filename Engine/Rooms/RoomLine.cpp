/*
 * Carries sealed packets between a game and the rooms over ENet, on a thread that each line has
 * for itself. The public methods only leave packets, flags or a deadline in the shared Connection;
 * the loop in Talk picks them up between its waits for the network, so ENet and the seal are used
 * by that thread alone. After connecting, the greeting goes out before anything queued, and when
 * Talk returns, its reason goes to the end callback. What was learned about ports and the host's
 * farewell is shared by all lines.
 */
#include "RoomLine.h"

#include <enet/enet.h>

#include <atomic>
#include <chrono>
#include <limits>
#include <map>
#include <mutex>
#include <thread>

#include "Engine/Log/Log.h"
#include "Engine/Time/Helpers.h"
#include "Engine/Time/RunState.h"
#include "Gap.h"
#include "Seal.h"

static std::atomic<bool> hasHostEnded = false;
static std::mutex portsLock;
static std::map<int, bool> ports;  // that were called, and whether anybody has ever answered there
static const RunState runState([] {
    hasHostEnded = false;
    const std::lock_guard guard(portsLock);
    ports.clear();
});
static void Note(int port, bool answers) {
    const std::lock_guard guard(portsLock);
    // One answer outweighs any number of misses: true, then a miss, stays true. A port not noted
    // before starts as false.
    ports[port] |= answers;
}

// What runs on the line's own thread, which holds it until the connection has ended.
class RoomLine::Connection {
public:
    Connection(Address address, std::function<void(std::string)> onPacket, std::function<void(std::string)> onEnd)
        : _address(std::move(address)),
          _onPacket(std::move(onPacket)),
          _onEnd(std::move(onEnd)),
          _seal(_address.key, Seal::Side::Game) {}

    void Send(std::string packet, Way way) {
        const std::lock_guard guard(_lock);
        _unsent.emplace_back(std::move(packet), way);
    }
    void Close() {
        const std::lock_guard guard(_lock);
        // This copy raises the use count that LetLeave watches, until the Connection is destroyed.
        // Closing twice assigns the same pointer and counts once.
        _leave = leaving;
        _closing = true;
    }
    // Held by those that were closed, until they are over.
    static inline const std::shared_ptr<int> leaving = std::make_shared<int>();
    void CloseAfter(double seconds) {
        double never = Never;
        // Sets the deadline only while there is none: after CloseAfter(30), CloseAfter(5) changes
        // nothing until StayOpen has put Never back.
        _end.compare_exchange_strong(never, Now() + seconds);
    }
    void StayOpen() { _end = Never; }

    void Run() {
        const std::string why = Talk();
        _onEnd(why);
    }

private:
    std::string Talk() {
        const enet_uint32 rest = _address.isCalm ? 50 : 4, timeToLeave = 1000;  // milliseconds
        constexpr size_t channels = 2;
        ENetAddress address{0, enet_uint16(_address.port)};
        if (enet_initialize() || enet_address_set_host(&address, _address.host.c_str())) return "the host is unknown";
        // Destroys the host on every way out of Talk. The peer belongs to the host and is never
        // freed by itself.
        const std::unique_ptr<ENetHost, void (*)(ENetHost*)> host(
            enet_host_create(nullptr, 1, channels, 0, 0), &enet_host_destroy);
        ENetPeer* const peer = host ? enet_host_connect(host.get(), &address, channels, 0) : nullptr;
        if (!peer) return "there is no free port";
        host->maximumPacketSize = RoomLimits::answer;
        // The 0 keeps ENet's default limit. A host that acknowledges nothing is given up after 5
        // to 10 seconds.
        enet_peer_timeout(peer, 0, 5000, 10000);
        if (_address.isCalm) enet_peer_ping_interval(peer, calmPing);

        for (bool open = false, leaving = false;;) {
            ENetEvent event;
            // Waits up to `rest` for the first event, then takes those already queued without
            // waiting. A packet from Send may therefore lie for about that long.
            int count = enet_host_service(host.get(), &event, rest);
            for (; count > 0; count = enet_host_check_events(host.get(), &event)) {
                // The order of the cases matters: an end that this side asked for has no reason,
                // one before any connection is a miss, and only then does the host's farewell
                // count.
                if (event.type == ENET_EVENT_TYPE_DISCONNECT)
                    return leaving ? "" : !open ? Miss() : WhatItMeans(Farewell(event.data));
                if (event.type == ENET_EVENT_TYPE_RECEIVE) Take(*event.packet, event.channelID);
                if (event.type == ENET_EVENT_TYPE_CONNECT) open = Greet(*peer);
            }
            if (open) SendAll(*peer);
            if (open && !_address.isCalm) Gap::KeepRepeating(*peer);
            if (Now() >= _end) _closing = true;
            if (!_closing || leaving) continue;
            // Nobody is there yet to take leave of, so the call is dropped, and the port isn't
            // noted as a miss.
            if (!open) return "";
            leaving = true;
            // A silent host may hold the thread only a second more. The disconnect itself waits
            // until the packets already queued in ENet are out.
            enet_peer_timeout(peer, 0, timeToLeave, timeToLeave);
            enet_peer_disconnect_later(peer, 0);
        }
    }
    static std::string WhatItMeans(Farewell farewell) {
        if (farewell == Farewell::SentAway) return "they have sent this game away";
        if (farewell != Farewell::Closed) return "the connection is lost";
        hasHostEnded = true;
        return "the host has ended it";
    }
    std::string Miss() const {
        Note(_address.port, false);
        return "nobody answers";
    }
    bool Greet(ENetPeer& peer) {
        Note(_address.port, true);
        if (!_address.isCalm) Gap::Bear(peer);
        // The ticket stands outside the seal, the version inside. This takes the seal's number 1
        // on the sure way.
        Put(peer, Packed(_address.ticket, _seal.Close(_address.version, Way::Sure)), Way::Sure);
        return true;
    }
    void SendAll(ENetPeer& peer) {
        std::vector<std::pair<std::string, Way>> packets;
        {
            // Held for the swap only, so that Send never waits for sealing. What comes meanwhile
            // goes out in the next round.
            const std::lock_guard guard(_lock);
            packets.swap(_unsent);
        }
        for (const auto& [packet, way] : packets) Put(peer, _seal.Close(packet, way), way);
    }
    static void Put(ENetPeer& peer, const std::string& bytes, Way way) {
        ENetPacket* const packet =
            enet_packet_create(bytes.data(), bytes.size(), way == Way::Sure ? ENET_PACKET_FLAG_RELIABLE : 0);
        // The size is that of the sealed packet: of 262144 bytes, 24 go to its number and tag.
        const bool isTooLong = bytes.size() > RoomLimits::message;  // the rooms would end the connection
        if (isTooLong)
            Log::Error("A message to the rooms is dropped: it has " + std::to_string(bytes.size()) + " bytes");
        // ENet owns the packet only once sending has succeeded; otherwise it has to be destroyed
        // here.
        if (isTooLong || enet_peer_send(&peer, way == Way::Sure ? 0 : 1, packet)) enet_packet_destroy(packet);
    }
    void Take(ENetPacket& packet, int channel) {
        const std::unique_ptr<ENetPacket, void (*)(ENetPacket*)> held(&packet, &enet_packet_destroy);
        const std::string_view closed(reinterpret_cast<const char*>(packet.data), packet.dataLength);
        // The channel tells the way, which is part of the nonce: it must match the choice in Put,
        // or nothing opens.
        const std::optional<std::string> open = _seal.Open(closed, channel == 0 ? Way::Sure : Way::Loose);
        if (!open) return;
        hasHostEnded = false;  // not before: a service that is just ending still takes calls
        if (channel == 0) return _onPacket(*open);
        try {
            // What may get lost comes together.
            for (PacketReader several(*open); !several.IsAtEnd();) _onPacket(several.Take<std::string>());
        } catch (const BadPacket& bad) {
            Log::Error(std::string("A message from the rooms is dropped: ") + bad.what());
        }
    }

    const Address _address;
    const std::function<void(std::string)> _onPacket, _onEnd;
    Seal _seal;
    static constexpr double Never = std::numeric_limits<double>::infinity();
    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    std::atomic<bool> _closing = false;
    std::atomic<double> _end = Never;
    std::mutex _lock;
    std::vector<std::pair<std::string, Way>> _unsent;
    std::shared_ptr<int> _leave;
};

RoomLine::RoomLine(
    const Address& address, std::function<void(std::string)> onPacket, std::function<void(std::string)> onEnd)
    : _connection(std::make_shared<Connection>(address, std::move(onPacket), std::move(onEnd))) {
    // The thread shares ownership, so the Connection outlives a RoomLine that is destroyed while
    // the farewell is still under way.
    Helpers::DoApart([connection = _connection] { connection->Run(); });
}
void RoomLine::Send(std::string packet, Way way) { _connection->Send(std::move(packet), way); }
void RoomLine::Close() { _connection->Close(); }
void RoomLine::CloseAfter(double seconds) { _connection->CloseAfter(seconds); }
void RoomLine::StayOpen() { _connection->StayOpen(); }
bool RoomLine::HasHostEnded() { return hasHostEnded; }
bool RoomLine::IsShut(int port) {
    const std::lock_guard guard(portsLock);
    const auto called = ports.find(port);
    // A port never noted isn't shut, nor is one whose first call is still unanswered.
    return called != ports.end() && !called->second;
}
void RoomLine::LetLeave() {
    // One use is the static pointer itself; each more is a closed line that isn't over yet.
    for (int i = 0; i < 1000 && Connection::leaving.use_count() > 1; i++)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}
