/*
 * Lets figures fall and checks that they come to rest lying down, on stairs, a slope, flat ground
 * or the map. The constructor builds the surroundings, and Figure writes a template that joins a
 * ragdoll to an animated model and copies it into the world. The tests run a moment of animation
 * first, then call Fall and give the bodies time to settle. Sunk and PartOf look up single parts
 * of the body for the checks.
 */
#include "Engine/Engine.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Physics/Ragdoll.h"
#include "Tests/World.h"

// Figures beside stairs and a slope.
struct RagdollTests : World {
    RagdollTests() {
        Block({0, -0.5f, 0}, {60, 1, 60});
        // The tops rise from 0.5 to 2 in steps of 0.5, between z 3 and 7.
        for (int step = 0; step < 4; step++) Block({0, 0.25f + 0.5f * float(step), 3.5f + float(step)}, {40, 0.5f, 1});
        Block({0, 0, -4}, {40, 1, 6}, 25);
    }
    static void Block(const Vector3& middle, const Vector3& size, float slope = 0) {
        const Ref<SceneObject> block = Make("Block");
        block->SetPosition(middle);
        block->SetEulerAngles({slope, 0, 0});
        block->Add<BoxCollider>()->SetSize(size);
    }
    static Ref<Ragdoll> Figure(const std::string& model, const std::string& machine, const Vector3& place) {
        const std::string kind = machine == "runner" ? machine : "upright";
        Write("Test/" + model + ".xml",
            "<object><Ragdoll kind='" + kind + "'/><object template='Models/" + model + "'><Animator machine='" +
                machine + "'/></object></object>");
        return Copy("Test/" + model, place)->Get<Ragdoll>();
    }
    // Searches depth first, beginning with the object itself; the result is empty if nothing has
    // that name.
    static Ref<SceneObject> PartOf(const Ref<SceneObject>& object, const std::string& name) {
        if (object->Name() == name) return object;
        for (const Ref<SceneObject>& child : object->Children())
            if (const Ref<SceneObject> found = PartOf(child, name)) return found;
        return {};
    }
    // How deep the worst part of it is in what stands there.
    static float Sunk(const Ref<Ragdoll>& figure) {
        float deepest = 0;
        for (const char* const part : {"Body_Rotate", "Head_Rotate", "Knee_Right", "Elbow_Left", "Knee_Back_Left"}) {
            const Ref<SceneObject> object = Scenes::Find(figure->Object()->Name() + "/" + part);
            // The kinds differ in their parts, so what a figure lacks is passed over.
            if (!object) continue;
            // The ray starts 5 m above the part, so that it meets a surface the part has sunk
            // below. Ground at 0.5 over a part at 0.45 counts as 0.05; with no ground at all, 99
            // fails the check.
            const std::optional<Hit> ground = Physics::Ray(object->Position() + Vector3::Up * 5, -Vector3::Up, 20);
            deepest = std::max(deepest, ground ? ground->point.y - object->Position().y : 99);
        }
        return deepest;
    }
};

TEST_F(RagdollTests, LieStillOnWhateverIsBelow) {
    const std::pair<const char*, const char*> kinds[]{{"drifter", "suit"}, {"stoker", "stoker"}, {"runner", "runner"}};
    std::vector<Ref<Ragdoll>> all;
    for (int i = 0; i < 15; i++) {
        const auto& [model, machine] = kinds[i % 3];
        // Five start before the stairs, five before the slope and five on flat ground at z 12. As
        // the kinds change every figure, each five includes all three.
        all.push_back(Figure(model, machine, {float(i % 5) * 4 - 8, 0, i < 5 ? 2.f : i < 10 ? -0.4f : 12.f}));
        // Sunk finds parts by the figure's name, so the names must differ.
        all.back()->Object()->SetName("Figure" + std::to_string(i));
    }
    Run(0.1);
    for (size_t i = 0; i < all.size(); i++)
        all[i]->Fall({}, {0, 0, i < 5 ? 4.f : i < 10 ? -4.f : 1.f}, all[i]->Object()->Position() + Vector3::Up * 1.3f);
    Run(2.5);
    for (const Ref<Ragdoll>& one : all) {
        EXPECT_TRUE(one->LiesStill()) << one->Object()->Name();
        EXPECT_LT(one->Middle().y, 2.5f);
        EXPECT_LT(Sunk(one), 0.12f) << one->Object()->Name();
    }
    EXPECT_GT(all[0]->Middle().z, 2.5f) << "he was pushed that way";
    all[0]->Rise();
    // Rising brings the model back to where the figure was placed, z 2, although the body had come
    // to lie beyond 2.5.
    Run(0.1);
    EXPECT_NEAR(all[0]->Object()->GetBelow<Animator>()->Object()->Child("Player_Root")->Position().z, 2, 0.1f);
}

// Neither propped on their legs nor seated, whichever way they looked and from wherever they were hit.
TEST_F(RagdollTests, NobodyStaysOnHisFeet) {
    constexpr float upright = 60;  // degrees
    for (const auto& [model, machine] : {std::pair{"drifter", "suit"}, {"stoker", "stoker"}, {"runner", "runner"}}) {
        std::vector<Ref<Ragdoll>> all;
        for (int i = 0; i < 12; i++) {
            // Rows at z -12, -16 and -20 stand on the flat floor, clear of the slope.
            all.push_back(Figure(model, machine, {float(i % 4) * 4 - 8, 0, -12 - float(i / 4) * 4}));
            all.back()->Object()->SetEulerAngles({0, float(i) * 97, 0});
        }
        Run(0.1);
        for (size_t i = 0; i < all.size(); i++) {
            // Facing, direction, strength and height of the hit change at different paces. Figure
            // 3 looks to 291 degrees and is pushed towards 135 with 1.5, at 1.3 m.
            const Vector3 way = Quaternion::Euler(0, float(i) * 45, 0) * Vector3::Forward;
            all[i]->Fall(
                {}, way * (1.5f + float(i % 3)), all[i]->Object()->Position() + Vector3::Up * (i % 2 ? 1.3f : 0.6f));
        }
        Run(3);
        for (const Ref<Ragdoll>& one : all) {
            EXPECT_GT(Vector3::Angle(PartOf(one->Object(), "Body_Rotate")->Up(), Vector3::Up), upright) << model;
            // The next kind uses the same places, so these have to be gone first.
            one->Object()->DestroyNow();
        }
    }
}

// As whoever is shot on his way from the carrier.
TEST_F(RagdollTests, WhoFallsFromHighUpLiesOnTheGroundOfTheMap) {
    Make("Map")->Add<MeshCollider>()->SetPath("island");
    std::vector<Ref<Ragdoll>> all;
    for (int i = 0; i < 20; i++) {
        const float high = i % 2 ? 80 : 250;
        // With z from -75 to -39 none starts above the floor block, which ends at -30; the map has
        // to catch them.
        all.push_back(Figure("drifter", "suit", {float(i % 5) * 12 - 75, high, float(i / 5) * 12 - 75}));
        all.back()->Object()->SetEulerAngles({0, float(i) * 37, 0});
    }
    Run(0.1);
    for (const Ref<Ragdoll>& one : all) one->Fall({8, 0, -6}, {}, one->Object()->Position());
    // A free fall from 250 m takes about 7 s at 9.81 m/s², which leaves some 3 s to settle.
    Run(10);
    for (const Ref<Ragdoll>& one : all) {
        EXPECT_TRUE(one->LiesStill());
        EXPECT_FALSE(Physics::OverlapSphere(one->Middle(), 1).empty())
            << "he may hang in a tree, but not at " << one->Middle().y;
    }
}
