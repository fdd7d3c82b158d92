/*
 * Plays several games at once against the real room service, over ENet on the local machine. The
 * service runs as a program of its own; Relay is the complete game of this process, while an Other
 * is a bare line that keeps the packets it gets and the reason it ended. A test connects them with
 * written tickets, asks for rooms and looks at what either side has heard. Lines pass on what they
 * hear with Frame::Later, so it shows only as frames run, mostly inside Until. Some tests speak
 * ENet directly, as a silent, noisy or wrong partner.
 */
#include <enet/enet.h>
#include <gmock/gmock.h>

#include <thread>

#include "Battle.h"
#include "ConfigLoader.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Rooms/RoomLine.h"
#include "Engine/Rooms/Seal.h"
#include "Engine/Scenes/AppNotices.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "LostWay.h"
#include "RelayController.h"
#include "Services/Rooms/Tickets.h"
#include "ServicesProgram.h"

// Over the real network, with the real program.
struct RoomsProgram : GameWorld {
    ServicesProgram rooms{"rooms"};
    RoomsProgram() { Files::SetFolder(rooms.folder); }
    // This body runs before the members are destroyed, so Relay goes offline while the service is
    // still there.
    ~RoomsProgram() override { Relay::SetOffline(true); }

    // Writes the ticket here instead of asking a service for one. The text goes to the rooms, and
    // the key is the one that a Seal is made with. A ticket lets in only one line.
    RelaySettings::Admission Admit(int64_t user, bool isHosts = false) {
        const Tickets::Ticket ticket = Tickets().Write({user, "", isHosts});
        return {ticket.text, ticket.key, ""};
    }
    // Takes a function rather than an admission, because a ticket counts once: when Relay connects
    // again with the same settings, as at the end of TwoGamesMeet, it asks again and gets a fresh
    // one.
    void Connect(const std::function<RelaySettings::Admission()>& admission) {
        RelaySettings settings;
        settings.address = "127.0.0.1";
        settings.port = rooms.Port();
        settings.version = "1";
        settings.askForAdmission = [admission](const auto& answer) { answer(admission()); };
        Relay::SetSettings(settings);
        Relay::Connect();
    }
    // What speaks and listens below the lines of games.
    using BareHost = std::unique_ptr<ENetHost, void (*)(ENetHost*)>;
    static BareHost MakeHost(const ENetAddress* address, size_t peers, size_t channels) {
        return {enet_host_create(address, peers, channels, 0, 0), &enet_host_destroy};
    }
    // Waits by real time, since the service is another process: up to 2500 steps of 10
    // milliseconds and a frame, so 25 seconds or more. The condition is asked once more at the
    // end, so it must bear being asked again after it has been true.
    static bool Until(const std::function<bool()>& isSo) {
        for (int i = 0; i < 2500 && !isSo(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            RunFrames(1);
        }
        return isSo();
    }
    // Another game, of which only the way matters. The way's own thread may outlive it.
    struct Other {
        struct Heard {
            std::vector<std::string> packets;
            std::string end;
        };
        // Both callbacks of the line hold it too, so a packet that comes when the Other is gone
        // still has a place to go. It must stand before the line, which is made with it.
        const std::shared_ptr<Heard> heard = std::make_shared<Heard>();
        RoomLine line;

        Other(int port, const RelaySettings::Admission& admission, const std::string& version = "1",
            const std::string& host = "127.0.0.1")
            : line({host, port, admission.ticket, admission.key, version}, Keeping(heard), Ending(heard)) {}
        // Puts the packet off to a frame, so the vector changes only while frames run and the
        // tests can read it without a lock. The closures hold the shared pointer, not the Other.
        static std::function<void(std::string)> Keeping(const std::shared_ptr<Heard>& heard) {
            return [=](const std::string& packet) { Frame::Later([=] { heard->packets.push_back(packet); }); };
        }
        static std::function<void(std::string)> Ending(const std::shared_ptr<Heard>& heard) {
            return [=](const std::string& why) { Frame::Later([=] { heard->end = why; }); };
        }
        // The first byte of a packet tells its kind. Packets are never taken out, so once this is
        // true it stays so, even if the message came long ago.
        bool Has(ToGame message) const {
            return std::ranges::any_of(
                heard->packets, [&](const std::string& packet) { return ToGame(packet[0]) == message; });
        }
    };
    // In a room that the player has opened.
    std::unique_ptr<Other> MeetAnother() {
        // The checks here are EXPECT because ASSERT returns without a value, which a function with
        // a result can't do.
        Connect([&] { return Admit(7); });
        EXPECT_TRUE(Until(&Relay::IsInLobby));
        Relay::CreateRoom({.name = "shed"});
        EXPECT_TRUE(Until([] { return Relay::Room() != nullptr; }));
        auto other = std::make_unique<Other>(rooms.Port(), Admit(8));
        EXPECT_TRUE(Until([&] { return other->Has(ToGame::Rooms); }));
        other->line.Send(Packed(ToRooms::JoinRoom, "shed", std::vector<std::string>(), ""), Way::Sure);
        EXPECT_TRUE(Until([] { return Relay::OtherPlayers().size() == 1; }));
        return other;
    }
    // The object is copied and two frames run before the focus goes, so it is already there when
    // the player looks away. Its patience of 2 is less than the three seconds that the tests wait
    // afterwards.
    void LookAwayFromABattle() {
        Battle::Begin(GameMode::TeamBattle);
        Write("Tests/watched.xml", R"(<object><DisconnectAFKController _patience="2"/></object>)");
        Copy("Tests/watched");
        RunFrames(2);
        App::Focus(false);
    }
};

TEST_F(RoomsProgram, NoLineFollowsTheDateOfTheMachine) {
    using namespace std::chrono;
    const BareHost host = MakeHost(nullptr, 1, 1);
    enet_host_service(host.get(), nullptr, 0);
    const auto steady = duration_cast<milliseconds>(steady_clock::now().time_since_epoch());
    // Both counts have 32 bits and are subtracted without a sign, so a wrap does no harm: 5000
    // less 4998 gives 2. A service time one millisecond ahead would give 4294967295 and fail, so
    // it is taken before the steady clock is read.
    EXPECT_LT(enet_uint32(steady.count()) - host->serviceTime, 1000u);
}

TEST_F(RoomsProgram, TwoGamesMeet) {
    Connect([&] { return Admit(7); });
    ASSERT_TRUE(Until(&Relay::IsInLobby));
    EXPECT_TRUE(Until([] { return Relay::Clock() > 0; }));
    Relay::CreateRoom({.name = "square"});
    ASSERT_TRUE(Until([] { return Relay::Room() != nullptr; }));

    // The stranger's ticket is good, and he hears of the rooms as the friend does. Only his
    // version differs from the one the room was opened with, so he is refused at the room and not
    // at the door.
    Other friendly(rooms.Port(), Admit(8)), stranger(rooms.Port(), Admit(9), "another version");
    ASSERT_TRUE(Until([&] { return friendly.Has(ToGame::Rooms) && stranger.Has(ToGame::Rooms); }));
    for (Other* const one : {&friendly, &stranger})
        one->line.Send(Packed(ToRooms::JoinRoom, "square", std::vector<std::string>(), ""), Way::Sure);
    EXPECT_TRUE(Until([&] { return friendly.Has(ToGame::Entered) && stranger.Has(ToGame::NotEntered); }));
    EXPECT_TRUE(Until([] { return Relay::OtherPlayers().size() == 1; }));
    EXPECT_EQ(Relay::OtherPlayers().at(0)->UserId(), "8");

    friendly.line.Close();
    EXPECT_TRUE(Until([] { return Relay::OtherPlayers().empty(); }));
    Relay::Disconnect();
    EXPECT_FALSE(Relay::IsConnected());
    Relay::Connect();
    EXPECT_TRUE(Until(&Relay::IsInLobby)) << "whoever gives up may try again at once";
}

TEST_F(RoomsProgram, WhoeverEndsHisGameIsGoneAtOnce) {
    Make()->Add<RelayController>();
    const std::unique_ptr<Other> friendly = MeetAnother();
    App::Quit();
    RoomLine::LetLeave();  // as the program does before it ends
    const auto left = std::chrono::steady_clock::now();
    EXPECT_TRUE(Until([&] { return friendly->Has(ToGame::PersonLeft); }));
    // Until alone would be content with some 25 seconds, so this limit is what tells a farewell
    // from a silence.
    EXPECT_LT(std::chrono::steady_clock::now() - left, std::chrono::seconds(5)) << "as for a lost network";
}

TEST_F(RoomsProgram, WhoIsLeftAloneOnAPlayersMapWhileHeLooksElsewhereStays) {
    const std::unique_ptr<Other> friendly = MeetAnother();
    LookAwayFromABattle();
    friendly->line.Close();
    ASSERT_TRUE(Until([] { return Relay::OtherPlayers().empty(); }));
    RunFrames(2);
    std::this_thread::sleep_for(std::chrono::seconds(3));
    RunFrames(2);
    EXPECT_TRUE(Relay::Room()) << "others may come yet";
}

// His squad's leader has begun another match while he read his result.
TEST_F(RoomsProgram, WhoeverLooksAtTheGameAgainBetweenTwoRoomsStaysInTheNextOne) {
    const std::unique_ptr<Other> friendly = MeetAnother();
    LookAwayFromABattle();
    Relay::LeaveRoom();
    ASSERT_TRUE(Until(&Relay::IsInLobby));
    // The focus comes back in the lobby, when there is no room to leave. A countdown begun in the
    // shed must not live on into the next room, where the three seconds would let it run out.
    App::Focus(true);
    Relay::CreateRoom({.name = "next"});
    ASSERT_TRUE(Until([] { return Relay::Room() != nullptr; }));
    std::this_thread::sleep_for(std::chrono::seconds(3));
    RunFrames(2);
    EXPECT_TRUE(Relay::Room());
}

TEST_F(RoomsProgram, TheHostNeedsNoNetworkToMeetHisGuests) {
    rooms.Kill();
    rooms.address = "127.0.0.2";
    rooms.Start();
    Connect([&] { return Admit(7, true); });
    ASSERT_TRUE(Until(&Relay::IsInLobby));
    Relay::CreateRoom({.name = "square"});
    ASSERT_TRUE(Until([] { return Relay::Room() != nullptr; }));
    Other guest(rooms.Port(), Admit(8), "1", rooms.address);
    ASSERT_TRUE(Until([&] { return guest.Has(ToGame::Rooms); }));
    guest.line.Send(Packed(ToRooms::JoinRoom, "square", std::vector<std::string>(), ""), Way::Sure);
    EXPECT_TRUE(Until([] { return Relay::OtherPlayers().size() == 1; }));
}

TEST_F(RoomsProgram, NobodyComesInWithoutATicketOfHisOwn) {
    const RelaySettings::Admission good = Admit(7);
    RelaySettings::Admission forged = Admit(8);
    forged.ticket.back() ^= 1;
    Other first(rooms.Port(), good);
    ASSERT_TRUE(Until([&] { return first.Has(ToGame::Rooms); }));
    // The second shows the very ticket with which the first is already in. He must be turned away
    // without a single packet, and the first must keep his place.
    Other second(rooms.Port(), good), third(rooms.Port(), forged);
    EXPECT_TRUE(Until([&] { return !second.heard->end.empty() && !third.heard->end.empty(); }));
    EXPECT_TRUE(second.heard->packets.empty() && third.heard->packets.empty());
    EXPECT_TRUE(first.heard->end.empty());
}

// As a host of another version may send them.
TEST_F(RoomsProgram, FourWrongBytesEndNoGame) {
    // Here the test plays the service. The system picks a free port, which is read back from the
    // socket before the game is told where to call.
    ENetAddress address{ENET_HOST_ANY, ENET_PORT_ANY};
    enet_address_set_host_ip(&address, "127.0.0.1");
    const BareHost host = MakeHost(&address, 1, 2);
    enet_socket_get_address(host->socket, &address);
    const RelaySettings::Admission admission = Admit(7);
    const Other game(address.port, admission);
    // Closes packets as the rooms do, with the game's own key. So the wrong bytes carry a good
    // seal, and the game has to cope with their content.
    Seal seal(admission.key, Seal::Side::Rooms);
    EXPECT_TRUE(Until([&] {
        for (ENetEvent event; enet_host_service(host.get(), &event, 0) > 0;) {
            if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
            enet_packet_destroy(event.packet);
            for (const std::string& packet : {std::string("\xff\xff\xff\xff"), Packed(Packed(ToGame::Time, 1., 2.))}) {
                const std::string closed = seal.Close(packet, Way::Loose);
                enet_peer_send(event.peer, 1, enet_packet_create(closed.data(), closed.size(), 0));
            }
        }
        return game.Has(ToGame::Time);
    }));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RoomsProgram, WhoMisbehavesDisturbsNobody) {
    Connect([&] { return Admit(7, true); });
    ASSERT_TRUE(Until(&Relay::IsInLobby));
    Relay::CreateRoom({.name = "square"});
    ASSERT_TRUE(Until([] { return Relay::Room() != nullptr; }));

    const std::string large(60'000, 'x');
    const std::vector<std::string> nobody;
    const auto join = [&](Other& one) { one.line.Send(Packed(ToRooms::JoinRoom, "square", nobody, ""), Way::Sure); };
    // Each of them does one thing, again and again.
    const std::vector<std::vector<std::string>> deeds{
        {"\xff"},
        {Packed(ToRooms::JoinRoom, large + large + large + large)},
        {Packed(ToRooms::Call, CallFor::OthersAndLater, 0, 1, std::string_view())},
        {Packed(ToRooms::ChangeMe, RelayProperties{{"a", large}}),
            Packed(ToRooms::ChangeMe, RelayProperties{{"b", large}}),
            Packed(ToRooms::ChangeMe, RelayProperties{{"c", large}}),
            Packed(ToRooms::ChangeMe, RelayProperties{{"d", large}})},
        {Packed(ToRooms::LeaveRoom),
            Packed(ToRooms::CreateRoom, RoomOptions{.name = "wide", .listedKeys = {"a", "b", "c", "d", "e"}}, nobody),
            Packed(ToRooms::ChangeRoom, RelayProperties{{"a", large}, {"b", large}, {"c", large}}),
            Packed(ToRooms::ChangeRoom, RelayProperties{{"d", large}, {"e", large}})},
    };
    std::vector<std::unique_ptr<Other>> evil;
    for (const std::vector<std::string>& deed : deeds) {
        Other& one = *evil.emplace_back(std::make_unique<Other>(rooms.Port(), Admit(int64_t(100 + evil.size()))));
        ASSERT_TRUE(Until([&] { return one.Has(ToGame::Rooms); }));
        join(one);
        // A deed of several packets, or of one above 100 bytes, is done once, as its size is what
        // matters; a lone short packet goes out 30'000 times.
        const size_t times = deed.size() > 1 || deed[0].size() > 100 ? 1 : 30'000;
        for (size_t i = 0; i < times; i++)
            for (const std::string& packet : deed) one.line.Send(packet, Way::Sure);
    }
    Until([&] { return !evil[0]->heard->end.empty(); });

    Other newcomer(rooms.Port(), Admit(8, true));
    ASSERT_TRUE(Until([&] { return newcomer.Has(ToGame::Rooms); }));
    join(newcomer);
    EXPECT_TRUE(Until([&] { return newcomer.Has(ToGame::Entered); }));
    EXPECT_TRUE(Until([] {
        return std::ranges::any_of(Relay::OtherPlayers(), [](const auto& one) { return one->UserId() == "8"; });
    }));
    EXPECT_TRUE(newcomer.heard->end.empty());
    TakeErrors();
}

TEST_F(RoomsProgram, AnotherAccountMaySayNoMore) {
    std::vector<std::unique_ptr<Other>> neighbors;
    for (int i = 0; i < 6; i++) {
        Other& one = *neighbors.emplace_back(std::make_unique<Other>(rooms.Port(), Admit(100 + i)));
        ASSERT_TRUE(Until([&] { return one.Has(ToGame::Rooms); }));
    }
    // Fifteen packets of 200'000 bytes are 3'000'000 for each neighbor and 18'000'000 for the six.
    // As one alone may say more than his part, a line that ends shows that they are counted
    // together.
    for (const auto& one : neighbors)
        // Less than one may say alone
        for (int i = 0; i < 15; i++) one->line.Send(Packed(ToRooms::Call, std::string(200'000, 'x')), Way::Sure);
    EXPECT_TRUE(Until(
        [&] { return std::ranges::any_of(neighbors, [](const auto& one) { return !one->heard->end.empty(); }); }));
    const Other hosts(rooms.Port(), Admit(7, true));
    EXPECT_TRUE(Until([&] { return hosts.Has(ToGame::Rooms); }));
    TakeErrors();
}

TEST_F(RoomsProgram, WhoOnlyKnocksTakesNobodysPlace) {
    ENetAddress from{ENET_HOST_ANY, ENET_PORT_ANY}, to{ENET_HOST_ANY, uint16_t(rooms.Port())};
    enet_address_set_host_ip(&to, "127.0.0.1");
    // Fifteen addresses with 300 calls each are 4500, more than the 4095 peers that one ENet host
    // can have.
    constexpr size_t times = 300;
    std::vector<BareHost> hosts;
    for (int i = 1; i <= 15; i++) {
        enet_address_set_host_ip(&from, ("127.0.1." + std::to_string(i)).c_str());
        ENetHost* const host = hosts.emplace_back(MakeHost(&from, times, 2)).get();
        for (size_t j = 0; j < times; j++) enet_host_connect(host, &to, 2, 0);
        // Sends the first packet of each call. The answers are never read, so no connection is
        // completed.
        enet_host_flush(host);
    }
    const Other newcomer(rooms.Port(), Admit(7));
    EXPECT_TRUE(Until([&] { return newcomer.Has(ToGame::Rooms); }));
}

// What follows a packet that never comes waits for it.
TEST_F(RoomsProgram, WhoHoldsBackAPacketFillsNoMemory) {
#if defined(__SANITIZE_ADDRESS__) || __has_feature(address_sanitizer)
    GTEST_SKIP() << "the sanitizer keeps what has been given back";
#endif
    // Twenty games with 4 megabytes each send 80, twice what the service may grow by.
    constexpr int megabyte = 1 << 20, most = 40;
    constexpr size_t games = 20, each = 4;  // megabytes
    ENetAddress to{ENET_HOST_ANY, uint16_t(rooms.Port())};
    enet_address_set_host_ip(&to, "127.0.0.1");
    const BareHost host = MakeHost(nullptr, games, 2);
    for (size_t i = 0; i < games; i++) enet_host_connect(host.get(), &to, 2, 0);
    const int64_t before = rooms.Memory();
    int64_t largest = 0;
    const std::string part(megabyte / 8, 'x');
    const auto begun = std::chrono::steady_clock::now();
    while (std::chrono::steady_clock::now() < begun + std::chrono::seconds(4)) {
        for (ENetEvent event; enet_host_service(host.get(), &event, 1) > 0;) {
            if (event.type != ENET_EVENT_TYPE_CONNECT) continue;
            // Skips a number in the order of channel 0, as if a packet had been sent. The first
            // real one gets 2, and ENet hands out nothing reliable on that channel until 1 has
            // come, which it never does.
            event.peer->channels[0].outgoingReliableSequenceNumber++;
            for (size_t i = 0; i < each * 8; i++)
                enet_peer_send(event.peer, 0, enet_packet_create(part.data(), part.size(), ENET_PACKET_FLAG_RELIABLE));
        }
        largest = std::max(largest, rooms.Memory() - before);
    }
    EXPECT_LT(largest, most * megabyte);
}

TEST_F(RoomsProgram, WhoSaysNothingManyTimesHoldsUpNobody) {
    ENetAddress to{ENET_HOST_ANY, uint16_t(rooms.Port())};
    enet_address_set_host_ip(&to, "127.0.0.1");
    const ENetSocket socket = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
    char nothing[20] = "";
    const ENetBuffer datagram{nothing, sizeof nothing};
    const auto flood = [&] {
        for (int i = 0; i < 1000; i++) enet_socket_send(socket, &to, &datagram, 1);
    };
    for (int i = 0; i < 100; i++) flood();
    const Other newcomer(rooms.Port(), Admit(7));
    int steps = 0;
    // Each step sends another thousand, so the newcomer has to get through while the flood goes
    // on.
    EXPECT_TRUE(Until([&] {
        flood();
        steps++;
        return newcomer.Has(ToGame::Rooms);
    }));
    EXPECT_LT(steps, 100) << "about a second";
    enet_socket_destroy(socket);
}

// Who doesn't listen is as far away as one without a network.
TEST_F(RoomsProgram, ALineOutlastsAGapAndGoesOnCalling) {
    enet_initialize();
    ENetAddress address{ENET_HOST_ANY, ENET_PORT_ANY};
    enet_address_set_host_ip(&address, "127.0.0.1");
    const BareHost host = MakeHost(&address, 1, 2);
    enet_socket_get_address(host->socket, &address);
    const Other game(address.port, {"", std::string(Seal::KeySize, 'k'), ""});
    ENetEvent event;
    bool isThere = false;
    // The event comes once, but Until asks again after it; isThere keeps the answer.
    ASSERT_TRUE(Until([&] { return isThere = isThere || enet_host_service(host.get(), &event, 0) > 0; }));

    // The host isn't served for eleven seconds, so it answers nothing. The game's datagrams wait
    // in its socket and are counted when the loop below reads them. Nine of about eleven leave
    // room for two that are late.
    std::this_thread::sleep_for(std::chrono::seconds(11));
    host->totalReceivedPackets = 0;
    while (enet_host_service(host.get(), &event, 0) > 0)
        if (event.type == ENET_EVENT_TYPE_RECEIVE) enet_packet_destroy(event.packet);
    // An end would be told with Frame::Later, so a frame must run before it can be read.
    RunFrames(1);
    EXPECT_GE(host->totalReceivedPackets, 9u) << "once a second";
    EXPECT_EQ(game.heard->end, "");
}

TEST_F(RoomsProgram, ACrashLeavesItsVersionAndItsPlace) {
    rooms.End(SIGSEGV);
    const std::string log = Files::Read("errors.log").value_or("");
    EXPECT_THAT(log, testing::ContainsRegex("--- The room service [0-9A-F]{6}"));
    EXPECT_THAT(log,
        testing::ContainsRegex("error: The room service [0-9A-F]{6}.* has crashed .signal 11. at\n    .*rooms.*0x"));
}

TEST_F(RoomsProgram, WhoeverIsThereHearsThatTheyEnd) {
    // Both rounds lose the connection, but only a service that ends in order can say so.
    // HasHostEnded tells that from mere silence.
    for (const bool isKilled : {true, false}) {
        Connect([&] { return Admit(7); });
        ASSERT_TRUE(Until(&Relay::IsInLobby));
        isKilled ? rooms.Kill() : rooms.End();
        EXPECT_TRUE(Until([] { return !Relay::IsConnected(); }));
        EXPECT_EQ(RoomLine::HasHostEnded(), !isKilled) << "else nobody knows why it is silent";
        Relay::Disconnect();
        rooms.Start();
    }
}

TEST_F(RoomsProgram, TheHostReadsThatTheyHaveStoppedOnlyWhenTheyHave) {
    ServicesProgram services{"services", {}, "-at-home"};
    Http::TrustCertificates(services.Certificate());
    Options::Read({"--set", "ConfigurationRoot=" + services.root});
    ConfigLoader::ConfigData["RelaySelfHostPortAndroid"] = std::to_string(rooms.Port());
    const auto reads = [](const char* text) {
        return Until([&] { return LostWay::Why("rooms.unreachable") == Localization::Text(text); });
    };
    EXPECT_TRUE(reads("rooms.busy"));
    rooms.Kill();
    EXPECT_TRUE(reads("rooms.stopped"));
    rooms.Start();
    EXPECT_TRUE(reads("rooms.busy"));
    // The rooms still run here. Stopped is read when either program is down, busy only while both
    // are up.
    services.Kill();
    EXPECT_TRUE(reads("rooms.stopped"));
}
