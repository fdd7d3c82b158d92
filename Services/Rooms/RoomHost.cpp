#include "RoomHost.h"

#include <enet/enet.h>

#include <chrono>
#include <thread>
#include <utility>

#include "Engine/Log/Log.h"
#include "Engine/Rooms/Gap.h"
#include "Engine/Rooms/RoomLine.h"
#include "Services/ListenAddresses.h"

static constexpr double patience = 5;                           // seconds until he has to have shown a ticket
static constexpr double saysEachSecond = 512 << 10;             // bytes
static constexpr double saysAtOnce = 4 << 20;                   // bytes
static constexpr double allSayEachSecond = 2 * saysEachSecond;  // who come from one place, as a hundred do who play
static constexpr size_t allLeaveWaiting = 4 * saysAtOnce;       // bytes that came before their turn, of those too
static constexpr size_t effort = 500;                           // of the smallest message, as so many bytes

static constexpr size_t mostConnections = 2000, channels = 2;
static constexpr size_t mostWaiting = 20'000;  // packets that he hasn't taken yet
static constexpr int busy = 200;               // messages that are taken at once: there may be more, so it doesn't rest

// A place is taken by the first datagram, long before anybody knows who has sent it.
// So all who come from one address have a tenth of what is free when one knocks:
// that is enough for a house full of players, and leaves something for the next.
static int ShareOutPlaces(ENetHost* host, ENetEvent*) {
    const auto* const said = host->receivedData;
    // Who knocks has no number yet.
    const bool isKnocking = host->receivedDataLength > 1 && (said[0] & 0x0f) == 0x0f && said[1] == 0xff;
    if (!isKnocking) return 0;
    const auto isFree = [](const ENetPeer& peer) { return peer.state == ENET_PEER_STATE_DISCONNECTED; };
    const auto free = std::count_if(host->peers, host->peers + host->peerCount, isFree);
    host->duplicatePeers = size_t(free + 9) / 10;
    return 0;
}

RoomHost::RoomHost(const Options& options, Houses& houses)
    : _options(options), _toRooms(options.line), _toGames(options.line), _houses(houses) {
    constexpr int mostTries = 20;
    Open(mostTries);
}
RoomHost::~RoomHost() = default;

// The address need not be there just now: whoever has lost his network may have it back later.
RoomHost::Door RoomHost::OpenDoor(const std::string& name, int port) {
    ENetAddress address{ENET_HOST_ANY, uint16_t(port)};
    if (enet_initialize() || enet_address_set_host_ip(&address, name.c_str()))
        throw std::runtime_error(name + " is no address of this machine");
    Door door(enet_host_create(nullptr, mostConnections, channels, 0, 0), &enet_host_destroy);
    constexpr int yes = 1;
    if (door) setsockopt(door->socket, IPPROTO_IP, IP_FREEBIND, &yes, sizeof yes);
    if (!door || enet_socket_bind(door->socket, &address))
        throw std::runtime_error("port " + std::to_string(port) + " is taken");
    door->maximumPacketSize = RoomLimits::message;
    door->maximumWaitingData = saysAtOnce;
    door->intercept = &ShareOutPlaces;
    // In bytes: of so many people much arrives at the same moment, and the machine may be busy.
    constexpr int waiting = 4 << 20;
    enet_socket_set_option(door->socket, ENET_SOCKOPT_RCVBUF, waiting);
    return door;
}
// Any port that is free at one address may be taken at the other.
void RoomHost::Open(int tries) try {
    _doors.clear();
    for (const std::string& address : ListenAddresses(_options.address))
        _doors.push_back(OpenDoor(address, _doors.empty() ? _options.port : Port()));
} catch (const std::runtime_error&) {
    if (_options.port || tries == 1) throw;
    Open(tries - 1);
}

int RoomHost::Port() const {
    ENetAddress address;
    enet_socket_get_address(_doors[0]->socket, &address);
    return address.port;
}
double RoomHost::Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// It reads so many datagrams at once, and tells of none that says
// nothing. Others wait behind a flood of those, so it goes on reading.
int RoomHost::Listen(_ENetHost& door, double until) {
    constexpr enet_uint32 mostRead = 256;
    int taken = 0;
    for (ENetEvent event; taken < busy;) {
        const enet_uint32 known = door.totalReceivedPackets;
        if (enet_host_service(&door, &event, 0) > 0) {
            Take(event);
            taken++;
        } else if (door.totalReceivedPackets - known < mostRead || Now() > until) break;
    }
    return taken;
}

