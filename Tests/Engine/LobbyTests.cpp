/*
 * Checks the lobby that seats players in rooms, keeps what they write there and passes their
 * messages on, and then how the objects of a game follow such messages. Several games share one
 * lobby; each notes what its client is told, and taking the notes empties them. The lobby's time
 * is a number that tests move by hand, so waiting costs nothing. Packets said directly go past the
 * client's own operations and show what the lobby itself refuses. The later tests add a game of
 * this machine, with scenes and objects.
 */
#include <gmock/gmock.h>

#include "Engine/Rooms/Arguments.h"
#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Rooms/Streamed.h"
#include "Services/Rooms/LookAlikes.h"
#include "Tests/RoomGame.h"
#include "Tests/World.h"

using testing::ElementsAre;
using testing::IsEmpty;

// Of no game: everybody writes what he likes, but for what is the master's.
static const RoomRules& Rules() {
    using enum RoomRules::Who;
    const auto any = [](const RelayProperties::Content&) { return true; };
    // Static, as the function returns a reference to it. Squad names the property of a player in
    // which a leader lists the accounts he leads.
    static const RoomRules rules{
        .ofRoom{
            {"Map", Everybody, any},
            {"Secret", Everybody, any},
            {"Points", Everybody, any},
            {"Time", Everybody, any},
            {"Wave", Master, any},
        },
        .squad = "Squad",
        .hasBegun = [](const RelayProperties&, double) { return false; },
    };
    return rules;
}

struct LobbyTests : World {
    // The order of these members matters: the lobby reads time through this, and the games take
    // the lobby, so they are built after it and gone before it.
    double time = 100;
    Lobby lobby{[this] { return time; }, Rules()};
    RoomGame anna{lobby, "1"}, ben{lobby, "2"}, cleo{lobby, "3"};
    const RoomOptions harbor{
        .name = "harbor",
        .maxPlayers = 2,
        .properties = {{"Map", std::string("Harbor")}, {"Secret", 1}},
        .listedKeys = {"Map"},
    };

    LobbyTests() {
        anna.name = "Anna";
        ben.name = "Ben";
        cleo.name = "Cleo";
    }
    void Meet(RoomOptions options) {
        // The order gives the numbers: Anna is 1 and master, Ben 2, Cleo 3. What they were told on
        // the way is thrown away.
        anna.client->CreateRoom(options);
        ben.client->JoinRoom(options.name);
        cleo.client->JoinRoom(options.name);
        anna.TakeTold();
        ben.TakeTold();
        cleo.TakeTold();
    }
};

TEST_F(LobbyTests, RoomsAreListedWithWhatTheyShowAndTakeAsManyAsFit) {
    anna.client->CreateRoom(harbor);
    lobby.TellOfRooms();
    ASSERT_EQ(ben.client->Rooms().size(), 1u);
    EXPECT_EQ(ben.client->Rooms()[0].playerCount, 1);
    EXPECT_EQ(ben.client->Rooms()[0].properties.Get<std::string>("Map"), "Harbor");
    EXPECT_FALSE(ben.client->Rooms()[0].properties.Get<int>("Secret"));

    // Ben's three tries: the name is taken, there is no such room, and harbor has one place left.
    // Then both places are taken, and Cleo is refused with another number.
    ben.client->CreateRoom(harbor);
    ben.client->JoinRoom("nowhere");
    ben.client->JoinRoom("harbor");
    cleo.client->JoinRoom("harbor");
    EXPECT_THAT(ben.TakeTold(), ElementsAre("not created", "refused 1", "in"));
    EXPECT_THAT(cleo.TakeTold(), ElementsAre("refused 32765"));
    EXPECT_EQ(ben.client->Room()->properties.Get<int>("Secret"), 1);

    anna.client->LeaveRoom();
    ben.client->LeaveRoom();
    lobby.TellOfRooms();
    EXPECT_THAT(cleo.client->Rooms(), IsEmpty()) << "nobody is in it";
}

