/*
 * Builds a small map in memory, hands it to BuiltMap::Bring and asks it the same things as any
 * other map: where players begin, where the totem stands, how one walks round its walls and how
 * dark its rooms are. Tests change built first and then call Open, which brings the map before it
 * puts a model and surroundings of that name into the scene.
 */
#include "BuiltMap.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Rooms/Relay.h"
#include "Maps.h"
#include "Tests/World.h"
#include "Tools/Panels/PanelTables.h"

// A wall across the way of a map that a player has built, and a place to begin at behind it.
struct BuiltMapTests : World {
    UserMaps::Map built;

    BuiltMapTests() {
        LoadPanelTables();
        built.terrain = built.material = built.sky = 1;
        for (int i = -1; i <= 1; i++) AddBlock(1, {float(i) * 3, 0, 0});
        built.spec.emplace_back();
        built.spec.back().SetName("Respawn_Blue");
        built.spec.back().pZ = 5;
    }
    void AddBlock(int id, const Vector3& place) {
        auto& block = built.products.emplace_back();
        block.id = id;
        block.pX = place.x;
        block.pY = place.y;
        block.pZ = place.z;
    }
    void Open() {
        BuiltMap::Bring(built);
        const Ref<SceneObject> map = Make("Map");
        map->Add<Model>()->SetPath(BuiltMap::Name);
        map->Add<Surroundings>()->map = BuiltMap::Name;
    }
};

TEST_F(BuiltMapTests, IsAskedLikeAnyOther) {
    AddBlock(987654, {});  // from a newer game
    Open();
    ASSERT_EQ(Maps::PlacesHere("Spawn_A").size(), 1u);
    // The mark is called Respawn_Blue in the built map, yet it answers to Spawn_A, at the pZ of 5
    // that the constructor gave it.
    EXPECT_EQ(Maps::PlacesHere("Spawn_A")[0].position, Vector3(0, 0, 5));
    EXPECT_FALSE(ModelData::Find(BuiltMap::Name)->bounds.empty());
}

TEST_F(BuiltMapTests, TheTotemStandsAtItsMark) {
    built.spec.emplace_back().SetName("CapturePoint");
    built.spec.back().pX = 4;
    Open();
    Relay::SetOffline(true);
    const Ref<SceneObject> totem = Copy("CapturePoint/Totem");
    RunFrames(2);
    EXPECT_EQ(totem->Position(), Vector3(4, 0, 0));
}

TEST_F(BuiltMapTests, OneFindsTheWayRoundItsWalls) {
    Open();
    const Ref<NavigationAgent> agent = Make("Agent")->Add<NavigationAgent>();
    agent->baseOffset = 0;
    agent->Object()->SetPosition({0, 0, -3});
    agent->SetDestination({0, 0, 3});
    for (int i = 0; i < 1000 && !agent->CanArrive(); i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));  // other threads look where one can walk
        RunFrames(1);
    }
    ASSERT_TRUE(agent->CanArrive());
    // Straight through the wall it would be 6 meters, from z = -3 to 3; more than 8 proves that
    // the way leads round.
    EXPECT_GT(agent->RemainingDistance(), 8);
}

TEST_F(BuiltMapTests, ItIsDarkerUnderARoof) {
    constexpr int floor = 2, roof = 4;
    for (const float x : {1.5f, 4.5f}) {
        AddBlock(floor, {x, 0.05f, 10.5f});
        AddBlock(roof, {x, 3, 10.5f});
    }
    Open();
    const std::vector<ModelData::Room>& rooms = ModelData::Find(BuiltMap::Name)->rooms;
    ASSERT_EQ(rooms.size(), 1u);
    EXPECT_LT(rooms[0].ambient, 1);
    // The tiles reach 1.5 beyond their centers: 4.5 + 1.5 = 6 and 10.5 + 1.5 = 12, while the
    // height is that of the roof. Both pairs touch, so they make a single room.
    EXPECT_EQ(rooms[0].highest, Vector3(6, 3, 12));
}
