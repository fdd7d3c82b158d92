/*
 * Bakes a small level of boxes into a navigation mesh and checks how agents find their way on it.
 * The fixture stores the baked mesh under a map name, names that map in the scene and sets up the
 * same boxes as colliders, so that way finding and physics share one geometry. Agent tests give a
 * destination, let time pass with Run and then measure where the feet are. The tests of traps,
 * reach and falls bake small meshes of their own and ask them directly, without agents.
 */
#include "Engine/Content/Resources.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Navigation/Baking/NavigationBaker.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Navigation/Traps.h"
#include "Engine/Navigation/WayFinder.h"
#include "Tests/World.h"

namespace {
    // A floor with a wall across it, whose doorway is as narrow as
    // doors get; stairs to a stage; a pillar that nobody gets on.
    const std::vector<std::pair<Vector3, Vector3>>& Boxes() {
        // Made once and kept behind a reference, so the vector is not destroyed at exit and what
        // Boxes returns stays valid as long as the program runs.
        static const auto& boxes = *[] {
            // The two pieces of wall end at z -0.5 and 0.5, which leaves a doorway 1 m wide in the
            // middle.
            auto* all = new std::vector<std::pair<Vector3, Vector3>>{
                {{0, -0.5f, 0}, {40, 1, 20}},
                {{0, 1.5f, -5.25f}, {0.3f, 3, 9.5f}},
                {{0, 1.5f, 5.25f}, {0.3f, 3, 9.5f}},
                {{15, 1, 5}, {6, 2, 6}},
                {{10, 2, -6}, {2, 4, 2}},
            };
            // Gives steps at x 10.5, 11.1 and 11.7 with tops at 0.5, 1 and 1.5. The last ends at x
            // 12, just where the stage with its top at 2 begins.
            for (int i = 1; i < 4; i++)
                all->push_back({{12 - 0.6f * (3.5f - float(i)), 0.25f * float(i), 5}, {0.6f, 0.5f * float(i), 2}});
            return all;
        }();
        return boxes;
    }

    NavigationMesh::Data Bake(const std::vector<std::pair<Vector3, Vector3>>& boxes) {
        ModelData map;
        map.parts.resize(1);
        for (const auto& [middle, size] : boxes) map.boxes.push_back({0, {middle, {}, Vector3::One}, size});
        const NavigationBaker baker(map);
        std::vector<std::string> squares;
        // The squares are joined by their order, so they are gathered by rising index.
        for (size_t i = 0; i < baker.Squares(); i++) squares.push_back(baker.Bake(i));
        return baker.Join(squares);
    }

    // Drives an agent as fighters do: a heavy body, and everything said anew in each frame.
    class Driver : public Component {
    public:
        Vector3 destination;

    private:
        void OnFrame() override {
            const Ref<NavigationAgent> agent = Object()->Get<NavigationAgent>();
            // The physics body decides where the object is, and the agent is told so before it
            // plans on.
            agent->SetNextPosition(Object()->Position());
            agent->SetDestination(destination);
            agent->SetStopped(false);
        }
        DESCRIBE(Driver, (Component), (destination))
    };

    struct NavigationTests : World {
        NavigationTests() {
            // The static makes the baking happen once, for the first test that runs; later ones
            // use the same mesh.
            static const bool baked = [] {
                // An empty file is put in place first; the baked mesh is then written over it at
                // the path that Resources::Find gives.
                Write("Maps/test-stage.navigation", "");
                Bake(Boxes()).Write(Resources::Find("Maps/test-stage", ".navigation"));
                // From now on it is known, also when the file has gone
                return NavigationMesh::Find("test-stage") != nullptr;
            }();
            EXPECT_TRUE(baked);
            Make("Map")->Add<Surroundings>()->map = "test-stage";
            for (const auto& [middle, size] : Boxes()) {
                const auto box = Make("Box");
                box->SetPosition(middle);
                box->Add<BoxCollider>()->SetSize(size);
            }
        }
        static Ref<NavigationAgent> MakeAgent(const Vector3& feet) {
            const auto object = Make("Agent");
            // An object's position is 1 m above its feet. FeetOf takes that metre off again, and
            // destinations are given at the same height.
            object->SetPosition(feet + Vector3::Up);
            return object->Add<NavigationAgent>();
        }
        static Vector3 FeetOf(const Ref<NavigationAgent>& agent) { return agent->Object()->Position() - Vector3::Up; }
    };
}