TEST_F(LobbyTests, TwoWhoOpenARoomInTheSameMomentMeetWhenTheyWantTheSame) {
    RoomOptions wanted = harbor;
    // With this, creating first looks for a room whose Map is the same and opens a new one only
    // when none fits.
    wanted.orOneWithSame = {"Map"};
    anna.client->CreateRoom(wanted);
    wanted.name = "another name";
    ben.client->CreateRoom(wanted);
    EXPECT_EQ(ben.client->Room()->name, "harbor");
    cleo.client->CreateRoom(wanted);
    EXPECT_EQ(cleo.client->Room()->name, "another name") << "the other one is full";
    cleo.client->LeaveRoom();
    ben.client->LeaveRoom();

    wanted.properties.Set("Map", std::string("Fort"));
    ben.client->CreateRoom(wanted);
    EXPECT_EQ(ben.client->Room()->name, "another name");
    // The Map now fits Ben's room and one place is free, but 2 and 16 players are not the same
    // wish.
    wanted.name = "a large one";
    wanted.maxPlayers = 16;
    cleo.client->CreateRoom(wanted);
    EXPECT_EQ(cleo.client->Room()->name, "a large one") << "where only two can play nobody wants to wait for fifteen";
}

TEST_F(LobbyTests, ASquadThatOpensARoomIsLedIntoAnotherOnlyTogether) {
    RoomGame dora{lobby, "4"};
    RoomOptions wanted = harbor;
    wanted.maxPlayers = 3;
    wanted.orOneWithSame = {"Map"};
    anna.client->CreateRoom(wanted);
    ben.client->JoinRoom("harbor");
    wanted.name = "another name";
    // Cleo brings account 4, so she needs two places, and harbor has 3 - 2 = 1. Led there alone,
    // she would leave Dora before a full room.
    cleo.client->CreateRoom(wanted, {"4"});
    dora.client->JoinRoom(cleo.client->Room()->name);
    EXPECT_THAT(dora.TakeTold(), ElementsAre("in"));
}

TEST_F(LobbyTests, WhoeverSearchesByHimselfGetsThePlaceThatIsKeptForHim) {
    RoomOptions wanted = harbor;
    wanted.maxPlayers = 2;
    wanted.orOneWithSame = {"Map"};
    // One place is Anna's, the other is kept for account 3, which is Cleo. A room that is full for
    // others must still count as free for her.
    anna.client->CreateRoom(wanted, {"3"});
    wanted.name = "another name";
    cleo.client->CreateRoom(wanted);
    EXPECT_EQ(cleo.client->Room()->name, "harbor");
}

TEST_F(LobbyTests, EverybodyIsCalledAsHisAccountIs) {
    ben.name = "Anna";
    cleo.name = "";
    Meet({.name = "square"});
    EXPECT_EQ(cleo.client->Find(2)->nickname, "Anna[1]");
    anna.name = "Hazel";
    cleo.name = "Cleo";
    time += 2;
    ben.SayItIsThere();
    EXPECT_EQ(ben.client->Find(1)->nickname, "Hazel");
    EXPECT_EQ(ben.client->Find(2)->nickname, "Anna[1]") << "nobody changes without a reason";
    EXPECT_EQ(ben.client->Find(3)->nickname, "Cleo") << "the accounts have learned it a little later";
}

TEST_F(LobbyTests, NobodyLooksLikeSomebodyElse) {
    ben.name = "\u0410nna";
    cleo.name = "An\u200bna";
    Meet({.name = "square"});
    EXPECT_EQ(ben.client->Find(2)->nickname, ben.name + "[1]") << "it begins with a Russian letter";
    EXPECT_EQ(ben.client->Find(3)->nickname, cleo.name + "[2]") << "nobody sees what is in its middle";

    const std::string blanks(13, ' ');
    // Blanks in front, case, signs inside and look-alike letters don't count, nor does what stands
    // behind a long gap. One blank is no such gap: "Anna 2" is somebody else.
    const std::string alike[] = {" anna", "\u200b " + blanks + "Anna", "Anna" + blanks + "x", "ANN\u0410", "An.na"};
    for (const std::string& same : alike) EXPECT_EQ(AsSeen(same), AsSeen("Anna")) << same;
    for (const char* const other : {"Ann", "Anna 2", "***", ""}) EXPECT_NE(AsSeen(other), AsSeen("Anna")) << other;
    // The dot in "An.na" is passed over, but names made of nothing but signs must not come out the
    // same for that.
    EXPECT_NE(AsSeen("***"), AsSeen("+++"));
}