// In beats: what all have said since the last one goes out together, since each datagram costs more than what is in it.
// What may get lost waits for every second one.
void RoomHost::Run(const std::function<bool()>& isOver) {
    const std::chrono::duration<double> beat(0.016 / std::max(1., _options.speed));
    bool isSecond = false;
    for (double looked = 0; !isOver();) {
        const double begun = Now();
        int most = 0;
        for (const Door& door : _doors) most = std::max(most, Listen(*door, begun + beat.count()));
        _toRooms.Run(Now());
        _toGames.Run(Now());
        isSecond = !isSecond;
        if (isSecond)
            for (const auto& [number, connection] : _connections) SayLoose(*connection);
        for (const Door& door : _doors) enet_host_flush(door.get());
        CutWhoHoldsBack();
        if (Now() > looked + 0.25) {
            looked = Now();
            LookAround();
        }
        if (most < busy) std::this_thread::sleep_for(beat - std::chrono::duration<double>(Now() - begun));
    }
    SayFarewell();
}
// So nobody waits for a service that has ended, or looks for the fault in his network.
void RoomHost::SayFarewell() {
    constexpr double longest = 0.5;  // seconds, for those who don't answer
    for (const auto& [number, connection] : _connections)
        enet_peer_disconnect(connection->peer, enet_uint32(Farewell::Closed));
    ENetEvent event;
    for (const double until = Now() + longest; !_connections.empty() && Now() < until;)
        for (const Door& door : _doors)
            if (enet_host_service(door.get(), &event, 5) > 0) Take(event);
}

static std::string AddressOf(const ENetPeer& peer) {
    char address[40];
    return enet_address_get_host_ip(&peer.address, address, sizeof address) ? "" : address;
}
void RoomHost::Take(const ENetEvent& event) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
        auto& connection = *(_connections[++_last] = std::make_unique<Connection>());
        connection.number = _last;
        connection.peer = event.peer;
        connection.address = AddressOf(*event.peer);
        connection.since = Now();
        connection.mayStillSay = saysAtOnce;
        event.peer->data = &connection;
        enet_peer_timeout(event.peer, 0, 5000, 10000);
        return;
    }
    auto* const connection = static_cast<Connection*>(event.peer->data);
    if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        if (connection) Drop(*connection);
        return;
    }
    const std::unique_ptr<ENetPacket, void (*)(ENetPacket*)> packet(event.packet, &enet_packet_destroy);
    if (!connection) return;  // he was sent away
    const std::string_view bytes(reinterpret_cast<const char*>(packet->data), packet->dataLength);
    const double said = double(bytes.size() + effort);
    connection->mayStillSay -= said;
    if (connection->mayStillSay < 0) return SendAway(*connection);
    if (!connection->seal) return Greet(*connection, bytes);
    double& mayAllStillSay = _mayStillSay.try_emplace(connection->Origin(), saysAtOnce).first->second;
    if (mayAllStillSay < said) return SendAway(*connection);
    mayAllStillSay -= said;
    const Way way = event.channelID == 0 ? Way::Sure : Way::Loose;
    const std::optional<std::string> open = connection->seal->Open(bytes, way);
    if (!open) {
        if (way == Way::Sure) SendAway(*connection);
        return;
    }
    if (_toRooms.IsGood()) return Receive(*connection, *open);
    _toRooms.Pass(connection->number, way, Now(), [this, number = connection->number, open = *open] {
        if (const auto found = _connections.find(number); found != _connections.end()) Receive(*found->second, open);
    });
}

void RoomHost::Greet(Connection& connection, std::string_view packet) try {
    PacketReader greeting(packet);
    const std::optional<Tickets::Pass> pass = _tickets.Take(greeting.Take<std::string_view>());
    if (!pass) return SendAway(connection);
    connection.seal.emplace(pass->key, Seal::Side::Rooms);
    const std::optional<std::string> version = connection.seal->Open(greeting.Take<std::string_view>(), Way::Sure);
    if (!version || version->size() > 100) return SendAway(connection);

    connection.userId = std::to_string(pass->player.user);
    connection.askName = [this, player = pass->player] { return _names.Of(player.user).value_or(player.name); };
    connection.isHosts = pass->player.isHosts;
    connection.send = [&](const std::string& said, Way way) { Send(connection, said, way); };
    connection.sendAway = [&] { SendAway(connection); };
    connection.house = _houses.Find(*version);
    if (!connection.house) return SendAway(connection);
    if (connection.house->IsCalm()) enet_peer_ping_interval(connection.peer, RoomLine::calmPing);
    else Gap::Bear(*connection.peer);
    connection.house->Enter(connection);
} catch (const BadPacket&) {
    SendAway(connection);
}

