#include <thread>

#include "Engine/Data/Files.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Rooms/RoomLine.h"
#include "GameWorld.h"
#include "Services/Rooms/Tickets.h"
#include "ServicesProgram.h"

// Over the real network, with the real program.
struct RoomsProgram : GameWorld {
    ServicesProgram rooms{"rooms"};
    RoomsProgram() { Files::SetFolder(rooms.folder); }
    ~RoomsProgram() override { Relay::SetOffline(true); }

    RelaySettings::Admission Admit(int64_t user) {
        const Tickets::Ticket ticket = Tickets().Write(user);
        return {ticket.text, ticket.key, ""};
    }
    void Connect(const std::function<RelaySettings::Admission()>& admission) {
        RelaySettings settings;
        settings.address = "127.0.0.1";
        settings.port = rooms.Port();
        settings.version = "1";
        settings.askForAdmission = [admission](const auto& answer) { answer(admission()); };
        Relay::SetSettings(settings);
        Relay::Connect();
    }
    static bool Until(const std::function<bool()>& isSo) {
        for (int i = 0; i < 500 && !isSo(); i++) {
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
        const std::shared_ptr<Heard> heard = std::make_shared<Heard>();
        RoomLine line;

        Other(int port, const RelaySettings::Admission& admission, const std::string& version = "1")
            : line(
                  {"127.0.0.1", port, admission.ticket, admission.key, version},
                  [heard = heard](const std::string& packet) { Frame::Later([=] { heard->packets.push_back(packet); }); },
                  [heard = heard](const std::string& why) { Frame::Later([=] { heard->end = why; }); }) {}
        bool Has(ToGame message) const {
            return std::ranges::any_of(heard->packets, [&](const std::string& packet) { return ToGame(packet[0]) == message; });
        }
    };
};

TEST_F(RoomsProgram, TwoGamesMeet) {
    Connect([&] { return Admit(7); });
    ASSERT_TRUE(Until(&Relay::IsInLobby));
    EXPECT_TRUE(Until([] { return Relay::Clock() > 0; }));
    Relay::CreateRoom({.name = "square"});
    ASSERT_TRUE(Until([] { return Relay::Room() != nullptr; }));

    Other friendly(rooms.Port(), Admit(8)), stranger(rooms.Port(), Admit(9), "another version");
    ASSERT_TRUE(Until([&] { return friendly.Has(ToGame::Rooms) && stranger.Has(ToGame::Rooms); }));
    for (Other* const one : {&friendly, &stranger}) one->line.Send(Packed(ToRooms::JoinRoom, "square", "Ben", std::vector<std::string>()), Way::Sure);
    EXPECT_TRUE(Until([&] { return friendly.Has(ToGame::Entered) && stranger.Has(ToGame::NotEntered); }));
    EXPECT_TRUE(Until([] { return Relay::OtherPlayers().size() == 1; }));
    EXPECT_EQ(Relay::OtherPlayers().at(0)->UserId(), "8");

    friendly.line.Close();
    EXPECT_TRUE(Until([] { return Relay::OtherPlayers().empty(); }));
    Relay::Disconnect();
    EXPECT_TRUE(Until([] { return !Relay::IsConnected(); }));
}

TEST_F(RoomsProgram, NobodyComesInWithoutATicketOfHisOwn) {
    const RelaySettings::Admission good = Admit(7);
    RelaySettings::Admission forged = Admit(8);
    forged.ticket.back() ^= 1;
    Other first(rooms.Port(), good);
    ASSERT_TRUE(Until([&] { return first.Has(ToGame::Rooms); }));
    Other second(rooms.Port(), good), third(rooms.Port(), forged);
    EXPECT_TRUE(Until([&] { return !second.heard->end.empty() && !third.heard->end.empty(); }));
    EXPECT_TRUE(second.heard->packets.empty() && third.heard->packets.empty());
    EXPECT_TRUE(first.heard->end.empty());
}