TEST_F(LobbyTests, NobodyFillsTheListWithRoomsFromOneAddress) {
    std::vector<std::unique_ptr<RoomGame>> games;
    for (int i = 0; i < 30; i++) {
        games.push_back(std::make_unique<RoomGame>(lobby, std::to_string(100 + i)));
        games.back()->client->CreateRoom({.name = "room " + std::to_string(i)});
    }
    lobby.TellOfRooms();
    EXPECT_EQ(anna.client->Rooms().size(), 20u);
}

TEST_F(LobbyTests, PlacesAreKeptForWhoIsExpectedUntilHeMustHaveCome) {
    anna.client->CreateRoom(harbor, {"3"});
    ben.client->JoinRoom("harbor");
    cleo.client->JoinRoom("harbor");
    EXPECT_THAT(ben.TakeTold(), ElementsAre("refused 32765"));
    EXPECT_THAT(cleo.TakeTold(), ElementsAre("in"));

    cleo.client->LeaveRoom();
    anna.client->LeaveRoom();
    // The name is free again because both have left. The list counts the kept place as a player, 1
    // + 1 = 2; after 31 seconds it is open to Ben.
    anna.client->CreateRoom(harbor, {"nobody"});
    lobby.TellOfRooms();
    EXPECT_EQ(ben.client->Rooms().at(0).playerCount, 2) << "nobody is led to a place that he can't have";
    time += 31;
    ben.client->JoinRoom("harbor");
    EXPECT_THAT(ben.TakeTold(), ElementsAre("in"));
}

TEST_F(LobbyTests, ThePasswordIsAskedAtTheDoorAndToldToNobody) {
    RoomOptions secret = harbor;
    secret.password = "Anchor";
    secret.maxPlayers = 4;
    anna.client->CreateRoom(secret);
    lobby.TellOfRooms();
    EXPECT_TRUE(ben.client->Rooms().at(0).hasPassword);
    for (const char* const password : {"", "anchor", "Anchor"}) ben.client->JoinRoom("harbor", {}, password);
    EXPECT_THAT(ben.TakeTold(), ElementsAre("refused 3", "refused 3", "in"));
    ben.client->LeaveRoom();
    ben.client->JoinRoom("harbor");
    EXPECT_TRUE(ben.client->Room()) << "who has lost the way comes back without asking";
}

TEST_F(LobbyTests, WhoeverBelongsToASquadThatIsThereNeedsNoPasswordAndNobodyElse) {
    RoomOptions secret = harbor;
    secret.password = "Anchor";
    secret.maxPlayers = 4;
    // Ben opens the room, so that it lasts while Anna goes and comes.
    ben.client->CreateRoom(secret);
    anna.client->JoinRoom("harbor", {"3"}, "Anchor");
    const auto refusesCleo = [&](const char* when) {
        cleo.client->JoinRoom("harbor");
        EXPECT_THAT(cleo.TakeTold(), ElementsAre("refused 3")) << when;
    };
    refusesCleo("she has left the squad on the way, though her place is still kept");
    // Joining with account 3 has kept a place but opens no door; being named in Squad would. The
    // second change takes 3 out of the list again.
    anna.client->SetMyProperties({{"Squad", "9,3"}});
    anna.client->SetMyProperties({{"Squad", "9"}});
    refusesCleo("she was sent away before she came");
    anna.client->SetMyProperties({{"Squad", "9,3"}});
    anna.client->LeaveRoom();
    refusesCleo("her leader has gone");
    anna.client->JoinRoom("harbor");
    refusesCleo("a leader who comes back says anew whom she leads");
    // By now no place is kept for Cleo any more, so it is Anna's naming her again that lets her
    // in.
    time += 100;
    anna.client->SetMyProperties({{"Squad", "9,3"}});
    cleo.client->JoinRoom("harbor");
    EXPECT_THAT(cleo.TakeTold(), ElementsAre("in")) << "however late";
}

