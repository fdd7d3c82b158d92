#include <gmock/gmock.h>

#include "BuildInGameDamage.h"
#include "BuilderController.h"
#include "CustomMapObjectInstantiator.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Json.h"
#include "Engine/Rooms/Arguments.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "PlayerManager_2.h"
#include "SharedMap.h"
#include "Tests/RoomGame.h"
#include "Tools/Panels/PanelTables.h"

using Marrow::Legacy::MapCraft::SpecialPoint;

// A wall in the middle, and a place to begin for each side.
static UserMaps::Map Finished() {
    UserMaps::Map map;
    map.terrain = map.material = map.sky = map.envir = 1;
    map.mapName = "Shed";
    map.SetFinished(true);
    map.products.emplace_back().id = 1;
    for (const auto& [kind, z] : {std::pair{SpecialPoint::Respawn_Blue, -20.f}, {SpecialPoint::Respawn_Red, 20.f}}) {
        auto& point = map.spec.emplace_back();
        point.id = int(kind), point.pZ = z;
    }
    return map;
}

struct SharedMapTests : World {};

TEST_F(SharedMapTests, WhatNoGameBuildsIsLeftOut) {
    const auto read = [](const UserMaps::Map& map) { return SharedMap::Read(SharedMap::Unpack(SharedMap::Pack(map))); };
    const std::optional<UserMaps::Map> same = read(Finished());
    ASSERT_TRUE(same);
    EXPECT_EQ(Json::Write(*same), Json::Write(Finished()));

    UserMaps::Map odd = Finished();
    for (int i = 0; i < 10'000; i++) odd.products.push_back(odd.products[0]);
    odd.products[1].id = 987654;
    odd.products[2].pX = 1e30f;
    odd.spec.resize(1000, odd.spec[0]);
    odd.spec[999].id = -5;
    const std::optional<UserMaps::Map> believed = read(odd);
    ASSERT_TRUE(believed);
    EXPECT_LE(believed->products.size(), 5000u);
    EXPECT_LE(believed->spec.size(), 20u);

    UserMaps::Map nowhere = Finished();
    nowhere.spec.erase(nowhere.spec.begin());
    EXPECT_FALSE(read(nowhere)) << "one side has no place to begin";
    const std::string broken = Json::Write(Finished()).replace(30, 3, "1e999");
    for (const std::string& text : {std::string(), std::string("{}"), std::string(100'000, '['), broken}) EXPECT_FALSE(SharedMap::Read(text));
    EXPECT_EQ(SharedMap::Unpack("no base64!"), "");
    EXPECT_EQ(SharedMap::Unpack(Bytes::ToBase64(Bytes::Compress(std::string(50 << 20, ' ')))), "") << "a little text that would fill the memory";
}

// Places the blocks of a map, as the map builder does.
struct Bricks : Component {
    void OnFirstRun() override {
        for (size_t i = 0; i < BuilderController::OfRoom->products.size(); i++) {
            const auto& product = BuilderController::OfRoom->products[i];
            const Ref<SceneObject> element = SceneObject::Make(product.Name());
            element->SetPosition({product.pX, product.pY, product.pZ});
            element->Add<BoxCollider>();
            BuilderController::onElementLoaded(int(i), element);
        }
        BuilderController::onMapLoaded();
    }
    DESCRIBE(Bricks, (Component), ())
};

// The player fights on a built map. Anna has been there before him, Ben comes later.
struct GuestTests : LoggedInWorld {
    static constexpr int registry = 2, hers = 1 << 16;
    Lobby lobby{[] { return 100 + Time::Real(); }};
    RoomGame anna{lobby, "1"}, mine{lobby, "2", RoomGame::OfThisMachine}, ben{lobby, "3"};
    std::vector<std::string> heard;  // calls, by Ben
    std::vector<Value> told;         // the last one's arguments

    GuestTests() {
        LoadPanelTables();
        ModeController::SetModeGame(int(GameMode::TeamBattle));
        anna.client->CreateRoom({.name = "shed", .maxPlayers = 10});
        const auto figure = [](int view, float z) {
            return Packed(ToRooms::Create, view, false, std::string_view(Packed(std::string("Player"), Vector3(0, 0, z), Quaternion(), std::vector<Value>())));
        };
        anna.Say(figure(hers, -10));
        Relay::JoinRoom("shed");
        ModeController::IsInBattle = true;
        BuilderController::OfRoom = Finished();
        Write("Scenes/Builder.xml",
            "<scene><object position='0 -0.5 0'><BoxCollider _size='100 1 100'/></object><object name='Builder'><NetworkBuilderController/><Bricks/></object></scene>");
        Scenes::Load("Builder");
        Run(0.3);
    }
    ~GuestTests() override { Relay::SetOffline(true); }
    void Calls(RoomGame& who, const std::string& operation, const std::vector<Value>& arguments, int to = 0) {
        who.Say(Packed(ToRooms::Call, to ? CallFor::One : CallFor::Others, to, registry, std::string_view(Packed(operation, arguments))));
        RunFrames(3);
    }
    void Builds(int number, const Vector3& place) { Calls(anna, "CreateOnOthers", {place, Quaternion(), 1, hers + number, int(TYPEOBJECT::BUILD), std::vector<int>()}); }
    static const auto& Things() { return SceneObjectInstantiater::Instance->Things(); }
    static int Me() { return Relay::LocalPlayer()->ActorNumber(); }
    void Listen() {
        ben.client->Reaches([this](ToGame message, PacketReader& content) {
            if (message != ToGame::Called) return;
            content.Take<int32_t>(), content.Take<int32_t>();
            PacketReader call(content.Take<std::string_view>());
            heard.push_back(call.Take<std::string>());
            told = call.Take<std::vector<Value>>();
        });
    }
};

TEST_F(GuestTests, WhoComesLaterSeesWhatTheOthersHaveBuiltAndBroken) {
    ASSERT_TRUE(SceneObjectInstantiater::Instance && GlobalVariables::myPlayer);
    EXPECT_EQ(Things().size(), 1u) << "the wall of the map";
    // While Anna's answer is on its way she breaks one block and builds another.
    Builds(3, {0, 0, -12});
    Calls(anna, "DestroyOnOthers", {hers + 1});
    std::vector<CustomMapObjectInstantiator::DataForUpdate> built{{3, 0, -9, 0, 1, hers + 1}, {6, 0, -9, 90, 2, hers + 2}};
    Calls(anna, "TakeObjects", {Json::Write(built), std::vector<int>{0}}, Me());
    EXPECT_THAT(Things(), testing::UnorderedElementsAre(testing::Key(hers + 2), testing::Key(hers + 3)));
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

TEST_F(GuestTests, HoursOfBuildingLeaveNothingBehind) {
    Calls(anna, "TakeObjects", {std::string("[]"), std::vector<int>()}, Me());
    for (int i = 0; i < 300; i++) {
        Builds(i + 1, {3, 0, -12});
        SceneObjectInstantiater::Instance->DestroyInScene(hers + i + 1);
        Calls(anna, "DestroyOnOthers", {hers + i + 1});  // she has broken it in the same moment
        Run(0.2);
    }
    Listen();
    ben.client->JoinRoom("shed");
    const int heardAtOnce = ben.heard;
    EXPECT_LT(heardAtOnce, 30);
    Calls(ben, "TellObjects", {}, Me());
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told[0].As<std::string>(), "[]");
    EXPECT_TRUE(told[1].As<std::vector<int>>().empty());
}
