/*
 * Measures how much work the chat service has with 1,000 connected players who write a line a
 * minute each. The service runs as a program of its own, and a Crowd plays all the players from
 * one thread over ENet. Nothing arrives at the crowd unless Listen runs, which hands each event to
 * Take; Take greets the service on connecting and counts the lines that come in later. The work of
 * the service is compared with that of PlainPackets, which sends as many lines to as many
 * receivers.
 */
#include <enet/enet.h>

#include <chrono>
#include <map>
#include <memory>
#include <string>
#include <thread>

#include "Engine/Chat/ChatMessages.h"
#include "Engine/Data/Files.h"
#include "Engine/Log/Log.h"
#include "Engine/Rooms/RoomLine.h"
#include "Engine/Rooms/Seal.h"
#include "Measure.h"
#include "PlainPackets.h"
#include "Services/Rooms/Tickets.h"
#include "Tests/Game/ServicesProgram.h"

namespace {
    double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

    // Many players in the chat, on one thread.
    class Crowd {
    public:
        Crowd(int port, size_t size) {
            constexpr size_t ofEach = 20;
            ENetAddress address{0, enet_uint16(port)};
            enet_address_set_host_ip(&address, "127.0.0.1");
            for (size_t i = 0; i < size; i++) {
                // A new host for every 20 players: 1,000 players share 50 hosts. It has to exist
                // before the connect below, which uses the last host.
                if (i % ofEach == 0)
                    _hosts.emplace_back(enet_host_create(nullptr, ofEach, 2, 0, 0), &enet_host_destroy);
                const Tickets::Ticket ticket = _tickets.Write({.user = int64_t(i + 1), .isHosts = true});
                ENetPeer* const peer = enet_host_connect(_hosts.back().get(), &address, 2, 0);
                _people.push_back({ticket.text, Seal(ticket.key, Seal::Side::Game), peer});
                enet_peer_ping_interval(peer, RoomLine::calmPing);
                // The index of the person, not a pointer, because _people moves its elements as it
                // grows. It is set before the next Listen, so Take finds it in the first event.
                peer->data = reinterpret_cast<void*>(i);
                // Spreads the connecting over at least 2 seconds for 1,000 players, and serves
                // those who came earlier meanwhile.
                Listen(0.002);
            }
        }
        void Listen(double seconds) {
            const double end = Now() + seconds;
            while (Now() < end) {
                for (const Host& host : _hosts) {
                    // A timeout of 0 never waits, so one quiet host doesn't hold up the others.
                    // Each host is emptied before the next one has its turn.
                    ENetEvent event;
                    while (enet_host_service(host.get(), &event, 0) > 0) Take(event);
                }
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
        }
        void Write(size_t who) {
            constexpr const char* line =
                R"({"n":"Somebody","m":"who comes along to the harbor?","v":0,"t":0,"l":0,"k":0,"g":2})";
            Person& one = _people[who];
            // Lines of a person are numbered from 1, since written is raised before it is packed.
            Say(one, Packed(ToChat::Publish, ++one.written, "English", line));
        }
        int Heard() const { return _heard; }
        size_t Size() const { return _people.size(); }

    private:
        struct Person {
            std::string ticket;
            Seal seal;
            ENetPeer* peer;
            int64_t written = 0;
        };
        static void Put(const Person& one, const std::string& bytes) {
            // ENet copies the bytes here, so the string may go once this returns. The packet then
            // belongs to ENet, which sends it in a later Listen.
            enet_peer_send(one.peer, 0, enet_packet_create(bytes.data(), bytes.size(), ENET_PACKET_FLAG_RELIABLE));
        }
        static void Say(Person& one, const std::string& packet) { Put(one, one.seal.Close(packet, Way::Sure)); }
        void Take(const ENetEvent& event) {
            Person& one = _people[reinterpret_cast<size_t>(event.peer->data)];
            if (event.type == ENET_EVENT_TYPE_CONNECT) {
                // The ticket goes first and outside the seal, with the greeting sealed by the key
                // of that ticket. Everything after it is sealed as a whole by Say.
                Put(one, Packed(one.ticket, one.seal.Close(ChatLimits::greeting, Way::Sure)));
                Say(one, Packed(ToChat::Begin, uint64_t(1), int64_t(0), int64_t(0)));
                Say(one, Packed(ToChat::Subscribe, std::vector<std::string>{"English"}, std::vector<int64_t>{0}, 0));
                Say(one, Packed(ToChat::Presence, ChatClient::Presence::Online));
            }
            if (event.type != ENET_EVENT_TYPE_RECEIVE) return;
            const std::string_view sealed(reinterpret_cast<const char*>(event.packet->data), event.packet->dataLength);
            // The opened content is a string of its own, so the packet can be destroyed before it
            // is read.
            const std::string open = one.seal.Open(sealed, Way::Sure).value();
            enet_packet_destroy(event.packet);
            PacketReader content(open);
            if (content.Take<FromChat>() != FromChat::Lines) return;
            // The two values before the lines are taken only to get past them, as a packet is read
            // in order.
            content.Take<std::string>();
            content.Take<int64_t>();
            // Counts a line once for each player who gets it: one line to 1,000 players adds
            // 1,000.
            _heard += int(content.Take<std::vector<ChatClient::Line>>().size());
        }

        Tickets _tickets;
        using Host = std::unique_ptr<ENetHost, void (*)(ENetHost*)>;
        std::vector<Host> _hosts;  // each takes so much at once as a few players do
        std::vector<Person> _people;
        int _heard = 0;
    };

    const Measure chat("1,000 players in the chat, a line a minute each", [] {
        constexpr double seconds = 20, linesASecond = 1000 / 60.;
        // 20 seconds at 16.67 lines a second give 333 lines.
        constexpr int lines = int(seconds * linesASecond);
        ServicesProgram program("chat");
        Files::SetFolder(program.folder);
        Crowd crowd(program.Port(), 1000);
        crowd.Listen(2);
        PlainPackets plain;
        const double before = program.Used();
        for (int i = 0; i < lines; i++) {
            crowd.Write(size_t(i) * 7 % crowd.Size());
            plain.Send(int(crowd.Size()));
            crowd.Listen(1 / linesASecond);
        }
        const double used = program.Used() - before;
        // Late lines may still arrive, but the work was read before, so this wait doesn't count.
        crowd.Listen(2);
        // 333 lines to 1,000 players should be heard 333,000 times; fewer than 329,670 are logged
        // as an error, as a service that drops lines has less work.
        if (crowd.Heard() < lines * int(crowd.Size()) * 99 / 100)
            Log::Error("The crowd has heard only " + std::to_string(crowd.Heard()) + " lines");
        return Measure::AtMostTimes(0.25, used * 1000, plain.Took());
    });
}