TEST_F(LobbyTests, TheLowestNumberBecomesMasterWhenTheMasterLeaves) {
    Meet({.name = "square"});
    anna.client->MakeMaster(*anna.client->Find(3));
    EXPECT_TRUE(cleo.client->IsMaster());
    // Her leaving is told before the new master is. Of Anna, 1, and Ben, 2, the lower number gets
    // the role.
    cleo.Leave();
    EXPECT_TRUE(anna.client->IsMaster());
    EXPECT_THAT(ben.TakeTold(), ElementsAre("Cleo is master", "Cleo left", "Anna is master"));
    EXPECT_EQ(ben.client->Players().size(), 2u);
}

TEST_F(LobbyTests, ASilentMasterIsRelievedAndNobodyElseGivesTheRoleAway) {
    Meet({.name = "square"});
    ben.Say(Packed(ToRooms::MakeMaster, 2));
    // Only Ben speaks. After 15 seconds of silence Anna is still master, after 15 + 3 = 18 no
    // longer, and Cleo, who is as silent, isn't chosen.
    time += 15;
    ben.SayItIsThere();
    EXPECT_TRUE(anna.client->IsMaster()) << "her network may come back";
    time += 3;
    ben.SayItIsThere();
    EXPECT_TRUE(ben.client->IsMaster());
    time += 100;
    ben.SayItIsThere();
    EXPECT_TRUE(ben.client->IsMaster()) << "there is nobody else who speaks";
}

TEST_F(LobbyTests, WhatIsTheMastersGoesBackForOthers) {
    Meet({.name = "square"});
    anna.client->SetRoomProperties({{"Wave", 1}});
    // Ben may write Points but not Wave, so both are turned back. His client shows its own changes
    // at once and so has to return to the old values.
    ben.client->SetRoomProperties({{"Wave", 5}, {"Points", 9}});
    EXPECT_EQ(ben.client->Room()->properties.Get<int>("Wave"), 1);
    EXPECT_FALSE(ben.client->Room()->properties.Get<int>("Points"))
        << "what belongs together comes together, or not at all";
    anna.client->SetRoomProperties({{"Wave", 2}});
    EXPECT_EQ(ben.client->Room()->properties.Get<int>("Wave"), 2);
    EXPECT_EQ(cleo.client->Room()->properties.Get<int>("Wave"), 2);
}

TEST_F(LobbyTests, WhoeverChangesARoomReadsItAtOnceAndTheLastOneCounts) {
    Meet({.name = "square"});
    anna.client->SetRoomProperties({{"Points", 1}});
    ben.client->SetRoomProperties({{"Points", 2}, {"Time", 2.5}});
    for (const RoomGame* const game : {&anna, &ben, &cleo}) {
        EXPECT_EQ(game->client->Room()->properties.Get<int>("Points"), 2);
        EXPECT_THAT(game->told, ElementsAre("Points changed", "Points changed"));
    }
    // What is older than one's own change doesn't come back over it.
    RoomClient late(
        std::make_shared<RelayPlayer>(-1, true), [](const std::string&, Way) {}, [](const auto&) {});
    // This client has no lobby; its packets are handed over by hand in the order to be tested.
    late.Receive(Packed(ToGame::Rooms, std::vector<RelayRoom>()));
    late.Receive(Packed(ToGame::Entered, 1, 1, RelayRoom{}, std::vector<Person>{{1, "1", "Late", {}}}));
    late.SetRoomProperties({{"Points", 5}});
    // Player 2's value 4 comes before the client's own 5 has come back, so it is older and is
    // dropped. Once the 5 is back, the next value, 6, counts again.
    late.Receive(Packed(ToGame::RoomChanged, 2, RelayProperties{{"Points", 4}}));
    EXPECT_EQ(late.Room()->properties.Get<int>("Points"), 5);
    late.Receive(Packed(ToGame::RoomChanged, 1, RelayProperties{{"Points", 5}}));
    late.Receive(Packed(ToGame::RoomChanged, 2, RelayProperties{{"Points", 6}}));
    EXPECT_EQ(late.Room()->properties.Get<int>("Points"), 6);
}