TEST_F(NavigationTests, AgentsGetThereHoweverTheyAreDriven) {
    // The first case is a straight 12 m, which take about 3.4 s at that speed, of the 5 s allowed.
    const struct {
        const char* what;
        Vector3 from, to;
        float seconds;  // that it takes at 3.5 m/s, with a little haste to spare
    } cases[] = {
        {"along", {-15, 0, -5}, {-3, 0, -5}, 5},
        {"through the doorway", {-5, 0, 4}, {5, 0, 4}, 5.5f},
        {"up the stairs", {5, 0, 5}, {15, 2, 5}, 4.5f},
        {"down from the stage", {17, 2, 5}, {19.3f, 0, 5}, 2.5f},
    };
    for (const auto& one : cases)
        for (const bool isDriven : {false, true}) {
            SCOPED_TRACE(one.what);
            SCOPED_TRACE(isDriven ? "driven in each frame" : "told once");
            const Ref<NavigationAgent> agent = MakeAgent(one.from);
            agent->SetDestination(one.to + Vector3::Up);
            EXPECT_TRUE(agent->CanArrive());
            if (isDriven) {
                agent->Object()->Add<CapsuleCollider>()->SetRadius(0.4f);
                // Keeps the capsule upright; a body free to turn would tip over and take the
                // position off its place above the feet.
                agent->Object()->Add<Rigidbody>()->SetFrozenRotation(true);
                agent->Object()->Add<Driver>()->destination = one.to + Vector3::Up;
            }
            Run(one.seconds);
            EXPECT_LT(agent->RemainingDistance(), 0.3f);
            EXPECT_LT(Vector3::Distance(FeetOf(agent), one.to), 0.3f);
            // The height is held to 1 cm, much closer than the distance, so an agent that hovers
            // or sinks in fails even where it has arrived.
            EXPECT_NEAR(FeetOf(agent).y, one.to.y, 0.01f);
            // The next round starts from the same place, so this agent must be gone at once.
            agent->Object()->DestroyNow();
        }
}

TEST_F(NavigationTests, WhoCantArriveGoesAsNearAsHeCanAndSaysSo) {
    const Ref<NavigationAgent> agent = MakeAgent({5, 0, 0});
    agent->SetDestination({10, 5, -6});  // on the pillar
    EXPECT_FALSE(agent->CanArrive());
    // Asked before any frame has run: the way is known as soon as the destination is set.
    EXPECT_GT(agent->RemainingDistance(), 2);
    Run(4);
    EXPECT_LT(agent->RemainingDistance(), 0.3f);
    // The remaining distance counts to the nearest ground he can reach, so it goes to zero while
    // the pillar, 1 m from its middle to each side, still keeps him off.
    EXPECT_LT(Vector3::Distance(FeetOf(agent), {10, 0, -6}), 2.2f);

    // Where there is no ground far and wide, nobody goes on to the former destination.
    agent->SetDestination({-15, 1, 0});
    Run(1);
    agent->SetDestination({900, 1, 0});
    Run(0.5);
    const Vector3 place = FeetOf(agent);
    Run(1);
    EXPECT_LT(Vector3::Distance(FeetOf(agent), place), 0.1f);
    EXPECT_FALSE(agent->CanArrive());
    // Zero here means that there is no way at all. Whoever wants to know about arrival must ask
    // CanArrive as well.
    EXPECT_EQ(agent->RemainingDistance(), 0);
}

