/*
 * Plays battles on maps that players have built, with several players of one lobby inside the
 * test. The player himself runs the real scene through Relay, while the others send packed
 * messages by hand and so can answer late, twice or not at all. Their calls go in, and the tests
 * read the scene, the properties of the room or what another of them hears. Other tests open and
 * join rooms while prepared answers of the services wait in order. The map of the room must be set
 * before the scene is loaded that builds it.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "BattleController.h"
#include "BuildGrid.h"
#include "BuildInGameDamage.h"
#include "BuilderController.h"
#include "CustomMapObjectInstantiator.h"
#include "DisconnectAFKController.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Rooms/Arguments.h"
#include "Events.h"
#include "ExitBattlePanel.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Life.h"
#include "MapRating.h"
#include "Maps.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "MinimapController.h"
#include "Pickups.h"
#include "PlayerManager_2.h"
#include "PlayerStream.h"
#include "RatingController.h"
#include "RelayController.h"
#include "RoomFilter.h"
#include "RoomValues.h"
#include "SharedMap.h"
#include "Tests/Answers.h"
#include "Tests/RoomGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"

using Marrow::Legacy::MapCraft::SpecialPoint;

// A wall in the middle, and a place to begin for each side.
static UserMaps::Map Finished() {
    UserMaps::Map map;
    map.terrain = map.material = map.sky = map.envir = 1;
    map.mapName = "Shed";
    map.SetFinished(true);
    // The only product, so the wall is number 0 wherever pieces of the map are named.
    map.products.emplace_back().id = 1;
    for (const auto& [kind, z] : {std::pair{SpecialPoint::Respawn_Blue, -20.f}, {SpecialPoint::Respawn_Red, 20.f}}) {
        // The sides begin at z -20 and z 20, on which later tests rely when they look for him at
        // 20 or at the opposite z.
        auto& point = map.spec.emplace_back();
        point.id = int(kind);
        point.pZ = z;
    }
    return map;
}

struct SharedMapTests : World {
    SharedMapTests() { LoadPanelTables(); }
};

TEST_F(SharedMapTests, WhatNoGameBuildsIsLeftOut) {
    const auto read = [](const UserMaps::Map& map) { return SharedMap::Read(SharedMap::Unpack(SharedMap::Pack(map))); };
    const std::optional<UserMaps::Map> same = read(Finished());
    ASSERT_TRUE(same);
    EXPECT_EQ(Json::Write(*same), Json::Write(Finished()));

    UserMaps::Map odd = Finished();
    // 10,001 products in all. Those that are refused must stay in the list without a model,
    // because later calls name a piece of the map by its place in it.
    for (int i = 0; i < 10'000; i++) odd.products.push_back(odd.products[0]);
    odd.products[1].id = 987654;
    odd.products[2].pX = 1e30f;
    // Unlike the products, the points may become fewer: 1000 go in and at most 20 may come out.
    odd.spec.resize(1000, odd.spec[0]);
    odd.spec[999].id = -5;
    const std::optional<UserMaps::Map> believed = read(odd);
    ASSERT_TRUE(believed);
    EXPECT_LE(std::ranges::count(believed->products, 1, [](const auto& one) { return one.id; }), 5000);
    EXPECT_EQ(believed->products.size(), odd.products.size()) << "each keeps its number";
    EXPECT_FALSE(ModelData::Find(believed->products[2].Name()));
    EXPECT_LE(believed->spec.size(), 20u);

    UserMaps::Map deep = Finished();
    deep.spec[0].pY = -19;
    EXPECT_GE(read(deep)->spec[0].pY, 0) << "one would fall for ever";

    UserMaps::Map nowhere = Finished();
    nowhere.spec.erase(nowhere.spec.begin());
    EXPECT_FALSE(read(nowhere)) << "one side has no place to begin";
    const std::string broken = Json::Write(Finished()).replace(30, 3, "1e999");
    // A text of 100,000 open brackets would take a reader that calls itself for each of them to
    // the end of its stack.
    for (const std::string& text : {std::string(), std::string("{}"), std::string(100'000, '['), broken})
        EXPECT_FALSE(SharedMap::Read(text));
    EXPECT_EQ(SharedMap::Unpack("no base64!"), "");
    // 50 << 20 is 52,428,800 spaces, which shrink to very little; unpacking must give up and
    // return nothing.
    EXPECT_EQ(SharedMap::Unpack(Bytes::ToBase64(Bytes::Compress(std::string(50 << 20, ' ')))), "")
        << "a little text that would fill the memory";
}

// The player fights on a built map. Anna has been there before him, Ben comes later.
struct GuestTests : LoggedInWorld {
    // Numbers of what a player makes begin at his own number times 65,536: Anna is 1, so her block
    // 3 is 65,539. Numbers of the map's own pieces count from 0 and lie below that.
    static constexpr int registry = 2, hers = 1 << 16;
    // Declared first because the games are made from it, and members are made in the order of
    // their declaration.
    Lobby lobby{[] { return 100 + Time::Real(); }};
    RoomGame anna{lobby, "1"}, mine{lobby, "2", RoomGame::OfThisMachine}, ben{lobby, "3"};
    std::vector<std::string> heard;  // calls, by Ben
    std::vector<Value> told;         // the last one's arguments

    explicit GuestTests(const UserMaps::Map& map = Finished()) {
        LoadPanelTables();
        Battle::Begin(GameMode::TeamBattle);
        // Anna creates the room, so she is its master and the player the second to come.
        anna.client->CreateRoom({.name = "shed", .maxPlayers = 10});
        const auto figure = [](int view, float z) {
            return Packed(ToRooms::Create, view, false,
                std::string_view(Packed(std::string("Player"), Vector3(0, 0, z), Quaternion(), std::vector<Value>())));
        };
        anna.Say(figure(hers, -10));
        Relay::JoinRoom("shed");
        BuilderController::OfRoom = map;
        Scenes::Load("Builder");
        Run(0.3);
    }
    ~GuestTests() override { Relay::SetOffline(true); }
    void Calls(RoomGame& who, const std::string& operation, const std::vector<Value>& arguments, int to = 0) {
        // The operation and its arguments are packed by themselves and travel as one string inside
        // the message. Without a number in to, all others are called.
        who.Say(Packed(ToRooms::Call, to ? CallFor::One : CallFor::Others, to, registry,
            std::string_view(Packed(operation, arguments))));
        RunFrames(3);
    }
    void Builds(int number, const Vector3& place) {
        Calls(anna, "CreateOnOthers",
            {place, Quaternion(), 1, hers + number, int(TYPEOBJECT::BUILD), std::vector<int>()});
    }
    static const auto& Things() { return SceneObjectInstantiater::Instance->Things(); }
    static int Me() { return Relay::LocalPlayer()->ActorNumber(); }
    void Listen() {
        // Takes a message apart in the order in which it was packed; the two numbers in front must
        // be taken although they aren't used. heard grows with each call, told keeps the last one.
        ben.client->Reaches([this](ToGame message, PacketReader& content) {
            if (message != ToGame::Called) return;
            content.Take<int32_t>();
            content.Take<int32_t>();
            PacketReader call(content.Take<std::string_view>());
            heard.push_back(call.Take<std::string>());
            told = call.Take<std::vector<Value>>();
        });
    }
};

TEST_F(GuestTests, WhoComesLaterSeesWhatTheOthersHaveBuiltAndBroken) {
    ASSERT_TRUE(SceneObjectInstantiater::Instance && Life::Mine().body);
    EXPECT_EQ(Things().size(), 1u) << "the wall of the map";
    // While Anna's answer is on its way she breaks one block and builds another.
    Builds(3, {0, 0, -12});
    Calls(anna, "DestroyOnOthers", {hers + 1});
    // Anna's list was written before both: it still has block 1 and doesn't know block 3. The
    // later news must win, so 2 and 3 stand in the end.
    std::vector<CustomMapObjectInstantiator::DataForUpdate> built{
        {3, 0, -9, 0, 1, hers + 1}, {6, 0, -9, 90, 2, hers + 2}};
    // The second argument lists the broken pieces of the map, here its wall, which must go.
    Calls(anna, "TakeObjects", {Json::Write(built), std::vector<int>{0}}, Me());
    EXPECT_THAT(Things(), testing::UnorderedElementsAre(testing::Key(hers + 2), testing::Key(hers + 3)));
    // This list no longer calls the wall broken and names block 1 once more; it must change
    // nothing.
    Calls(anna, "TakeObjects", {Json::Write(built), std::vector<int>()}, Me());
    EXPECT_EQ(Things().size(), 2u) << "he has been told before";

    Listen();
    ben.client->JoinRoom("shed");
    Calls(ben, "TellObjects", {}, Me());
    ASSERT_THAT(heard, testing::Contains("TakeObjects"));
    EXPECT_EQ(told[1].As<std::vector<int>>(), std::vector<int>{0});
    ASSERT_TRUE(Json::Read(told[0].As<std::string>(), built));
    EXPECT_EQ(built.size(), 2u);
}

TEST_F(GuestTests, WhoeverTellsWhatStandsBuildsNothingWithIt) {
    std::vector<CustomMapObjectInstantiator::DataForUpdate> told;
    for (int i = 0; i < 400; i++) told.push_back({3, 0, -9, 0, 1, hers + 1 + i});
    // One number belongs to the player himself and the other to somebody who isn't there. Anna may
    // name neither, so they must not add to the count.
    for (const int number : {Me() * hers + 1, (Me() + 5) * hers + 1}) told.push_back({9, 0, -9, 0, 1, number});
    Calls(anna, "TakeObjects", {Json::Write(told), std::vector<int>()}, Me());
    EXPECT_EQ(Things().size(), 1u + 8u) << "the wall of the map, and as many as can stand in one place";
}

TEST_F(GuestTests, HoursOfBuildingLeaveNothingBehind) {
    // Anna answers that nothing has been built. With that the player knows enough to tell others.
    Calls(anna, "TakeObjects", {std::string("[]"), std::vector<int>()}, Me());
    for (int i = 0; i < 40; i++) {
        Builds(i + 1, {3, 0, -12});
        SceneObjectInstantiater::Instance->DestroyInScene(hers + i + 1);
        // The same block is broken twice, and the second time it no longer stands; that mustn't be
        // noted down for those who come later.
        Calls(anna, "DestroyOnOthers", {hers + i + 1});  // she has broken it in the same moment
        Run(0.2);
    }
    Listen();
    ben.client->JoinRoom("shed");
    // Read before any further frame runs, so it counts what joining alone brings. It must not grow
    // with the 40 blocks.
    const int heardAtOnce = ben.heard;
    EXPECT_LT(heardAtOnce, 30);
    Calls(ben, "TellObjects", {}, Me());
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told[0].As<std::string>(), "[]");
    EXPECT_TRUE(told[1].As<std::vector<int>>().empty());
}

TEST_F(GuestTests, WhoIsSilentKeepsNobodyFromSeeingWhatStands) {
    SceneObjectInstantiater::Instance->AddInSceneObjList(1, {3, 0, 0}, {}, TYPEOBJECT::BUILD);
    // Her answer never comes, so after a time the player must tell Ben what he knows himself.
    Run(7);  // Anna's phone is in her pocket
    Listen();
    ben.client->JoinRoom("shed");
    Calls(ben, "TellObjects", {}, Me());
    ASSERT_EQ(told.size(), 2u);
    EXPECT_THAT(told[0].As<std::string>(), testing::HasSubstr("elementId"));
}

// Her phone halts while he comes. When it wakes it hears all at once: what it was asked, and what Ben has broken.
TEST_F(GuestTests, AnAnswerThatComesLateIsStillTaken) {
    ben.client->JoinRoom("shed");
    RunFrames(3);
    // By now he has stopped waiting for Anna, yet her answer must still be taken.
    Run(7);
    const std::vector<CustomMapObjectInstantiator::DataForUpdate> built{
        {3, 0, -9, 0, 1, hers + 1}, {6, 0, -9, 90, 2, hers + 2}};
    // The news of the break comes before the list that still has the block, so the list must not
    // bring it back.
    Calls(anna, "DestroyOnOthers", {hers + 1});
    Calls(anna, "TakeObjects", {Json::Write(built), std::vector<int>{0}}, Me());
    EXPECT_THAT(Things(), testing::ElementsAre(testing::Key(hers + 2)));
    // Now he breaks the last one himself; a second list that still names it comes too late.
    SceneObjectInstantiater::Instance->DestroyInScene(hers + 2);
    Calls(anna, "TakeObjects", {Json::Write(built), std::vector<int>()}, Me());
    EXPECT_TRUE(Things().empty()) << "she has been asked more than once";
}

TEST_F(GuestTests, BonusesAreSeenByWhoeverComes) {
    const auto bonus =
        Packed(std::string("Pickups/Pickups"), Vector3(0, 0, 9), Quaternion(), std::vector<Value>{"ammo"});
    anna.Say(Packed(ToRooms::Create, hers + 5, true, std::string_view(bonus)));
    RunFrames(3);
    const Ref<Pickups> seen = Scenes::FindFirst<Pickups>();
    ASSERT_TRUE(seen);
    // The kind comes from the arguments of the message, and the child of that name is the one to
    // be seen.
    EXPECT_EQ(seen->Kind(), "ammo");
    EXPECT_TRUE(seen->Object()->Child("ammo")->IsActive());
}

struct BonusTests : GuestTests {
    static UserMaps::Map WithBonus() {
        UserMaps::Map map = Finished();
        map.spec.emplace_back().id = int(SpecialPoint::BonusPoint);
        return map;
    }
    BonusTests() : GuestTests(WithBonus()) {}
};
TEST_F(BonusTests, AreLaidOutByWhoeverIsMasterThen) {
    ASSERT_FALSE(Scenes::FindFirst<Pickups>());
    // With her the room loses its master, and the player, who has the map, must lay out the one
    // bonus. Until then he had to leave it to her.
    anna.client->LeaveRoom();  // before her own map was there
    RunFrames(3);
    EXPECT_EQ(Scenes::FindAll<Pickups>().size(), 1u);
}
// Anna leaves while his map is loading. So the room is his, and what she has laid out there comes after the map.
TEST_F(BonusTests, AreLaidOutOnceAlsoWhenTheMasterLeavesMeanwhile) {
    const auto bonus = Packed(std::string("Pickups/Pickups"), Vector3(), Quaternion(), std::vector<Value>{"ammo"});
    anna.Say(Packed(ToRooms::Create, hers + 5, true, std::string_view(bonus)));
    // He comes in again so that joining and loading lie apart, and Anna can leave between them.
    Relay::LeaveRoom();
    RunFrames(2);
    Relay::JoinRoom("shed");
    RunFrames(2);
    anna.client->LeaveRoom();
    BuilderController::OfRoom = WithBonus();
    Scenes::Load("Builder");
    Run(1);
    ASSERT_TRUE(Relay::IsMaster());
    EXPECT_EQ(Scenes::FindAll<Pickups>().size(), 1u);
}

TEST_F(GuestTests, BlocksSoundLikeWhatTheyAreMadeOf) {
    Calls(anna, "TakeObjects", {std::string("[]"), std::vector<int>()}, Me());
    for (const auto& [id, stuff] : {std::pair{1, "wood"}, {6, "stone"}, {11, "metal"}}) {
        // The offset in z grows with the id, 1, 6 and 11 m, so the blocks don't stand in each
        // other.
        const Vector3 place = Life::Mine().body->Position() + Vector3(3, 0, float(id));
        SceneObjectInstantiater::Instance->AddInSceneObjList(id, place, {}, TYPEOBJECT::BUILD);
        RunFrames(2);
        EXPECT_TRUE(IsHeard(std::string("things/block/place-") + stuff));
    }
}

TEST_F(GuestTests, WhatStoodBeforeHeCameIsNotBuiltBeforeHisEyes) {
    const Vector3 near = Life::Mine().body->Position() + Vector3(3, 0, 0);
    const std::vector<CustomMapObjectInstantiator::DataForUpdate> built{{near.x, near.y, near.z, 0, 1, hers + 1}};
    Calls(anna, "TakeObjects", {Json::Write(built), std::vector<int>()}, Me());
    EXPECT_EQ(Things().size(), 2u);
    EXPECT_FALSE(IsHeard("things/block/place-wood"));
}

TEST_F(GuestTests, AWallOfTheMapBreaksForAll) {
    Calls(anna, "TakeObjects", {std::string("[]"), std::vector<int>()}, Me());
    const Ref<BuildInGameDamage> wall = Scenes::FindFirst<BuildInGameDamage>();
    const float life = GameData::Number("BuildElement_1", "HP");
    EXPECT_GE(wall->Life(), life);
    // Starts 2 m before the wall and goes 4 m forward through it, since the damage needs a real
    // point of impact.
    const std::vector<Hit> hits =
        Physics::RayAll(wall->Object()->Position() + Vector3(0.5f, 1, -2), Vector3::Forward, 4);
    ASSERT_FALSE(hits.empty());
    // Three times the number of the table, because the wall may have more life than that.
    wall->TakeDeflectDamage(3 * life, Relay::LocalPlayer(), hits[0], "Weapon_23");
    Run(0.1);
    EXPECT_TRUE(Things().empty());
    Listen();
    ben.client->JoinRoom("shed");
    Calls(ben, "TellObjects", {}, Me());
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[1].As<std::vector<int>>(), std::vector<int>{0});
}

// Their effects are made for walls, and lie or lean with the block.
TEST_F(GuestTests, BlocksOfTheMapBreakLikeThoseThatAreBuiltInBattle) {
    for (const char* const number : {"1", "2", "3"}) {
        const Pose built = BuildGrid::Upright(std::string("BuildInGameElement_") + number, {});
        EXPECT_EQ(BuildGrid::Upright(std::string("BuildElement_") + number, {}), built) << number;
    }
}

// A tower of 14 m beside the wall.
struct TowerGuests : GuestTests {
    static UserMaps::Map WithTower() {
        UserMaps::Map map = Finished();
        auto& tower = map.products.emplace_back();
        tower.id = 20;
        tower.pX = 8;
        return map;
    }
    TowerGuests() : GuestTests(WithTower()) {}
};

TEST_F(TowerGuests, StandStillOnWhatIsShotAt) {
    Calls(anna, "TakeObjects", {std::string("[]"), std::vector<int>()}, Me());
    // Looks straight down from 50 m to find the roof, whatever its exact height.
    const std::optional<Hit> top = Physics::Ray({8, 50, 0}, -Vector3::Up);
    ASSERT_TRUE(top && top->point.y > 10);
    const Ref<SceneObject> me = Life::Mine().body;
    me->SetPosition(top->point);
    Run(1);
    Things().at(1).place->Get<BuildInGameDamage>()->TakeDeflectDamage(5, Relay::LocalPlayer(), *top, "Weapon_23");
    // Looked at frame by frame, for a short drop could be over by the end.
    for (int i = 0; i < 20; i++) {
        RunFrames(1);
        EXPECT_NEAR(me->Position().y, top->point.y, 0.05f);
    }
}

TEST_F(GuestTests, TheCornerMapHasAlsoWhatWasBuiltJustBeforeADeath) {
    Run(3);
    const Ref<TextureWidget> map = MinimapController::instance->Object()->GetBelow<TextureWidget>();
    // A white picture is put in place of the map: as long as it is there, nothing has been drawn
    // anew.
    const Texture before(8, 8, Color::White);
    map->SetTexture(before);
    Run(2);
    EXPECT_EQ(map->Texture(), before) << "nothing is new";
    Builds(1, {0, 0, -12});
    // He dies in the same moment, before the map is drawn again, so the drawing must be made up
    // after he comes back.
    PlayerManager_2::Mine()->GetDamage(1000, 0, "");
    Run(1);
    ASSERT_TRUE(Life::Mine().isOver);
    Events::BroadcastString("Replay");
    Run(3);
    EXPECT_NE(map->Texture(), before);
}

TEST_F(GuestTests, WhoDiesComesBackOnHisSideAndNothingIsWonOrLost) {
    EXPECT_FALSE(DisconnectAFKController::MayWait());
    anna.client->LeaveRoom();
    EXPECT_TRUE(DisconnectAFKController::MayWait()) << "somebody may come yet";
    const int rating = RatingController::Instance().PlayerRating();
    PlayerManager_2::Mine()->GetDamage(1000, 0, "");
    Run(1);
    EXPECT_TRUE(Life::Mine().isOver);
    Run(BattleController::RespawnTimeDefault() + 6);
    EXPECT_FALSE(Life::Mine().isOver);
    EXPECT_NEAR(std::abs(Life::Mine().body->Position().z), 20, 1);
    EXPECT_TRUE(BattleController::IsBattleActive());
    ExitBattlePanel::ExitBattle();
    EXPECT_EQ(RatingController::Instance().PlayerRating(), rating);
}

TEST_F(GuestTests, TheLastOneReadsThatTheRoomEndsWithHim) {
    MenuEvents::OpenMenuEvent(MenuType::ExitBattle);
    // Compares the label with the translation of the key after two frames, in which the window can
    // notice who came or left.
    const auto reads = [](const char* text) {
        RunFrames(2);
        return Scenes::Find("text")->Get<Label>()->Text() == Localization::Text(text);
    };
    EXPECT_TRUE(reads("leave.text.friendly"));
    anna.client->LeaveRoom();
    EXPECT_TRUE(reads("leave.text.last"));
    ben.client->JoinRoom("shed");
    EXPECT_TRUE(reads("leave.text.friendly"));
    // Now the player is the one who is gone; that he sees no others must not be taken for being
    // the last.
    Relay::Disconnect();
    mine.Leave();
    EXPECT_TRUE(reads("leave.text.friendly")) << "Ben is still there";
}

// A second place to begin for each side.
static UserMaps::Map Roomy() {
    UserMaps::Map map = Finished();
    // Walks through a second copy, since adding to map.spec while walking through it would make
    // its iterators invalid.
    for (const auto& point : Finished().spec) map.spec.emplace_back(point).pX = 8;
    return map;
}
struct LateGuests : GuestTests {
    LateGuests() : GuestTests(Roomy()) {}
};

TEST_F(LateGuests, DontBeginInsideWhoeverStandsThere) {
    const Vector3 begun = Life::Mine().body->Position();
    const std::string state = Packed(std::string_view(Packed(PlayerState{.position = begun})));
    anna.Say(Packed(ToRooms::State, Relay::Clock(), std::vector<StateOfView>{{hers, state}}));
    Run(0.3);
    const Vector3 place = Life::Mine().body->Position();
    // The two places of a side lie 8 m apart in x and share z, so he has moved over but stays on
    // his side.
    EXPECT_NEAR(std::abs(place.x - begun.x), 8, 0.1f);
    EXPECT_NEAR(place.z, begun.z, 0.1f);
}

TEST_F(GuestTests, WhoIsLeftHasSomebodyToFight) {
    RoomGame cleo{lobby, "4"};
    const auto joins = [](RoomGame& who, int team) {
        who.client->JoinRoom("shed");
        who.client->SetMyProperties({{"Team", team}});
    };
    const auto myTeam = [&] { return anna.client->Find(Me())->Properties().Get<int>("Team"); };  // as others see it
    const float side = Life::Mine().body->Position().z;
    Relay::LocalPlayer()->SetProperties({{"Team", 1}});
    anna.client->SetMyProperties({{"Team", 1}});
    joins(cleo, 2);
    joins(ben, 1);
    // Three are left on team 1 and nobody on team 2; the last to come has to change.
    cleo.client->LeaveRoom();
    Run(0.1);
    EXPECT_EQ(myTeam(), 1) << "Ben came last, so he goes over";
    // Now Anna and the player are left, both on team 1, and he came after her.
    ben.client->LeaveRoom();
    Run(0.1);
    EXPECT_EQ(myTeam(), 2);
    EXPECT_NEAR(Life::Mine().body->Position().z, -side, 1);
    EXPECT_EQ(Scenes::Find("start text")->Get<Label>()->Text(), Localization::Text("hud.moved"));

    // Three against one: the next who comes back to life goes over.
    joins(cleo, 2);
    joins(ben, 2);
    Run(6);  // nobody can hurt him so soon
    EXPECT_EQ(myTeam(), 2);
    PlayerManager_2::Mine()->GetDamage(1000, 0, "");
    Run(0.1);
    Events::BroadcastString("Replay");
    Run(0.1);
    EXPECT_EQ(myTeam(), 1);
    EXPECT_NEAR(Life::Mine().body->Position().z, side, 1);
}

// The player opens a room on his map, or comes into that of somebody else, as the services answer.
struct BuiltRooms : LoggedInWorld {
    Lobby lobby{[] { return 100 + Time::Real(); }};
    RoomGame anna{lobby, "1"};
    // Made last in the constructor, after the name and level of the player have been set.
    std::unique_ptr<RoomGame> me;

    BuiltRooms() {
        LoadPanelTables();
        UserData::Level = 12;
        UserData::Name = "Juniper";
        SignInNowhere(2);
        UserMaps::SetMaps({Finished()});
        me = std::make_unique<RoomGame>(lobby, "2", RoomGame::OfThisMachine);
    }
    ~BuiltRooms() override { Relay::SetOffline(true); }
    static std::string Stored(const UserMaps::Map& map) {
        return Answers::With(R"({"Error":0,"MapName":"Shed","Value":")" + SharedMap::Pack(map) + "\"}");
    }
    void Open(const RelayProperties& changes = {}) {
        // Level 60 is far above the player's own, which must not keep him out. The number of the
        // map isn't among the listed keys, so the list of rooms doesn't tell it.
        RoomOptions options{.name = "hers",
            .maxPlayers = 10,
            .properties = {{"Invis", false}, {"Mode", 4}, {"Level", 60}, {"RoomRate", 9000},
                {"Map", std::string("Shed")}, {"IsCustomMap", true}, {"BuildedMapID", int64_t(7)}},
            .listedKeys = {"Invis", "Mode", "Level", "RoomRate", "Map", "IsCustomMap"}};
        options.properties.Merge(changes);
        anna.client->CreateRoom(options);
        lobby.TellOfRooms();
    }
    static bool IsFighting() {
        return RunUntil([] { return Scenes::Active().Name() == "Builder" && Life::Mine().body; });
    }
};

TEST_F(BuiltRooms, TheMapIsStoredForWhoeverComes) {
    // The answers go out in this order: the first gives the stored map the number 77, which the
    // room must then carry.
    Answers services({Answers::With(R"({"Error":0,"Value":77})"), Stored(Finished())});
    DAL::Settings::SetWebHost(services.url);
    RelayController::CreateRoom(int(GameMode::TeamBattle), "Builder", 6, "Juniper", "");
    ASSERT_TRUE(IsFighting());
    EXPECT_EQ(RoomValues::GetRoomLong("BuildedMapID"), 77);
    EXPECT_FALSE(MapRating::IsWanted()) << "it is his own";
    lobby.TellOfRooms();
    ASSERT_EQ(anna.client->Rooms().size(), 1u);
    EXPECT_EQ(anna.client->Rooms()[0].properties.Get<std::string>("Map"), "Shed");

    // The player leaves, and it goes on for the others.
    anna.client->JoinRoom("Juniper");
    RelayController::DisconnectFromRelay("he has seen enough");
    lobby.TellOfRooms();
    EXPECT_EQ(anna.client->Room()->properties.Get<bool>("Invis"), false);
}

TEST_F(BuiltRooms, EverybodyMayComeWhateverHisLevel) {
    UserData::Level = 1;
    Open();
    EXPECT_EQ(RoomFilter::RoomsToChoose(4).size(), 1u);
    Answers services({Stored(Finished()), Answers::With(R"({"Error":214})")});
    DAL::Settings::SetWebHost(services.url);
    RelayController::JoinRoom("hers", 4, false);
    ASSERT_TRUE(IsFighting());
    EXPECT_EQ(Maps::PlacesHere("Spawn_A").size(), 1u);
    EXPECT_EQ(Relay::Room()->name, "hers");

    MenuEvents::OpenMenuEvent(MenuType::ExitBattle);
    Run(0.1);
    Scenes::Find("rate")->Get<MapRating>()->Vote(4);
    const Ref<Label> answer = Scenes::Find("rate question")->Get<Label>();
    EXPECT_TRUE(RunUntil([&] { return answer->Text() == Localization::Text("0188"); }))
        << "a vote that is refused thanks nobody";

    // Two services: the first vote is refused after 300 ms, the second accepted at once. The
    // refusal of the vote for 2 arrives last and must not take back the thanks for 5.
    const Answers slow({Answers::With(R"({"Error":214})")}, std::chrono::milliseconds(300));
    const Answers quick({Answers::With(R"({"Error":0})")});
    const auto vote = [](const Answers& to, int stars) {
        DAL::Settings::SetWebHost(to.url);
        Scenes::Find("rate")->Get<MapRating>()->Vote(stars);
        RunFrames(2);
    };
    vote(slow, 2);
    vote(quick, 5);
    // 100 times 5 ms are at least 500 ms of real time, enough for the slow answer to arrive.
    for (int i = 0; i < 100; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        RunFrames(1);
    }
    EXPECT_EQ(answer->Text(), Localization::Text("leave.rate.thanks")) << "only the last one counts";
    EXPECT_FALSE(MapRating::IsWanted()) << "he has said it";
}

TEST_F(BuiltRooms, OneRoomWithoutItsMapLocksNobodyOut) {
    RoomGame ben{lobby, "3"};
    const RelayProperties usual{{"Invis", false}, {"Mode", 4}, {"Map", std::string("Shed")}, {"IsCustomMap", true},
        {"BuildedMapID", int64_t(7)}};
    for (const auto& [host, name] : {std::pair{&anna, "hers"}, {&ben, "his"}})
        host->client->CreateRoom({.name = name,
            .maxPlayers = 10,
            .properties = usual,
            .listedKeys = {"Invis", "Mode", "Map", "IsCustomMap"}});
    lobby.TellOfRooms();
    // The first room asked has no map, whichever of the two that is; the next answer belongs to
    // the other one.
    Answers services({Answers::With(R"({"Error":214})"), Stored(Finished())});
    DAL::Settings::SetWebHost(services.url);
    RelayController::JoinMap(4, true);
    ASSERT_TRUE(IsFighting()) << "in the room that chance chose second";
}

TEST_F(BuiltRooms, NobodyIsLedOntoAMapThatCantBePlayed) {
    UserMaps::Map nowhere = Finished();
    nowhere.spec.clear();
    Answers services({Stored(nowhere), Answers::With(R"({"Error":214})")});
    DAL::Settings::SetWebHost(services.url);
    const RelayProperties none, ofAnotherMode{{"Mode", 7}};
    const RelayProperties onTheHarbor{{"IsCustomMap", false}, {"Map", std::string("ClashTavrin")}};
    // none stands twice because there are two answers: a map without a place to begin, and an
    // error. The other two rooms differ in their own properties.
    for (const RelayProperties& changes : {none, none, ofAnotherMode, onTheHarbor}) {
        Open(changes);
        std::string why;
        RelayController::JoinOnly("hers", 4, [&](const std::string& told) { why = told; });
        ASSERT_TRUE(RunUntil([&] { return !why.empty(); }));
        EXPECT_FALSE(Relay::Room());
        // Empties the room, so that the next turn can open one under the same name.
        anna.client->LeaveRoom();
        Run(3);
    }
}

TEST_F(GuestTests, WhoHasLostTheOthersComesBackAsHeWas) {
    // Kills, deaths and team must outlast the break, but Defeated must not: he comes back alive.
    Relay::LocalPlayer()->SetProperties({{"Team", 2}, {"Kills", 4}, {"Deaths", 3}, {"Defeated", true}});
    Run(0.5);
    App::Focus(false);
    Relay::Disconnect();
    mine.Leave();
    Run(0.5);
    RoomGame again{lobby, "2", RoomGame::OfThisMachine};
    Run(3);
    EXPECT_FALSE(Relay::Room()) << "nobody looks";
    App::Focus(true);
    ASSERT_TRUE(RunUntil([] { return bool(Relay::Room()); })) << Scenes::Active().Name();
    Run(1);
    EXPECT_EQ(Relay::Room()->name, "shed");
    EXPECT_EQ(Scenes::Active().Name(), "Builder");
    ASSERT_TRUE(PlayerManager_2::Mine());
    // One figure each for him and Anna; a third would be his old one.
    EXPECT_EQ(Scenes::FindAll<PlayerManager_2>().size(), 2u) << "Anna is there too";
    EXPECT_FALSE(Life::Mine().isOver);
    // Anna's list ends with whoever came last, which is he after his return.
    const auto he = anna.client->Players().back()->Properties();
    EXPECT_EQ(he.Get<int>("Team"), 2);
    EXPECT_EQ(he.Get<int>("Deaths"), 3);
    EXPECT_EQ(he.Get<bool>("Defeated"), false);
    EXPECT_EQ(Scenes::Find("kills")->GetBelow<Label>()->Text(), "4");
}