TEST_F(LobbyTests, AnAccountIsThereOnce) {
    Meet({.name = "square"});
    // The newer game keeps the account. Anna's first one is put out of the room, and the role
    // passes on as if she had left.
    const RoomGame twin(lobby, "1");
    EXPECT_THAT(anna.TakeTold(), ElementsAre("out"));
    EXPECT_THAT(ben.TakeTold(), ElementsAre("Anna left", "Ben is master"));
}

TEST_F(LobbyTests, NobodyDoesWhatIsNotHisToDo) {
    Meet({.name = "square"});
    // A view's number has its owner's in the upper bits and a count below: 1 << 16 | 1 is 65537, 2
    // << 16 | 1 is 131073. So the lobby can tell in whose name a packet speaks.
    const int annas = 1 << 16 | 1, bens = 2 << 16 | 1;
    const std::string what = Packed("Boat");
    EXPECT_TRUE(anna.Say(Packed(ToRooms::Create, annas, false, what)));
    EXPECT_FALSE(ben.Say(Packed(ToRooms::Create, annas + 1, false, what))) << "in another's name";
    EXPECT_FALSE(ben.Say(Packed(ToRooms::Create, bens, true, what))) << "for the room, which only the master may";
    EXPECT_FALSE(ben.Say(Packed(ToRooms::Create, bens, false, Packed(std::string(RoomLimits::keptOfOne, 'x')))))
        << "more than can be kept";
    EXPECT_FALSE(ben.Say(Packed(ToRooms::CreateRoom, RoomOptions{.name = "second"}, std::vector<std::string>())))
        << "a room inside a room";
    EXPECT_FALSE(ben.Say(Packed(ToRooms::ChangeRoom, uint16_t(9)))) << "it ends too early";
    EXPECT_FALSE(ben.Say("\xff"));

    int heard = 0;
    cleo.client->Reaches([&](ToGame, PacketReader&) { heard++; });
    ben.Say(Packed(ToRooms::Destroy, annas));
    // The first view isn't Ben's, and the making of the second was refused above, so nothing of
    // this state reaches Cleo.
    ben.Say(Packed(ToRooms::State, 1., std::vector<StateOfView>{{annas, what}, {bens, what}}));
    EXPECT_EQ(heard, 0);
    anna.Say(Packed(ToRooms::State, 1., std::vector<StateOfView>{{annas, what}}));
    anna.Say(Packed(ToRooms::Destroy, annas));
    EXPECT_EQ(heard, 2);
}

TEST_F(LobbyTests, ManyWhoComeAndGoLeaveNoMoreThanANewcomerCanTake) {
    Meet({.name = "square"});
    const std::string what = Packed("Ring", std::string(RoomLimits::keptOfOne / 2, 'x'));
    int kept = 0;
    for (int user = 10; user < 20; user++) {
        // Lives for one turn of the loop and is gone with it; what it said for later stays and
        // counts for the room.
        RoomGame passerBy(lobby, std::to_string(user));
        passerBy.client->JoinRoom("square");
        // Half of what one may leave is not too much for a single visitor, so a refusal comes from
        // the sum: 3 of 10 are taken.
        kept += passerBy.Say(Packed(ToRooms::Call, CallFor::OthersAndLater, 0, 1, what));
    }
    EXPECT_EQ(kept, 3);
}

TEST_F(LobbyTests, TheClockIsTheSameForAll) {
    EXPECT_EQ(anna.client->Clock(), 100);
    // The clock starts again after 2^32 milliseconds, which are 4294967.296 seconds, so 7 are
    // left.
    time = 4294967.296 + 7;
    anna.client->AskTime();
    EXPECT_NEAR(anna.client->Clock(), 7, 1e-3);
    time = 50;
    anna.isLineBad = true;
    anna.client->AskTime();
    EXPECT_NEAR(anna.client->Clock(), 50, 1e-3) << "the line is bad";
}

