/*
 * Follows the player into rooms, out of them and back, in a lobby that runs inside the test. Anna,
 * a second game, opens the rooms; the player's own connection, me, is the one that Relay and
 * RelayController work with. Tests then join, cut the connection, let time pass or click through
 * the menus, and judge by the active scene, by Relay::Room and by the message on the screen.
 * Connect has to be called again after each loss, as nothing else brings a new connection.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Program/MachineSleep.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "KeyInputKeeper.h"
#include "LoadingMenuController.h"
#include "Maps.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "ModeController.h"
#include "ObjectTrees.h"
#include "OwnRoom.h"
#include "RelayController.h"
#include "RoomSlot.h"
#include "SelectRoomPanel.h"
#include "TestParams.h"
#include "Tests/RoomGame.h"
#include "UserData.h"

// The player on his way into rooms that others have opened, and out of them.
struct RoomWays : LoggedInWorld {
    // The lobby's clock is this far ahead of the real one. A test can raise it to let time pass
    // for the others alone.
    double ahead = 1000;  // of this game's clock
    // Declared after the number that its clock reads and before the games that use it, since
    // members are built in this order and destroyed in the reverse one.
    Lobby lobby{[this] { return Time::Real() + ahead; }};
    RoomGame anna{lobby, "1"};
    std::unique_ptr<RoomGame> me;

    RoomWays() {
        GameData::Load(R"({"Maps":{"Shore":{"Modes":"4,7","MaxPlayers":"4"},"Builder":{"Modes":"4"}}})");
        // The data and settings are in place before Maps::GetMaps is called, with Shore open to
        // modes 4 and 7 and to 4 players at most.
        ConfigLoader::ConfigData = {{"RoomLevelSpreadRange_", "3"}, {"TimeWaitPlayersAndroid", "170"}};
        Maps::GetMaps();
        // The same level and rate that Open writes into its rooms, so they suit him.
        UserData::Level = 6;
        UserData::Rate = 1000;
        // Both this world and the garage scene contain it, so a message can be read before a match
        // as well as after coming home.
        Write("Tests/messages.xml", "<panel><Messages/></panel>");
        Write("Tests/statue.xml", "<object name=\"Statue\"><NetworkView/><KickDisactive timeToKick=\"5\"/></object>");
        Write("Scenes/GaragePlayer.xml", "<scene><object template=\"Tests/messages\"/></scene>");
        Write("Scenes/Shore.xml",
            "<scene><object name=\"Network\"><BattleController/><DisconnectAFKController/></object></scene>");
        Copy("Tests/messages");
        Connect();
    }
    // Relay is shared by all tests, so it goes offline here, while me and the lobby still exist.
    ~RoomWays() override { Relay::SetOffline(true); }
    void Connect() {
        // Ends the old connection before the new one is made. Assigning alone would build the
        // second game, with the same id 2, while the first was still there.
        me.reset();
        me = std::make_unique<RoomGame>(lobby, "2", RoomGame::OfThisMachine);
    }
    void Open(const std::string& name, int mode, const std::string& password, int maxPlayers,
        bool isOnPlayersMap = false) const {
        const std::string map = "Shore";
        anna.client->CreateRoom({
            .name = name,
            .maxPlayers = maxPlayers,
            .password = password,
            .properties = {{"Invis", false}, {"Mode", mode}, {"Level", 6}, {"Map", map}, {"RoomRate", 1000},
                {"IsCustomMap", isOnPlayersMap}},
            .listedKeys = {"Invis", "Mode", "Level", "Map", "RoomRate", "IsCustomMap"},
        });
    }
    static bool Arrives(const std::string& scene) {
        return RunUntil([&] { return Scenes::Active().Name() == scene; });
    }
    // Leaves him without a match but on his way back: the connection breaks after a second in mode
    // 4, a new one is there, and half a second later the button for giving up is on the screen.
    void LoseTheWay() {  // to a match that goes on
        Open("shore", 4, "", 4);
        RelayController::JoinRoom("shore", 4, false);
        ASSERT_TRUE(Arrives("Shore"));
        Run(1);
        Relay::Disconnect();
        Connect();
        Run(0.5);
        ASSERT_TRUE(Scenes::Find("cancel reconnect"));
    }
    // Empties the label after reading it, so that a later check can't be satisfied by an old
    // message.
    static std::string TakeMessage() {
        const Ref<Label> message = ObjectTrees::FindTransform(Scenes::Find("toast box"), "toast text")->Get<Label>();
        const std::string text = message->Text();
        message->SetText("");
        return text;
    }
    // The two frames let the click take effect. Tests that want to see the state straight after a
    // click press the button themselves.
    static void Click(const std::string& name) {
        Scenes::Find(name)->Get<Button>()->Click();
        RunFrames(2);
    }
};

TEST_F(RoomWays, WhoIsOutOfTheMatchReadsWhyInTheGarage) {
    Open("shore", 7, "", 4);
    // Mode 7 has no way back into a match: each of these ends in the garage, where the text has to
    // fit what happened. Anna stays in her room, so the same one serves for all the cases.
    const std::vector<std::pair<std::function<void()>, std::string>> cases{
        {[] { Relay::Disconnect(); }, "0135"},
        {[] { Relay::Create("Tests/statue", {}); }, "rooms.idle"},
        {[] { Battle::Leave(Localization::Text("1082")); }, "1082"},
    };
    for (const auto& [happens, reason] : cases) {
        RelayController::JoinRoom("shore", 7, false);
        ASSERT_TRUE(Arrives("Shore")) << reason;
        Run(1);
        happens();
        ASSERT_TRUE(Arrives("GaragePlayer")) << reason;
        RunFrames(2);
        EXPECT_EQ(TakeMessage(), Localization::Text(reason));
        EXPECT_FALSE(Relay::IsConnected());
        EXPECT_FALSE(ModeController::IsInBattle);
        Connect();
    }

    RelayController::JoinRoom("shore", 7, false);
    RunFrames(3);
    Relay::Disconnect();
    // The map still comes up first, though the connection is already gone, and only then the
    // garage. && keeps the two waits in that order.
    ASSERT_TRUE(Arrives("Shore") && Arrives("GaragePlayer")) << "lost while the map was loading";
    RunFrames(2);
    EXPECT_EQ(TakeMessage(), Localization::Text("rooms.lost"));
}

TEST_F(RoomWays, WhoeverStandsStillReadsThatHeWillBeOutWhileHeCanStillMove) {
    Open("shore", 7, "", 4);
    RelayController::JoinRoom("shore", 7, false);
    ASSERT_TRUE(Arrives("Shore"));
    // Shared, because the handler stays in Messages::onShow and keeps its own hold on the list
    // after the test has returned.
    const auto read = std::make_shared<std::vector<std::string>>();
    Messages::onShow.Add([=](const std::string& text, float) { read->push_back(text); });
    const Ref<SceneObject> statue = Relay::Create("Tests/statue", {});
    Run(3);
    // The statue's limit is 5 s. After 3 s there has been exactly one warning, and it speaks of 4.
    ASSERT_THAT(*read, testing::ElementsAre(Localization::Text("rooms.idle.soon", 4)));
    // One step is enough to begin the count anew, and the warning is then replaced by an empty
    // text.
    statue->SetPosition(Vector3::Up);
    Run(1.5);
    EXPECT_EQ(read->back(), "") << "he is there";
    ASSERT_TRUE(Arrives("GaragePlayer"));
    // Once before the step and once again after it, when he stood still until he was out.
    EXPECT_THAT(*read, testing::Contains(Localization::Text("rooms.idle.soon", 4)).Times(2));
}

TEST_F(RoomWays, WhoeverStandsAndWritesIsThere) {
    Open("shore", 7, "", 4);
    RelayController::JoinRoom("shore", 7, false);
    ASSERT_TRUE(Arrives("Shore"));
    Relay::Create("Tests/statue", {});
    // Each round takes about 2 s, less than the limit of 5, while all four together last longer
    // than it. Only the keys can have kept him in.
    for (int i = 0; i < 4; i++) {
        InputFeed::Press(Key::H);
        RunFrames(1);
        InputFeed::Release(Key::H);
        Run(2);
    }
    EXPECT_EQ(Scenes::Active().Name(), "Shore");
    for (int i = 0; i < 4; i++) {
        InputFeed::Type("h");
        Run(2);
    }
    EXPECT_EQ(Scenes::Active().Name(), "Shore") << "keys on a screen say only what they write";
}

TEST_F(RoomWays, WhoComesBackToARoomThatIsGoneReadsSo) {
    Open("shore", 4, "", 4);
    RelayController::JoinRoom("shore", 4, false);
    ASSERT_TRUE(Arrives("Shore"));
    Run(1);
    // Everything happens while he looks elsewhere: the connection breaks, Anna leaves and the room
    // is gone before he comes back to the window.
    App::Focus(false);
    Relay::Disconnect();
    anna.client->LeaveRoom();
    Connect();
    Run(1);
    App::Focus(true);
    ASSERT_TRUE(Arrives("GaragePlayer"));
    RunFrames(2);
    EXPECT_EQ(TakeMessage(), Localization::Text("rooms.gone"));
}

TEST_F(RoomWays, WhoComesBackCantGiveUpWhileHisMapComesUpAgain) {
    bool isCovered = false, mayGiveUp = false;
    // Looks at the very moment the scene has come up; by the end of the test the cover may be gone
    // and the answer lost.
    Scenes::onLoaded.Add([&](const std::string&, Loading) {
        isCovered = LoadingMenuController::IsShown();
        mayGiveUp = bool(Scenes::Find("cancel reconnect"));
    });
    LoseTheWay();
    Run(2);
    ASSERT_TRUE(Relay::Room());
    EXPECT_TRUE(isCovered);
    EXPECT_FALSE(mayGiveUp) << "he is back already";
}

// Held, it shows the table of a match.
TEST_F(RoomWays, WhoWantsToSeeTheTableDoesntGiveUpTheWayBack) {
    LoseTheWay();
    // Pressed and released while he is still on his way back, when the same key could be taken for
    // giving up.
    InputFeed::Press(KeyInputKeeper::GetKeyCode("Menu"));
    Run(0.5);
    InputFeed::Release(KeyInputKeeper::GetKeyCode("Menu"));
    Run(2);
    EXPECT_TRUE(Relay::Room());
}

TEST_F(RoomWays, WhoseMachineSleepsForAMomentGoesOnAndForLongIsOutAndReadsWhy) {
    // Moves the lobby's clock on but not his own, as it is for a machine that stood still, and
    // then reports the same number of seconds as slept.
    const auto sleep = [&](double seconds) {
        ahead += seconds;
        MachineSleep::onWake(seconds);
    };
    Open("shore", 7, "", 4);
    RelayController::JoinRoom("shore", 7, false);
    ASSERT_TRUE(Arrives("Shore"));
    Run(1);
    // 8 s are forgiven: he keeps his room, and his relay clock has caught up with the lobby's.
    // After 60 s more he is out.
    sleep(8);
    RunFrames(3);
    ASSERT_TRUE(Relay::Room());
    EXPECT_NEAR(Relay::Clock(), Time::Real() + ahead, 0.1) << "his storm is that of the others";
    sleep(60);
    ASSERT_TRUE(Arrives("GaragePlayer"));
    RunFrames(2);
    EXPECT_EQ(TakeMessage(), Localization::Text("rooms.away"));
}

TEST_F(RoomWays, ARoomIsCalledAsOthersCanReadIt) {
    // A name is kept if something can be read besides its colour code. A bare code or mere blanks
    // are replaced by another name, so the comparison has to fail for them.
    for (const auto& [typed, isKept] : {std::pair{"[ff0000]Gulls", true}, {"[ff0000]", false}, {"  ", false}}) {
        RelayController::CreateRoom(7, "Shore", 4, typed, "");
        ASSERT_TRUE(RunUntil([] { return bool(Relay::Room()); }));
        EXPECT_EQ(Relay::Room()->name == typed, isKept) << Relay::Room()->name;
        RelayController::DisconnectFromRelay("he has seen enough");  // before he knows that he is there
        Run(1);
        Connect();
    }
}

TEST_F(RoomWays, WhoIsOnHisWayOntoAMapTakesNoOther) {
    Open("shore", 7, "", 4);
    Write("Scenes/Pit.xml", "<scene/>");
    const std::pair<const char*, std::function<void()>> others[] = {
        {"any room", [] { RelayController::JoinMap(7, false); }},
        {"that room", [] { RelayController::JoinRoom("shore", 7, false); }},
        {"a room of his own", [] { RelayController::CreateRoom(7, "Shore", 4, "mine", ""); }},
        {"alone", [] { RelayController::StartOfflineGameOn("Shore", int(GameMode::Tutorial)); }},
    };
    for (const auto& [way, go] : others) {
        SCOPED_TRACE(way);
        // Begins to load Pit; the other ways are tried before it has arrived.
        RelayController::StartOfflineGameOn("Pit", int(GameMode::Arena));
        // With a fresh connection there is nothing but the running start to keep him from joining.
        Connect();
        go();
        RunFrames(5);
        EXPECT_FALSE(Relay::Room());
        ASSERT_TRUE(Arrives("Pit"));
        // A refused way might still take effect later, so the scene and the mode are checked again
        // after 3 s.
        Run(3);
        EXPECT_EQ(Scenes::Active().Name(), "Pit");
        EXPECT_EQ(ModeController::Mode, GameMode::Arena);
        Battle::Leave();
        ASSERT_TRUE(Arrives("GaragePlayer"));
    }
}

TEST_F(RoomWays, WhoLeavesByChoiceIsToldNothing) {
    Open("shore", 7, "", 4);
    RelayController::JoinRoom("shore", 7, false);
    ASSERT_TRUE(Arrives("Shore"));
    Run(1);
    // Losing the connection in this mode would take him to the garage, as the first test shows.
    // Having left by choice he stays where he is, and no message comes.
    RelayController::DisconnectFromRelay("he has seen enough");
    Run(3);
    EXPECT_EQ(Scenes::Active().Name(), "Shore");
}

TEST_F(RoomWays, TheListLetsInWhereThereIsAPlaceAndThePasswordIsKnown) {
    // A room lasts as long as somebody is in it, so each further room gets a game of its own.
    RoomGame ben{lobby, "3"}, eve{lobby, "4"}, cleo{lobby, "5"};
    Open("secret", 4, "Anchor", 4);
    RoomOptions full{
        .name = "full",
        .maxPlayers = 1,
        .properties = anna.client->Room()->properties,
        .listedKeys = {"Invis", "Mode", "Level", "Map", "RoomRate"},
    };
    ben.client->CreateRoom(full);
    full.name = "full and secret";
    full.password = "Gull";
    cleo.client->CreateRoom(full);
    eve.client->CreateRoom({
        .name = "royale",
        .properties = {{"Invis", false}, {"Mode", 7}, {"Level", 6}, {"Map", std::string("Shore")}},
        .listedKeys = {"Invis", "Mode", "Level", "Map"},
    });
    // The menu is opened only after the lobby has told of all four rooms, so its first list is
    // complete.
    lobby.TellOfRooms();
    Make("Menus")->Add<MenuController>();
    MenuEvents::OpenMenuEvent(MenuType::SelectRoom);
    RunFrames(3);
    // Searches the rows again at each call, since the list may have been rebuilt in between, and
    // gives an empty reference if there is no such row.
    const auto room = [](const std::string& name) {
        for (const Ref<SceneObject>& row : Scenes::Find("rooms")->Children())
            if (ObjectTrees::FindTransform(row, "room name")->Get<Label>()->Text() == name) return row;
        return Ref<SceneObject>();
    };
    ASSERT_TRUE(room("secret") && room("full"));
    EXPECT_FALSE(room("royale"));
    TestParams::IsDevelopment = true;
    // The row was filled before the switch was set, so it has to be filled again to show the
    // numbers in brackets.
    room("full")->Get<RoomSlot>()->Init(*std::ranges::find(Relay::Rooms(), "full", &RelayRoom::name));
    EXPECT_EQ(ObjectTrees::FindTransform(room("full"), "players")->Get<Label>()->Text(), "1/1 (1000/1000)");

    // Being full comes before the password: the second room says the same as the first and doesn't
    // ask for one.
    for (const char* const name : {"full", "full and secret"}) {
        room(name)->Get<Button>()->Click();
        EXPECT_EQ(TakeMessage(), Localization::Text("0125")) << name;
    }
    // Of the rooms listed one wants a password and the others are full, so there is nothing left
    // to choose from.
    Click("any");
    EXPECT_EQ(TakeMessage(), Localization::Text("rooms.noneOpen", OwnRoom::HowToGet()))
        << "chance chooses none that he can't enter";
    room("secret")->Get<Button>()->Click();
    RunFrames(1);
    // Closes only the question for the password; the list beneath it must still be there for the
    // next click.
    Scenes::FindFirst<SelectRoomPanel>()->Back();
    RunFrames(1);
    EXPECT_FALSE(Scenes::Find("password window"));
    ASSERT_TRUE(room("secret")) << "the list stays";
    room("secret")->Get<Button>()->Click();
    RunFrames(1);
    const Ref<TextInput> field = Scenes::Find("password")->Get<TextInput>();
    const Ref<Label> question = Scenes::Find("password question")->Get<Label>();
    // Differs from the password in one capital letter, which is enough to be wrong. The field is
    // then emptied and keeps the focus, ready for another try.
    field->SetValue("anchor");
    Click("apply password");
    EXPECT_FALSE(Relay::Room());
    EXPECT_EQ(question->Text(), Localization::Text("rooms.password.wrong"));
    EXPECT_EQ(field->Value(), "");
    EXPECT_TRUE(field->HasFocus());
    field->SetValue("Anchor");
    // Submits from the field itself and not with the button. The question changes back at once,
    // before a frame has run, and the room follows two frames later.
    field->onSubmit();
    EXPECT_EQ(question->Text(), Localization::Text("rooms.password.text")) << "a new try";
    RunFrames(2);
    ASSERT_TRUE(Relay::Room());
    EXPECT_EQ(Relay::Room()->name, "secret");
    TakeErrors();  // this mode has no match yet
}

TEST_F(RoomWays, WhoHasGivenUpTheWayIntoARoomStillFindsTheOthers) {
    Open("shore", 4, "", 4);
    lobby.TellOfRooms();
    Make("Menus")->Add<MenuController>();
    MenuEvents::OpenMenuEvent(MenuType::SelectRoom);
    RunFrames(3);
    const auto count = [] { return Scenes::Find("rooms")->ChildCount(); };
    const int shown = count();
    // Begins a wait for a connection, which covers the screen; the click on its button gives that
    // wait up and leaves him outside the lobby.
    RelayController::InvokeOnConnect([] {});
    LoadingMenuController::Instance()->Object()->GetBelow<Button>()->Click();
    RunFrames(2);
    ASSERT_FALSE(Relay::IsInLobby());
    Click("any");
    RunFrames(3);
    EXPECT_EQ(count(), shown) << "the list stays until there is another one";
    // Without a lobby he knows of no rooms for the moment, which must not be reported as if there
    // were none.
    EXPECT_NE(TakeMessage(), Localization::Text("rooms.empty", OwnRoom::HowToGet()));
}

TEST_F(RoomWays, WhoWantsAnyPlayersMapReadsThatThereAreRoomsWithAPassword) {
    // Asks for any room of mode 4 on a player's map and gives back what he is told.
    const auto answer = [] {
        RelayController::JoinMap(4, true);
        RunFrames(3);
        return TakeMessage();
    };
    EXPECT_EQ(answer(), Localization::Text("rooms.empty", OwnRoom::HowToGet()));
    Open("shore", 4, "", 4);
    lobby.TellOfRooms();
    EXPECT_EQ(answer(), Localization::Text("rooms.empty", OwnRoom::HowToGet())) << "it is open, but on no player's map";
    // Anna can be in one room at a time, so she leaves the open one first. The next is on a
    // player's map but locked, and the answer changes from no rooms to none that are open.
    anna.client->LeaveRoom();
    Open("secret", 4, "Anchor", 4, true);
    lobby.TellOfRooms();
    EXPECT_EQ(answer(), Localization::Text("rooms.noneOpen", OwnRoom::HowToGet()));
}

TEST_F(RoomWays, OpensARoomOfHisOwn) {
    Make("Menus")->Add<MenuController>();
    MenuEvents::OpenMenuEvent(MenuType::CreateRoom);
    RunFrames(3);
    const Ref<Slider> limit = Scenes::Find("limit bar")->Get<Slider>();
    const Ref<Label> shown = Scenes::Find("limit")->Get<Label>();
    // The bar runs from 2 players to the 4 that Shore allows, so its middle is 2 + 0.5 * 2 = 3.
    // The last value stays set, which is why the room opened below takes 2.
    for (const auto& [value, players] : {std::pair{1.f, "4"}, {0.5f, "3"}, {0.f, "2"}}) {
        limit->SetValue(value);
        EXPECT_EQ(shown->Text(), players);
    }
    Scenes::Find("room name")->Get<TextInput>()->SetValue("Low tide");
    Scenes::Find("room password")->Get<TextInput>()->SetValue("x");
    Click("open room");
    ASSERT_TRUE(Relay::Room());
    EXPECT_EQ(Relay::Room()->name, "Low tide");
    EXPECT_EQ(Relay::Room()->maxPlayers, 2);
    EXPECT_TRUE(Relay::Room()->hasPassword);
    EXPECT_EQ(Relay::Room()->properties.Get<int>("Mode"), 4);
    TakeErrors();
}