void RoomHost::Receive(Connection& connection, std::string_view packet) {
    constexpr int tooMany = 100;
    const auto drop = [&](const BadPacket& bad, int& count) {
        if (++count <= tooMany) Log::Error("A message of player " + connection.userId + " is dropped: " + bad.what());
    };
    try {
        connection.house->Receive(connection, packet);
    } catch (const SaidTooOften& often) {
        drop(often, connection.tooOften);
    } catch (const BadPacket& bad) {
        drop(bad, connection.unreadable);
        if (connection.unreadable == tooMany) SendAway(connection);
    }
}

void RoomHost::Send(Connection& connection, const std::string& packet, Way way) {
    if (_toGames.IsGood()) return Say(connection, packet, way);
    _toGames.Pass(connection.number, way, Now(), [this, number = connection.number, packet, way] {
        if (const auto found = _connections.find(number); found != _connections.end()) Say(*found->second, packet, way);
    });
}
// What may get lost is little and often, so it travels in one packet a beat, each message with its length before it.
void RoomHost::Say(Connection& to, const std::string& packet, Way way) {
    constexpr size_t datagram = 1100;  // bytes
    if (way == Way::Sure) return Put(to, packet, way);
    if (to.loose.size() + packet.size() > datagram) SayLoose(to);
    to.loose += Packed(packet);
}
void RoomHost::SayLoose(Connection& to) {
    if (!to.loose.empty()) Put(to, std::exchange(to.loose, {}), Way::Loose);
}
void RoomHost::Put(Connection& to, const std::string& packet, Way way) {
    const std::string closed = to.seal->Close(packet, way);
    const uint32_t kind = way == Way::Sure ? ENET_PACKET_FLAG_RELIABLE : 0;
    ENetPacket* const made = enet_packet_create(closed.data(), closed.size(), kind);
    to.peer->host->maximumPacketSize = RoomLimits::answer;
    if (enet_peer_send(to.peer, way == Way::Sure ? 0 : 1, made)) enet_packet_destroy(made);
    to.peer->host->maximumPacketSize = RoomLimits::message;
}

// The guest may be the one whose message is just being answered, so he goes a moment later.
void RoomHost::SendAway(Connection& connection) {
    enet_peer_disconnect_later(connection.peer, enet_uint32(Farewell::SentAway));
    connection.mayStillSay = -saysAtOnce;
}
void RoomHost::Drop(Connection& connection) {
    connection.peer->data = nullptr;
    if (connection.house) connection.house->Leave(connection);
    _connections.erase(connection.number);
}

void RoomHost::Cut(const std::vector<Connection*>& connections) {
    for (Connection* const connection : connections) {
        enet_peer_reset(connection->peer);
        Drop(*connection);
    }
}

// Whoever holds back a packet lets all that follow it wait here, and
// has not said a word yet. That can be many megabytes within a moment.
void RoomHost::CutWhoHoldsBack() {
    std::map<std::string, size_t> waiting;
    std::vector<Connection*> hopeless;
    for (const auto& [number, connection] : _connections) {
        const size_t his = connection->peer->totalWaitingData;
        if (his > 0 && (waiting[connection->Origin()] += his) > allLeaveWaiting && his > RoomLimits::message)
            hopeless.push_back(connection.get());
    }
    Cut(hopeless);
}

void RoomHost::LookAround() {
    const auto isHopeless = [](const Connection& one) {
        return (!one.seal && Now() > one.since + patience) || enet_list_size(&one.peer->outgoingCommands) > mostWaiting;
    };
    std::vector<Connection*> hopeless;
    for (const auto& [number, connection] : _connections) {
        if (connection->mayStillSay >= 0)
            connection->mayStillSay = std::min(connection->mayStillSay + saysEachSecond / 4, saysAtOnce);
        if (connection->house && !connection->house->IsCalm()) Gap::KeepRepeating(*connection->peer);
        if (isHopeless(*connection)) hopeless.push_back(connection.get());
    }
    for (auto& [origin, bytes] : _mayStillSay) bytes += allSayEachSecond / 4;
    std::erase_if(_mayStillSay, [](const auto& entry) { return entry.second >= saysAtOnce; });
    Cut(hopeless);
    _houses.LookAround();
}