TEST_F(LobbyTests, TheClockIsRightAfterALongLoad) {
    int asked = 0;
    RoomClient slow(
        std::make_shared<RelayPlayer>(-1, true), [&](const std::string&, Way) { asked++; },
        [](const RoomClient::Notice&) {});
    slow.AskTime();
    const double begun = Time::Real();
    // One frame of ten seconds, as a long load makes it. The answer to a question asked before it
    // may have lain there for any part of them.
    Frame::Run(10);
    asked = 0;
    slow.Receive(Packed(ToGame::Time, begun, 100.));
    EXPECT_EQ(asked, 1) << "that answer may be as old as the load";
    slow.Receive(Packed(ToGame::Time, Time::Real(), 110.));
    EXPECT_EQ(slow.Clock(), 110);
    slow.AskTime();
    const double again = Time::Real();
    Frame::Run(10);
    // This answer is ten seconds old as well, but now the clock is known and runs on by itself:
    // 110 + 10 = 120, not the 110 that comes late.
    slow.Receive(Packed(ToGame::Time, again, 110.));
    EXPECT_NEAR(slow.Clock(), 120, 1e-6) << "the next load changes nothing";
}

// --- Objects, as this machine's game sees them

namespace {
    class Boat : public Component, public Streamed {
    public:
        int oars = 0;
        float speed = 0;
        std::string captain;
        void Row(int count) { oars += count; }
        void Greet(const std::string& name) {
            captain = name + " " + (NetworkView::Sender() ? NetworkView::Sender()->nickname : "nobody");
        }
        void Sink() { oars = 0; }
        // Only speed travels as state; oars and captain change through calls. Reading must follow
        // the order and types of writing.
        void WriteState(PacketWriter& to) override { to << speed; }
        void ReadState(PacketReader& from, double) override { from >> speed; }

        DESCRIBE(Boat, (Component), (oars, Row, Greet, Sink))
    };
}

struct RoomObjectTests : LobbyTests {
    RoomGame mine{lobby, "4", RoomGame::OfThisMachine};

    RoomObjectTests() {
        // Anybody in the room may call Row and Greet, but only the owner Sink.
        Write("Test/Boat.xml", "<object><NetworkView calls=\"Row Greet\" ownersCalls=\"Sink\"/><Boat/></object>");
        Write("Scenes/Sea.xml", "<scene/>");
        // A view that belongs to the map has a fixed id, so a call can name it before the map is
        // loaded.
        Write("Scenes/Quay.xml",
            "<scene><object name=\"Bell\"><NetworkView id=\"998\" calls=\"Row\"/><Boat/></object></scene>");
        mine.name = "Me";
    }
    // Until then nothing is made or called by others.
    static void Reach(const std::string& map) {
        Scenes::Load(map);
        RunFrames(3);
    }
    static std::vector<Ref<Boat>> Boats() { return Scenes::FindAll<Boat>(); }

    // Holds where Anna opens the room and is number 1. Where this machine opens it she is 2, and
    // the tests write 2 << 16.
    static constexpr int annas = 1 << 16;
    static std::string Making(int view, const std::string& path = "Test/Boat") {
        return Packed(ToRooms::Create, view, false,
            std::string_view(Packed(path, Vector3(3, 0, 0), Quaternion(), std::vector<Value>{"red"})));
    }
    static std::string Calling(
        int view, const std::string& operation, const std::vector<Value>& arguments, CallFor target = CallFor::Others) {
        return Packed(ToRooms::Call, target, 0, view, std::string_view(Packed(operation, arguments)));
    }
};

TEST_F(RoomObjectTests, ANewcomerFindsWhatWasMadeAndSaidBefore) {
    anna.client->CreateRoom({.name = "square"});
    anna.Say(Making(annas));
    anna.Say(Calling(annas, "Row", {2}, CallFor::OthersAndLater));
    // Said only to those who are there, before this machine is, so the boat has 2 oars and not
    // 102.
    anna.Say(Calling(annas, "Row", {100}));
    Relay::JoinRoom("square");
    Reach("Sea");
    ASSERT_EQ(Boats().size(), 1u);
    const Ref<SceneObject> boat = Boats()[0]->Object();
    EXPECT_EQ(Boats()[0]->oars, 2);
    EXPECT_EQ(boat->Position(), Vector3(3, 0, 0));
    EXPECT_EQ(boat->Get<NetworkView>()->data[0].Text(), "red");
    EXPECT_EQ(boat->Get<NetworkView>()->Owner()->nickname, "Anna");
    anna.Say(Calling(annas, "Sink", {}));
    EXPECT_EQ(Boats()[0]->oars, 0) << "an owner may do more";

    anna.client->LeaveRoom();
    RunFrames(1);
    EXPECT_THAT(Boats(), IsEmpty()) << "it goes with its owner";
}