TEST_F(NavigationTests, AgentsPassEachOtherInADoorway) {
    std::vector<Ref<NavigationAgent>> agents;
    for (int i = 0; i < 6; i++) {
        // The whole division pairs them up: 0 and 1 get z -1.5, 2 and 3 get 0, 4 and 5 get 1.5.
        // Even ones start at x -4 and odd ones at 4, so each pair swaps sides through the one
        // doorway.
        const float side = i % 2 ? 1 : -1, z = float(i / 2) * 1.5f - 1.5f;
        agents.push_back(MakeAgent({4 * side, 0, z}));
        agents.back()->SetDestination({-4 * side, 1, z});
    }
    Run(10);
    for (const auto& agent : agents) EXPECT_LT(agent->RemainingDistance(), 1);
}

TEST_F(NavigationTests, AnAgentFollowsWhoeverRunsAhead) {
    const Ref<NavigationAgent> agent = MakeAgent({-15, 0, -5});
    // With 0.05 m in each frame of 0.02 s the target reaches z 0 at x -2, just before the doorway,
    // and ends at x 7.95. The way is set anew 400 times without the agent falling behind.
    for (int i = 0; i < 400; i++) {
        // 2.5 m/s, through the doorway
        agent->SetDestination({-12 + 0.05f * float(i), 1, i < 200 ? -5 + 0.025f * float(i) : 0.f});
        RunFrames(1);
    }
    EXPECT_LT(Vector3::Distance(agent->Object()->Position(), agent->Destination()), 1);
}

TEST_F(NavigationTests, AStoppedAgentStandsAndAWarpedOneGoesOnFromThere) {
    const Ref<NavigationAgent> agent = MakeAgent({-15, 0, 0});
    agent->SetDestination({-5, 1, 0});
    Run(1);
    agent->SetStopped(true);
    // Leaves a moment to come to a halt before the place is noted.
    Run(0.1);
    const Vector3 place = FeetOf(agent);
    Run(1);
    EXPECT_LT(Vector3::Distance(FeetOf(agent), place), 0.01f);

    // A place far from the present one is a warp: onto the stage, 1 m above its top. The
    // destination from before still holds.
    agent->SetNextPosition({15, 3, 5});
    agent->SetStopped(false);
    EXPECT_EQ(agent->NextPosition(), (Vector3{15, 3, 5}));
    EXPECT_GT(agent->RemainingDistance(), 20);
    Run(1);
    // One second at 3.5 m/s leads from x 15 to about 11.5, so it set out from the new place.
    EXPECT_GT(FeetOf(agent).x, 11);
}

TEST_F(NavigationTests, ATrapIsWhereOneCantJumpOut) {
    // A floor between two lower ones: 0.7 m and 0.9 m.
    const NavigationMesh mesh(
        Bake({{{0, -0.5f, 0}, {20, 1, 20}}, {{-15, -1.2f, 0}, {10, 1, 20}}, {{15, -1.4f, 0}, {10, 1, 20}}}));
    // The floors meet at x 10, so an edge of 100 lets all the ground count and one of 10 leaves
    // out the right floor.
    const auto find = [&](float jump, float edge) {
        return Trap::Find(mesh, {}, jump, [edge](const Vector3& place) { return place.x < edge; });
    };
    const std::vector<Trap> traps = find(0.8f, 100);
    ASSERT_EQ(traps.size(), 1);
    EXPECT_NEAR(traps[0].place.x, 15, 2);
    // The right floor has 10 by 20 m, 200 in all, and the mesh keeps some way off the borders. A
    // jump of 0.8 clears the 0.7 of the left floor, but not the 0.9 here.
    EXPECT_NEAR(traps[0].size, 180, 20);
    EXPECT_TRUE(find(1, 100).empty());
    EXPECT_TRUE(find(0.8f, 10).empty()) << "nobody gets there";
}

