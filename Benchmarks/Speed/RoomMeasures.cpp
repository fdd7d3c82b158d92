/*
 * Starts the rooms' service as a separate program, fills four rooms with 16 talkers each and lets
 * them say where they are, 15 times a second for four seconds. What the program uses meanwhile is
 * compared with PlainPackets, which sends as many datagrams as there are lines to pass on. The
 * talkers connect, make rooms, join and appear in this order, with rests between the first steps
 * because the later ones need what the earlier have brought about. Answers arrive in Hear, which
 * keeps the actor and counts the states.
 */
#include <algorithm>
#include <atomic>
#include <chrono>
#include <thread>

#include "Engine/Data/Files.h"
#include "Engine/Log/Log.h"
#include "Engine/Rooms/RoomLine.h"
#include "Measure.h"
#include "PlainPackets.h"
#include "Services/Rooms/Tickets.h"
#include "Tests/Game/ServicesProgram.h"

namespace {
    constexpr int people = 16, timesASecond = 15;

    void Rest(double seconds) { std::this_thread::sleep_for(std::chrono::duration<double>(seconds)); }

    // A game that only says where its player is.
    class Talker {
    public:
        // The line calls back through this pointer, so a talker must stay where it was made. That
        // is why the list below holds pointers to them.
        Talker(int port, const Tickets::Ticket& ticket)
            : _line(
                  {"127.0.0.1", port, ticket.text, ticket.key, "1"},
                  [this](const std::string& packet) { Hear(packet); }, [](const std::string&) {}) {}
        void Send(const std::string& packet, Way way = Way::Sure) { _line.Send(packet, way); }
        void Appear() { Send(Packed(ToRooms::Create, View(), false, std::string_view(Packed("Player")))); }
        void SayWhere(double now) {
            Send(Packed(ToRooms::State, now, std::vector<StateOfView>{{View(), std::string(32, 'x')}}), Way::Loose);
        }
        int Heard() const { return _heard; }
        bool IsInRoom() const { return _actor > 0; }

    private:
        // Hear writes them while the measure reads them, hence atomic. They come before the line,
        // so they are set before it can call Hear.
        std::atomic<int> _actor = 0, _heard = 0;
        RoomLine _line;  // the last one: it ends before what it calls

        // The actor's number goes into the upper half: actor 3 has the view 196608. It is zero
        // before the talker has entered, so Appear must wait for that.
        int32_t View() const { return _actor << 16; }
        void Hear(const std::string& packet) {
            // The kind of message comes first and decides how to read on. Other kinds than these
            // two are ignored.
            PacketReader content(packet);
            const ToGame message = content.Take<ToGame>();
            if (message == ToGame::Entered) _actor = content.Take<int32_t>();
            if (message == ToGame::States) _heard++;
        }
    };

    const Measure rooms("4 rooms of 16 players", [] {
        constexpr int measured = 4;
        constexpr double seconds = 4;
        ServicesProgram program("rooms");
        Files::SetFolder(program.folder);
        std::vector<std::unique_ptr<Talker>> talkers;
        for (int i = 0; i < measured * people; i++) {
            const Tickets::Ticket ticket = Tickets().Write({.user = i + 1, .isHosts = true});
            talkers.push_back(std::make_unique<Talker>(program.Port(), ticket));
        }
        Rest(1);
        const std::vector<std::string> nobody;
        // Sixteen in a row share a room: talkers 0 to 15 are in room 0, and talker 37 is in room
        // 2.
        const auto nameOf = [](int i) { return "room " + std::to_string(i / people); };
        // The first of each sixteen makes the room, and the rest before the next loop gives it
        // time to exist before the others ask for it.
        for (int i = 0; i < measured * people; i += people) {
            const RoomOptions options{.name = nameOf(i), .maxPlayers = people};
            talkers[size_t(i)]->Send(Packed(ToRooms::CreateRoom, options, nobody));
        }
        Rest(0.5);
        for (int i = 0; i < measured * people; i++)
            if (i % people) talkers[size_t(i)]->Send(Packed(ToRooms::JoinRoom, nameOf(i), nobody, ""));
        Rest(1);
        if (!std::ranges::all_of(talkers, &Talker::IsInRoom)) Log::Error("Somebody isn't in his room");
        for (const auto& one : talkers) one->Appear();
        PlainPackets plain;
        // Read after everybody has entered and appeared, so that tickets and joining don't count.
        const double before = program.Used();
        // Nobody speaks at the same time as the others of his room.
        for (int i = 0; i < int(seconds * timesASecond * people); i++, Rest(1. / timesASecond / people)) {
            // In each step one person of every room speaks, and sixteen steps go once through all
            // of them. Step 18 is the turn of the third person.
            for (int room = 0; room < measured; room++) talkers[size_t(room * people + i % people)]->SayWhere(i);
            // A line goes to the 15 others of its room, so four rooms make 60 datagrams a step.
            plain.Send(measured * (people - 1));
        }
        // The last lines need a moment to arrive before they are counted.
        Rest(0.5);
        int heard = 0;
        for (const auto& one : talkers) heard += one->Heard();
        // 960 steps, four rooms and 15 listeners make 57,600 lines. One in a hundred may be
        // missing, so fewer than 57,024 are reported as an error, though the measure still gives
        // its result.
        const int said = int(seconds * timesASecond * people) * measured * (people - 1);
        const std::string share = std::to_string(heard) + " of " + std::to_string(said);
        if (heard < said * 99 / 100) Log::Error("The players have heard only " + share + " lines");
        return Measure::AtMostTimes(1.2, (program.Used() - before) * 1000, plain.Took());
    });
}