TEST_F(RoomObjectTests, CallsReachWhoIsMeantWithTheirTrueSender) {
    Relay::CreateRoom({.name = "square"});
    anna.client->JoinRoom("square");
    std::vector<std::string> heard;
    anna.client->Reaches([&](ToGame message, PacketReader& content) {
        if (message == ToGame::Created) return heard.push_back("made");
        content.Take<int32_t>();
        content.Take<int32_t>();
        heard.push_back(PacketReader(content.Take<std::string_view>()).Take<std::string>());
    });
    Reach("Sea");
    const Ref<SceneObject> boat = Relay::Create("Test/Boat", {});
    const Ref<NetworkView> view = boat->Get<NetworkView>();
    view->Call("Row", NetworkView::Target::All, {2});
    // This machine is the master, so the call stays here: 2 + 3 = 5 oars, and Anna hears only the
    // first Row.
    view->Call("Row", NetworkView::Target::Master, {3});
    view->CallOne(Relay::FindPlayer(2), "Greet", {"Hello"});
    EXPECT_THAT(heard, ElementsAre("made", "Row", "Greet"));
    EXPECT_EQ(boat->Get<Boat>()->oars, 5);

    anna.Say(Calling(view->id, "Greet", {"Ahoy"}));
    EXPECT_EQ(boat->Get<Boat>()->captain, "Ahoy Anna");
    // Not listed for calls, for the owner only, without its argument, and with text for a number.
    // The errors are taken after each call, so each must leave exactly one.
    const std::pair<std::string, std::vector<Value>> refused[] = {
        {"Destroy", {}}, {"Sink", {}}, {"Row", {}}, {"Row", {"many"}}};
    for (const auto& [operation, arguments] : refused) {
        anna.Say(Calling(view->id, operation, arguments));
        EXPECT_EQ(TakeErrors().size(), 1u) << operation;
    }
    anna.Say(Making(2 << 16, "Test/Nothing"));
    EXPECT_FALSE(TakeErrors().empty());
    EXPECT_EQ(Boats().size(), 1u);
}

TEST_F(RoomObjectTests, CallsToTheMapWaitUntilItIsThere) {
    anna.client->CreateRoom({.name = "square"});
    Relay::JoinRoom("square");
    anna.Say(Calling(998, "Row", {4}));
    Reach("Quay");
    ASSERT_EQ(Boats().size(), 1u);
    EXPECT_EQ(Boats()[0]->oars, 4);
    EXPECT_FALSE(Boats()[0]->Object()->Get<NetworkView>()->IsMine()) << "it is the master's";
    // The map is there now, so a view it doesn't have is an error and nothing to wait for.
    anna.Say(Calling(997, "Row", {4}));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RoomObjectTests, OthersSeeHowItIs) {
    Relay::CreateRoom({.name = "square"});
    anna.client->JoinRoom("square");
    std::vector<StateOfView> seen;
    anna.client->Reaches([&](ToGame message, PacketReader& content) {
        if (message != ToGame::States) return;
        content.Take<int32_t>();
        content.Take<double>();
        seen.push_back(content.Take<std::vector<StateOfView>>().at(0));
    });
    Reach("Sea");
    const Ref<Boat> boat = Relay::Create("Test/Boat", {})->Get<Boat>();
    boat->speed = 2.5f;
    // One second gives about 15 states, give or take one for where the frames fall.
    Run(1);
    EXPECT_NEAR(double(seen.size()), 15, 1);

    anna.Say(Making(2 << 16));
    // The bytes that this machine's boat wrote serve as the state of Anna's, so writing and
    // reading are checked against each other.
    const std::string state = seen.at(0).bytes;
    anna.Say(Packed(ToRooms::State, 1., std::vector<StateOfView>{{2 << 16, state}}));
    ASSERT_EQ(Boats().size(), 2u);
    EXPECT_EQ(Boats()[1]->speed, 2.5f);
}