TEST_F(NavigationTests, WhatLiesOnATableIsInReachAndWhatLiesOnALedgeIsNot) {
    // A floor with a table, a step of 0.7 m and one of 0.9 m.
    const NavigationMesh mesh(Bake({{{0, -0.5f, 0}, {20, 1, 20}}, {{-5, 0.45f, 0}, {1, 0.9f, 2}},
        {{0, 0.35f, 8}, {8, 0.7f, 4}}, {{0, 0.45f, -8}, {8, 0.9f, 4}}}));
    const Vector3 table{-5, 0.9f, 0}, low{0, 0.7f, 8}, high{0, 0.9f, -8}, air{5, 3, 0};
    // Table and ledge are equally high, but the table's middle is 0.5 m from open floor and the
    // ledge's is 2 m from its near side. What is returned keeps the order of the question.
    EXPECT_EQ(OutOfReach(mesh, {5, 0, 0}, 0.8f, {table, low, high, air}), (std::vector<Vector3>{high, air}));
}

TEST_F(NavigationTests, WhoeverFallsFromTheSkyIsTrappedWhereNobodyWalksTo) {
    // A floor, a tower on it from which one falls 6 m, and a floor far away.
    const NavigationMesh mesh(
        Bake({{{0, -0.5f, 0}, {20, 1, 20}}, {{0, 3, 0}, {6, 6, 6}}, {{30, -0.5f, 0}, {10, 1, 20}}}));
    const auto find = [&](bool fromSky) {
        return Trap::Find(
            mesh, {-8, 0, 0}, 0.8f, [](const Vector3&) { return true; }, fromSky);
    };
    // Nobody can walk to the far floor, so it traps nobody until people may land there from above.
    // The tower is no trap either way, as one can drop from it.
    EXPECT_TRUE(find(false).empty());
    ASSERT_EQ(find(true).size(), 1);
    EXPECT_NEAR(find(true)[0].place.x, 30, 5);

    const WayFinder finder(mesh);
    const Vector3 top{0, 6, 0}, floor{-8, 0, 0};
    EXPECT_NEAR(finder.Landed(top).place.y, 6, 0.2f);
    EXPECT_TRUE(finder.Find(finder.Landed(top), floor).isWhole);
    // A fall leads one way: down from the tower is a whole way, back up is not.
    EXPECT_FALSE(finder.Find(finder.Landed(floor), top).isWhole);
}

// The library moves whoever leaps by the number that he has among its agents.
TEST_F(NavigationTests, ALeapIsNobodyElsesAndNobodyIsCaughtInIt) {
    const Vector3 stage{17, 2, 5}, edge{17.4f, 2, 5}, below{19.3f, 0, 5}, elsewhere{-15, 0, 0};
    // Ends the agent after 5 to 34 frames, one more each time, so that it vanishes at many
    // different points of its way down.
    for (int frames = 5; frames < 35; frames++) {
        SCOPED_TRACE(frames);
        const Ref<NavigationAgent> gone = MakeAgent(stage);
        gone->SetDestination(below + Vector3::Up);
        RunFrames(frames);
        gone->Object()->DestroyNow();
        // Made right after the other has gone, so it may be given the same number. It has no
        // destination and must not stir.
        const Ref<NavigationAgent> next = MakeAgent(elsewhere);
        RunFrames(10);
        EXPECT_LT(Vector3::Distance(FeetOf(next), elsewhere), 0.01f);
        next->Object()->DestroyNow();
    }
    const Ref<NavigationAgent> stopped = MakeAgent(edge);
    stopped->SetStopped(true);
    // Set while stopped: the agent must not leap from the edge now, yet must remember where to go
    // once it is released.
    stopped->SetDestination(below + Vector3::Up);
    Run(0.5);
    EXPECT_LT(Vector3::Distance(FeetOf(stopped), edge), 0.1f);
    stopped->SetStopped(false);
    Run(2);
    EXPECT_LT(Vector3::Distance(FeetOf(stopped), below), 0.3f);
}
