/*
 * Checks the raid's level against the navigation mesh of its map, and the gate that answers to a
 * rescue. The first test gathers places from the loaded scene and asks which of them can't be
 * reached from the spawn point. The second drives the SavePeople of one gate from idle to begun to
 * left, and measures how far apart its two halves stand.
 */
#include "Engine/Models/ModelData.h"
#include "Engine/Navigation/Traps.h"
#include "GameWorld.h"
#include "Hostage.h"
#include "RescueGate.h"
#include "Soldier.h"

struct RaidPlace : GameWorld {};

// People and soldiers run on foot: whatever they stand on or run to must be a place that the player gets to as well.
TEST_F(RaidPlace, EverybodyStandsAndRunsWhereOneCanWalk) {
    Scenes::Load("Mission1");
    RunFrames(2);
    const ModelData* const map = ModelData::Find("raid");
    const auto start = std::ranges::find(map->points, "Spawn", &ModelData::Point::name);
    ASSERT_NE(start, map->points.end());
    const auto rescues = Scenes::FindAll<SavePeople>();
    ASSERT_EQ(rescues.size(), 3u);
    for (const Ref<SavePeople>& rescue : rescues) {
        std::vector<Vector3> places;
        for (const Ref<Hostage>& somebody : rescue->Object()->GetAllBelow<Hostage>())
            places.push_back(somebody->Object()->Position());
        places.push_back(rescue->Object()->GetBelow<Soldier>()->Object()->Position());
        // Both children hold their way points as children of their own, so a further kind of way
        // would have to be named here to be checked.
        for (const char* const ways : {"Ways", "Rounds"})
            for (int i = 0; i < rescue->Object()->Child(ways)->ChildCount(); i++)
                places.push_back(rescue->Object()->Child(ways)->Child(i)->Position());
        // With no places gathered nothing could be out of reach, and the check below would pass
        // without having looked at a way point.
        EXPECT_GT(places.size(), 12u);
        EXPECT_TRUE(OutOfReach(*NavigationMesh::Find("raid"), start->pose.position, 0.8f, places).empty())
            << rescue->Object()->Name();
    }
}

TEST_F(RaidPlace, AGateOpensWhenPeopleAreNotFoughtForAnyMore) {
    Write("Gate.xml",
        R"(<object><SavePeople/><RescueGate rescue="."/><object name="Left" position="1 0 0"/><object name="Right" position="-1 0 0"/></object>)");
    const Ref<SceneObject> gate = Copy("Gate");
    // The halves start at x 1 and -1, so a closed gate measures 2, and an open one 5.8.
    const auto opening = [&] { return gate->Child("Left")->Position().x - gate->Child("Right")->Position().x; };
    Run(1);
    EXPECT_FLOAT_EQ(opening(), 2) << "nothing has begun";
    gate->Get<SavePeople>()->StartMission();
    Run(1);
    EXPECT_FLOAT_EQ(opening(), 2);
    gate->Get<SavePeople>()->LeaveMission();
    Run(5);
    EXPECT_NEAR(opening(), 5.8f, 0.01f);
}
