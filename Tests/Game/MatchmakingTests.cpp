/*
 * Lets a player look for rooms in a lobby that lives inside the test, and checks where he ends up
 * and what that does to his rating. Two other clients open rooms, and the player learns of them
 * when the test calls TellOfRooms, so a test can also leave his list out of date. Some tests ask
 * the filter directly; others call JoinMap or JoinRoom and run frames until the map is loaded. The
 * later ones break a search off midway, or follow the rating through the start, the end and the
 * saving of a match.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Maps.h"
#include "ModeController.h"
#include "OwnRoom.h"
#include "PlayerTeam.h"
#include "PlayersMap.h"
#include "PostponeController.h"
#include "RatingController.h"
#include "RelayController.h"
#include "RoomEntrance.h"
#include "RoomFilter.h"
#include "SessionController.h"
#include "Tests/RoomGame.h"
#include "UserData.h"

using testing::ElementsAre;
using testing::IsEmpty;

// The player, of level 6 and rating 1000, and the rooms that others have opened.
struct Matchmaking : LoggedInWorld {
    // The lobby reads this clock through the lambda below, and it stands still unless a test moves
    // it. Running frames doesn't move it.
    double time = 100;
    Lobby lobby{[this] { return time; }};
    RoomGame anna{lobby, "1"}, ben{lobby, "2"};
    // A pointer, so that a test can end the player's connection and make a new one with the same
    // id while the lobby lives on.
    std::unique_ptr<RoomGame> me;

    Matchmaking() {
        // Square takes modes 4 and 7, Tower mode 4 alone. Tower also has a MapLevel of 9 against
        // the player's 6, and no scene until a test writes one.
        GameData::Load(
            R"({"Maps":{"Square":{"Modes":"4,7","MaxPlayers":"3"},"Tower":{"Modes":"4","MapLevel":"9","MaxPlayers":"3"}}})");
        // The lists go by tiers of level. Level 6 lies between 5 and 12, so the second value of a
        // list is his: without a rating of his own he would begin with 900.
        ConfigLoader::ConfigData = {
            {"RatingTierListAndroid", "0,5,12"},
            {"Max_rating_range_valuesAndroid", "400,400,450"},
            {"Room_Search_Rating_RangesAndroid", "120,250"},
            {"Start_rating_ValuesAndroid", "800,900,1000"},
            {"RoomLevelSpreadRange_", "3"},
            {"TeamMaxDifference", "2"},
            {"waitRoomsTimesAndroid", "0"},
        };
        Write("Scenes/Square.xml", "<scene/>");
        Maps::GetMaps();
        UserData::Rate = 1000;
        UserData::Level = 6;
        UserData::Name = "Juniper";
        me = std::make_unique<RoomGame>(lobby, "3", RoomGame::OfThisMachine);
        me->name = UserData::Name;
    }
    // The properties of a room that suits the player as it stands. What is passed in replaces the
    // same keys, so each case names just what makes it differ.
    static RelayProperties Usual(const RelayProperties& changes = {}) {
        RelayProperties properties{{"Invis", false}, {"Mode", 4}, {"Level", 6}, {"Map", std::string("Square")},
            {"IsCustomMap", false}, {"RoomRate", 1000}};
        properties.Merge(changes);
        return properties;
    }
    // Takes the options by value and fills in name, places and properties, so a caller can set the
    // rest, such as a password. The keys of the properties are all listed, for the search to see
    // them in the lobby.
    static void Open(
        const RoomGame& host, const std::string& name, const RelayProperties& properties, RoomOptions options = {}) {
        options.name = name;
        options.maxPlayers = 3;
        options.properties = properties;
        for (const auto& [key, value] : properties.Values()) options.listedKeys.push_back(key);
        host.client->CreateRoom(options);
    }
    // Asks the filter alone, without joining anything, and gives the names in the order of the
    // filter.
    static std::vector<std::string> Found(int mode, int waits = 0) {
        std::vector<std::string> names;
        for (const RelayRoom& room : RoomFilter::FilterRooms(mode, false, "", waits)) names.push_back(room.name);
        return names;
    }
};

TEST_F(Matchmaking, RoomsHaveToSuitThePlayer) {
    const std::string square = "Square";
    constexpr int never = -1;
    // His rating is 1000, so 1119 is 119 away and fits at once, while 120 away takes two waits,
    // 399 takes three, and 400 is too far however long he waits. Level 9 is three above his and
    // fits, 10 doesn't. Level 4 doesn't either, though it is just two below, so nearness in level
    // isn't enough. The last case is a room that tells nothing about itself.
    const std::vector<std::pair<RelayProperties, int>> fromWhen = {
        // How often the player must have waited
        {Usual(), 0},
        {Usual({{"RoomRate", 1119}}), 0},
        {Usual({{"RoomRate", 1120}}), 2},
        {Usual({{"RoomRate", 1399}}), 3},
        {Usual({{"RoomRate", 1400}}), never},
        {Usual({{"Invis", true}}), never},
        {Usual({{"Level", 9}}), 0},
        {Usual({{"Level", 10}}), never},
        {Usual({{"Level", 4}}), never},
        {Usual({{"Mode", 6}}), never},
        {Usual({{"Map", std::string("Nowhere")}}), never},
        {Usual({{"Map", std::string("Tower")}}), never},
        {{}, never},
    };
    for (const auto& [properties, wanted] : fromWhen) {
        Open(anna, "room", properties);
        lobby.TellOfRooms();
        // Counts up the waits until the room is found. Whoever has not found it with 0 to 4 waits
        // is taken never to find it.
        int waits = 0;
        while (waits < 5 && Found(4, waits).empty()) waits++;
        EXPECT_EQ(waits < 5 ? waits : never, wanted) << &properties - &fromWhen[0].first;
        // The room has to be gone, and the list told of it, before the next case opens one with
        // the same name.
        anna.client->LeaveRoom();
        lobby.TellOfRooms();
        time += 10;
    }
    // Level and rating are far beyond what mode 4 would let through, so this shows that mode 7
    // leaves both out of account.
    Open(anna, "royale", Usual({{"Mode", 7}, {"Level", 40}, {"RoomRate", 3000}}));
    lobby.TellOfRooms();
    EXPECT_THAT(Found(7), ElementsAre("royale")) << "there all may meet";
    EXPECT_THAT(Found(4), IsEmpty());
}

// One room that takes nobody would lock everybody out, as it is there each time.
TEST_F(Matchmaking, NobodyIsLedWhereHeCantPlay) {
    const std::string nowhere = "Nowhere";
    // But for one or two things each of these rooms would suit him: the map doesn't exist, also
    // when it is said to be a custom one, the room is closed, or it wants a password. Mode 7 looks
    // at neither level nor rating, so in that mode nothing else can keep the room out.
    const std::vector<std::pair<RelayProperties, RoomOptions>> traps{
        {Usual({{"Mode", 7}, {"Map", nowhere}}), {}},
        {Usual({{"Mode", 7}, {"Map", nowhere}, {"IsCustomMap", true}}), {}},
        {Usual({{"Mode", 7}}), {.isOpen = false}},
        {Usual({{"Mode", 7}}), {.password = "x"}},
        {Usual({{"Mode", 4}}), {.password = "x"}},
    };
    for (const auto& [properties, options] : traps) {
        Open(anna, "trap", properties, options);
        lobby.TellOfRooms();
        EXPECT_THAT(Found(*properties.Get<int>("Mode")), IsEmpty()) << &properties - &traps[0].first;
        anna.client->LeaveRoom();
    }
}

TEST_F(Matchmaking, JoinsTheMostEqualRoomUnderANameOfItsOwn) {
    // She has the name of the player, so that his own must be changed when he comes into her room.
    anna.name = "Juniper";
    // This room is 10 away from his rating, the other 100. Both are within the 120 that need no
    // waiting, so the choice between them is by nearness.
    Open(anna, "near", Usual({{"RoomRate", 1010}}));
    Open(ben, "far", Usual({{"RoomRate", 900}}));
    lobby.TellOfRooms();
    RelayController::JoinMap(4, false);
    ASSERT_TRUE(RunUntil([] { return Scenes::Active().Name() == "Square"; }));
    EXPECT_EQ(Relay::Room()->name, "near");
    EXPECT_EQ(Relay::LocalPlayer()->nickname, "Juniper[1]");
    // Seen from her side he is number 2 in the room, and his rating has reached her.
    EXPECT_EQ(anna.client->Find(2)->Properties().Get<int>("Rate"), 1000);
    EXPECT_TRUE(ModeController::IsInBattle);
}

TEST_F(Matchmaking, OpensARoomWhereThereIsNone) {
    RelayController::JoinMap(4, false);
    ASSERT_TRUE(RunUntil([] { return Scenes::Active().Name() == "Square"; }));
    lobby.TellOfRooms();
    // Anna looks at the lobby from outside, so this is what other players would see of his room.
    ASSERT_EQ(anna.client->Rooms().size(), 1u);
    const RelayRoom& room = anna.client->Rooms()[0];
    // The number of places comes from the table of maps.
    EXPECT_EQ(room.maxPlayers, 3);
    EXPECT_EQ(room.properties.Get<bool>("Invis"), false) << "its map is there";
    EXPECT_EQ(room.properties.Get<int>("RoomRate"), 1000);
}

TEST_F(Matchmaking, FriendsWhoPressInTheSameMomentMeetOnTheIsland) {
    Open(anna, "Random Name 1", Usual({{"Mode", 7}}));  // the lobby hasn't told of it yet
    // His list is still empty, so he can't have found her room there. He must come to it all the
    // same and not open a second one beside it.
    RelayController::JoinMap(7, false);
    ASSERT_TRUE(RunUntil([] { return Scenes::Active().Name() == "Square"; }));
    EXPECT_EQ(Relay::Room()->name, "Random Name 1");
    EXPECT_EQ(anna.client->Players().size(), 2u);

    // Once the room is hidden, the same press must lead him somewhere else, even though he knows
    // its name from before.
    anna.client->SetRoomProperties({{"Invis", true}});
    RelayController::JoinMap(7, false);
    RunFrames(3);
    EXPECT_NE(Relay::Room()->name, "Random Name 1");
}

TEST_F(Matchmaking, OnePressLeadsIntoARoomHoweverManyAreGoneByThen) {
    std::vector<std::unique_ptr<RoomGame>> gone;
    // Fifteen rooms with exactly his rating, which makes them better choices than the one at 1050
    // that is opened after them.
    for (int i = 10; i < 25; i++) {
        gone.push_back(std::make_unique<RoomGame>(lobby, std::to_string(i)));
        Open(*gone.back(), "room " + std::to_string(i), Usual());
    }
    Open(anna, "open", Usual({{"RoomRate", 1050}}));
    lobby.TellOfRooms();
    // The hosts go after the lobby has told of their rooms and before it tells again, so his list
    // still shows them. The search has to get over each refusal by itself and go on to the next
    // room, without a second press.
    gone.clear();
    RelayController::JoinMap(4, false);
    ASSERT_TRUE(RunUntil([this] {
        // The lobby's clock has to move along while he searches, as nothing else moves it here.
        time += 0.01;
        return Scenes::Active().Name() == "Square";
    }));
    EXPECT_EQ(Relay::Room()->name, "open");
}

TEST_F(Matchmaking, WhoeverWantsToTheIslandIsNotLedElsewhere) {
    // Each room is in mode 7 but not the island he asked for: a custom map, a map that the table
    // gives to mode 4 alone, two places where the table says three, and a room that is hidden
    // while it is being made.
    const std::vector<std::pair<RelayProperties, int>> traps{
        {Usual({{"Mode", 7}, {"IsCustomMap", true}}), 3},
        {Usual({{"Mode", 7}, {"Map", std::string("Tower")}}), 3},
        {Usual({{"Mode", 7}}), 2},
        {Usual({{"Mode", 7}, {"Invis", true}, {"isCreation", true}}), 3},
    };
    for (const auto& [properties, places] : traps) {
        Write("Scenes/Home.xml", "<scene/>");
        // Without another scene in between, Square would still be there from the case before, and
        // the check below would hold before he had gone anywhere.
        Scenes::Load("Home");
        Run(1);
        // Open would set three places for any room, so this one is made by hand.
        anna.client->CreateRoom({
            .name = "trap",
            .maxPlayers = places,
            .properties = properties,
            .listedKeys = {"Invis", "Mode", "Level", "Map", "RoomRate", "IsCustomMap", "isCreation"},
        });
        lobby.TellOfRooms();
        RelayController::JoinMap(7, false);
        Run(3);
        ASSERT_EQ(Scenes::Active().Name(), "Square") << places << " places on " << *properties.Get<std::string>("Map");
        EXPECT_NE(Relay::Room()->name, "trap");
        Relay::LeaveRoom();
        anna.client->LeaveRoom();
        time += 10;
    }
}

TEST_F(Matchmaking, AMadeUpNameThatIsTakenIsNoTroubleOfThePlayer) {
    // Draws the same random numbers in the same order as the search will, to learn which name it
    // is going to make up. If the search ever draws one more or one less before the name, these
    // lines must follow. Otherwise the names differ and the test passes without trying anything.
    Random::Seed(7);
    Random::Between(0, 4);
    RelayController::GetRandomMap(4);  // so the search comes to the same name
    const std::string taken = OwnRoom::FreeName();
    // The room doesn't show in the lobby, so he meets it through the clash of names and not
    // through the list.
    anna.client->CreateRoom({.name = taken, .isVisible = false});
    Random::Seed(7);
    RelayController::JoinMap(4, false);
    ASSERT_TRUE(RunUntil([] { return Scenes::Active().Name() == "Square"; }));
    EXPECT_NE(Relay::Room()->name, taken);
    EXPECT_THAT(anna.client->Players(), testing::SizeIs(1));
}

TEST_F(Matchmaking, WaitsALittleForARoomThatIsJustOpened) {
    // The room is hidden because it is still being made, and here it stays so. That is worth some
    // waiting, but not without end: after 3.9 s he still holds out, and by 20.9 s he must have a
    // room.
    Open(anna, "soon", Usual({{"Invis", true}, {"isCreation", true}}));
    lobby.TellOfRooms();
    RelayController::JoinMap(4, false);
    Run(3.9);
    EXPECT_FALSE(Relay::Room());
    Run(17);
    EXPECT_TRUE(Relay::Room()) << "it never came, so he opens one";
}

TEST_F(Matchmaking, ARoomOnAMapWhereItCannotBePlayedIsLeftAgain) {
    // Now Tower has a scene, so in its case below the mode is all that speaks against it: the
    // table gives it mode 4, and the room says 7. The other name is in no table.
    Write("Scenes/Tower.xml", "<scene/>");
    for (const auto& [map, mode] : {std::pair("../../secret", 4), {"../../secret", 7}, {"Tower", 7}}) {
        SCOPED_TRACE(std::string(map) + " in mode " + std::to_string(mode));
        Open(anna, "trap", Usual({{"Map", std::string(map)}, {"Mode", mode}}));
        // Going in by name passes over the filter, so the map can be judged no earlier than in the
        // room itself. He must leave it and still come to a match.
        RelayController::JoinRoom("trap", mode, false);
        ASSERT_TRUE(RunUntil([] { return Scenes::Active().Name() == "Square"; }));
        EXPECT_NE(Relay::Room()->name, "trap") << "he gets another one";
        Relay::LeaveRoom();
        anna.client->LeaveRoom();
        Write("Scenes/Home.xml", "<scene/>");
        Scenes::Load("Home");
        Run(1);
    }
}

TEST_F(Matchmaking, WhoIsSentAwayIsInNobodysMatch) {
    anna.name = "Anna";
    Open(anna, "near", Usual());
    lobby.TellOfRooms();
    RelayController::JoinMap(4, false);
    ASSERT_TRUE(RunUntil([] { return Scenes::Active().Name() == "Square"; }));
    // First he is sent away out of a running match: he has to leave the room, so that Anna is
    // alone there again.
    SessionController::onSentAway();
    Run(1);
    EXPECT_FALSE(Relay::Room());
    EXPECT_EQ(anna.client->Players().size(), 1u);

    RelayController::JoinMap(4, false);
    // This time it comes right after the press, before a single frame has run. The search has
    // begun but has no room yet, and it must not go on.
    SessionController::onSentAway();
    Run(10);
    EXPECT_FALSE(Relay::Room()) << "what he looked for doesn't take him back";
}

TEST_F(Matchmaking, NewcomersHelpTheTeamThatNeedsThem) {
    struct Case {
        int team, rate, otherTeam, otherRate, wanted;
    };
    // Anna's team and rating, then Ben's, then the team he should get. With one player in each, he
    // goes to the weaker side: 900 against 1000 sends him to team 1. Equal sides give him team 2.
    // When both are in one team, he gets the empty one, whatever the ratings.
    for (const Case& one : std::vector<Case>{{1, 900, 2, 900, 2}, {1, 900, 2, 1000, 1}, {1, 1000, 2, 900, 2},
             {1, 100, 1, 100, 2}, {2, 2000, 2, 2000, 1}}) {
        anna.client->CreateRoom({.name = "teams"});
        ben.client->JoinRoom("teams");
        anna.client->SetMyProperties({{"Team", one.team}, {"Rate", one.rate}});
        ben.client->SetMyProperties({{"Team", one.otherTeam}, {"Rate", one.otherRate}});
        Relay::JoinRoom("teams");
        EXPECT_EQ(RoomEntrance::GetMyTeam(), one.wanted);
        Relay::LeaveRoom();
        anna.client->LeaveRoom();
        ben.client->LeaveRoom();
    }
}

TEST_F(Matchmaking, RatingsMoveByWhatWasToBeExpected) {
    // The result to be expected from the lead in rating: 200 ahead gives 0.76, 199 behind gives
    // 0.3, and a lead of 24 still counts as even.
    EXPECT_FLOAT_EQ(RatingController::GetFIDEValue(200), 0.76f);
    EXPECT_FLOAT_EQ(RatingController::GetFIDEValue(-199), 0.3f);
    EXPECT_FLOAT_EQ(RatingController::GetFIDEValue(24), 0.5f);
    Battle::Begin(GameMode::CapturePoint);
    RatingController& rating = RatingController::Instance();
    anna.client->CreateRoom({.name = "duel"});
    Relay::JoinRoom("duel");
    anna.client->SetMyProperties({{"Team", 2}, {"Rate", 800}});
    // With an expected 0.76 a win brings (1 - 0.76) * 25 = 6. A defeat counts as 0.3 and not as 0,
    // so it takes (0.3 - 0.76) * 25 = -11.5, cut to -11. A draw takes (0.5 - 0.76) * 25 = -6.5,
    // cut to -6.
    const std::vector<std::pair<MatchResult, int>> changes = {
        {MatchResult::Win, 6}, {MatchResult::Lose, -11}, {MatchResult::Draw, -6}, {MatchResult::Leave, 0}};
    for (const auto& [result, change] : changes) {
        const int before = rating.PlayerRating();
        // His rating moves from round to round, so hers is set anew each time to keep the lead at
        // 200.
        anna.client->SetMyProperties({{"Rate", before - 200}});
        rating.StartRatingBattle();
        rating.FinishRatingBattle(result);
        EXPECT_EQ(rating.PlayerRating() - before, change);
    }
    const int equal = rating.PlayerRating();
    anna.client->SetMyProperties({{"Rate", equal}});
    rating.StartRatingBattle();
    rating.FinishRatingBattle(MatchResult::Lose);
    EXPECT_EQ(rating.PlayerRating() - equal, -5) << "(0.3 - 0.5) * 25";
    ben.client->JoinRoom("duel");
    // Ben's rating of 1 hardly adds to the team, but he still makes it two against one. Anna has
    // exactly the rating of the player, so what changes the expectation is the number of players.
    ben.client->SetMyProperties({{"Team", PlayerTeam::Mine}, {"Rate", 1}});
    anna.client->SetMyProperties({{"Team", 3 - PlayerTeam::Mine}, {"Rate", rating.PlayerRating()}});
    const int alone = rating.PlayerRating();
    rating.StartRatingBattle();
    rating.FinishRatingBattle(MatchResult::Lose);
    EXPECT_EQ(rating.PlayerRating() - alone, -10) << "two against one should win: (0.3 - 0.71) * 25";

    const int before = rating.PlayerRating();
    // No finish follows either start, so the loss has to come from the starts themselves.
    rating.StartRatingBattle();
    rating.StartRatingBattle();
    EXPECT_LT(rating.PlayerRating(), before) << "whoever goes off in the middle has lost";
}

TEST_F(Matchmaking, AMatchCountsAsLostUntilItsRatingIsOnTheDisk) {
    // What would go to a worker waits in the queue of PostponeController instead, so the test
    // decides with SaveNow when it reaches the disk.
    DAL::Settings::DataTaskToWorker = [](const auto& task, const auto&, const auto&) {
        PostponeController::AddToTaskToSync(task);
    };
    PostponeController::OpenAccount("his");
    Battle::Begin(GameMode::CapturePoint);
    const auto kept = [] { return StoredSettings::AllOfAccount("his"); };  // if the game is killed now
    RatingController& rating = RatingController::Instance();
    rating.StartRatingBattle();
    // The start alone leaves one entry in the store, the sign of a match that isn't over.
    const auto during = kept();
    EXPECT_EQ(during.size(), 1u);
    rating.FinishRatingBattle(MatchResult::Win);
    // The win is known by now but not yet written, so the entry must stay as it was. If the game
    // ended here, the match would count as lost.
    EXPECT_EQ(kept(), during);
    PostponeController::SaveNow();
    // The list with the result and the removal of the entry arrive together: the first must not be
    // missing when the second is done.
    EXPECT_TRUE(kept().contains("TaskList"));
    EXPECT_FALSE(kept().contains(during.begin()->first));
}

TEST_F(Matchmaking, ARatingThatIsStillOnItsWayIsNotReplaced) {
    Battle::Begin(GameMode::CapturePoint);
    UserData::Rate = 0;
    // The profile is still loading, so the 0 above is no real rating and must not be reckoned with
    // as one.
    UserData::Profile.SetLoaded(false);
    RatingController& rating = RatingController::Instance();
    EXPECT_EQ(rating.PlayerRating(), 900) << "as players of his level begin";
    rating.StartRatingBattle();
    rating.FinishRatingBattle(MatchResult::Win);
    // Writing the win here would put a rating based on 900 in the place of the one that is about
    // to arrive.
    EXPECT_EQ(UserData::Rate, 0);
    UserData::Rate = 1234;
    UserData::Profile.SetLoaded(true);
    Run(0.1);
    // The 17.5 points are cut to 17 and added to what has arrived: 1234 + 17 = 1251.
    EXPECT_EQ(rating.PlayerRating(), 1251) << "what he has won meanwhile counts: (1 - 0.3) * 25";
    UserData::Rate = 700;
    // The win has been added once and is used up, so a rating that is set later stands as it is.
    EXPECT_EQ(rating.PlayerRating(), 700) << "somebody else has signed in";
}

// He was in the lobby when he began to look, as after a match. Somebody is just opening a room, so he waits.
TEST_F(Matchmaking, WhoGivesUpTheSearchIsLedNowhere) {
    Open(anna, "hidden", Usual({{"Invis", true}, {"isCreation", true}}));
    lobby.TellOfRooms();
    RelayController::JoinMap(4, false);
    RunFrames(3);
    ASSERT_TRUE(RelayController::IsOnTheWay());
    RelayController::Instance()->StopConnecting();
    // Dropped before the new one is made. A plain assignment would build the second connection
    // with this id while the first was still alive.
    me.reset();
    me = std::make_unique<RoomGame>(lobby, "3", RoomGame::OfThisMachine);  // he looks at the list of rooms
    Run(10);
    EXPECT_FALSE(RelayController::IsOnTheWay());
    // The name after the arrows is read only when the check fails, that is, when there is a room.
    // So it does no harm that the room is null otherwise.
    EXPECT_FALSE(Relay::Room()) << Relay::Room()->name;
    EXPECT_FALSE(ModeController::IsInBattle);
}

// The friend whom he has asked before has a squad, and takes him along. He still waits for a room, or one has just been
// asked for a place, and answers late.
TEST_F(Matchmaking, WhoIsCalledToHisLeaderSearchesNoLonger) {
    for (const bool hasAsked : {false, true}) {
        SCOPED_TRACE(hasAsked);
        // In the first round this room is hidden and being made, so he waits in the lobby. In the
        // second it is open, and he asks for a place at once.
        Open(anna, "other", Usual({{"Invis", !hasAsked}, {"isCreation", !hasAsked}}));
        Open(ben, "leader", Usual({{"Invis", true}}));
        lobby.TellOfRooms();
        // Cut off before he asks, so that the answer can't come until the network is back.
        if (hasAsked) me->LoseNetwork();
        RelayController::JoinMap(4, false);
        RunFrames(3);
        // Makes sure that each round has come to the point it is meant to try: still in the lobby,
        // or already on the way into the room.
        ASSERT_EQ(Relay::IsInLobby(), !hasAsked);
        // The call of the leader comes while the first search is unfinished.
        RelayController::InvokeOnConnect([] { RelayController::JoinLeader("leader", 4, {}); });
        RunFrames(3);
        me->FindNetwork();
        // Long enough for the late answer, and for the waiting of the first search to run out.
        // Neither may take him away from the leader.
        Run(30);
        ASSERT_TRUE(Relay::Room());
        EXPECT_EQ(Relay::Room()->name, "leader");
        Relay::LeaveRoom();
        for (const RoomGame* const host : {&anna, &ben}) host->client->LeaveRoom();
        RunFrames(3);
    }
}

// The services are slow to take the map that the player has built.
namespace {
    // The test sets this when the map is to count as stored. Until then the routine below holds
    // its answer back.
    bool isStored = false;
    Routine StoreLate(std::function<void(const RelayProperties&, const std::string&)> answer) {
        co_await Until([] { return isStored; });
        answer({{"BuildedMapID", int64_t(5)}}, "");
    }
    // Stands in for the player's own map while the test runs. It keeps the pointer it was given,
    // and its destructor puts that back into Now, so the tests after this one find the usual map
    // again.
    struct SlowMap final : PlayersMap {
        const PlayersMap* usual;
        explicit SlowMap(const PlayersMap* usual) : usual(usual) {}
        ~SlowMap() { Now = usual; }
        std::string WhyNoneToPlay() const override { return ""; }
        std::string Title() const override { return "Pier"; }
        Routine Share(
            const std::string&, std::function<void(const RelayProperties&, const std::string&)> answer) const override {
            return StoreLate(std::move(answer));
        }
        Routine Prepare(std::function<void()>) const override { return {}; }
    };
}
TEST_F(Matchmaking, NoRoomOpensForWhoHasGivenItUp) {
    GameData::Load(R"({"Maps":{"Builder":{"Modes":"4","MaxPlayers":"3"}}})");
    Maps::GetMaps();
    const SlowMap map(PlayersMap::Now);
    // Both ways to a room with the own map, opening one by hand and pressing play, have to wait
    // for StoreLate.
    for (const bool byHand : {true, false}) {
        SCOPED_TRACE(byHand);
        isStored = false;
        if (byHand) RelayController::CreateRoom(4, PlayersMap::Name, 0, "", "");
        else RelayController::JoinMap(4, true);
        RunFrames(3);
        ASSERT_TRUE(RelayController::IsOnTheWay());
        RelayController::Instance()->StopConnecting();
        me.reset();
        me = std::make_unique<RoomGame>(lobby, "3", RoomGame::OfThisMachine);  // he looks at the list of rooms
        // The answer comes after he has given up and is connected anew, the worst moment for it.
        // It must find that nobody waits any longer.
        isStored = true;
        Run(1);
        EXPECT_FALSE(Relay::Room()) << Relay::Room()->name;
        // Should the check above have failed, the second round still begins without a room.
        Relay::LeaveRoom();
        RunFrames(3);
    }
}
