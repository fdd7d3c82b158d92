#include <ranges>

#include "Engine/Models/ModelData.h"
#include "Engine/Models/Sights.h"
#include "Tests/World.h"

// Anywhere on the island where somebody can stand.
static Vector3 SomeFoot(RandomSequence& chance) {
    while (true) {
        const Vector3 air{chance.Between(-195.f, 195.f), chance.Between(1.f, 50.f), chance.Between(-195.f, 195.f)};
        const auto ground = Physics::Ray(air, -Vector3::Up, 60);
        if (ground && ground->point.y > 0 && !Physics::Ray(ground->point + Vector3::Up * 0.05f, Vector3::Up, 1.9f))
            return ground->point;
    }
}

// From each place on the island one sees whoever one could hit: along thousands
// of free lines, from all floors and roofs, through windows and doors.
TEST_F(World, WhoeverCanBeHitIsSeen) {
    Write("Test/Island.xml", R"(<object><Model path="island"/><MeshCollider/></object>)");
    Copy("Test/Island");
    const Sights* const sights = Sights::Find("island");
    ASSERT_TRUE(sights);
    RandomSequence chance(8);
    int hit = 0, hidden = 0;
    for (int i = 0; i < 100000; i++) {
        const Vector3 eye = SomeFoot(chance) + Vector3::Up * 1.65f, stands = SomeFoot(chance), half{0.4f, 0, 0.4f};
        const Vector3 way = stands + Vector3::Up * chance.Between(0.1f, 1.8f) - eye;
        const bool isHidden = sights->From(eye).Hides(stands - half, stands + half + Vector3::Up * 1.8f);
        hidden += isHidden;
        if (Physics::Ray(eye, way.Normalized(), way.Length())) continue;
        hit++;
        EXPECT_FALSE(isHidden) << "from " << PrintText(eye) << " nobody sees who stands at " << PrintText(stands);
    }
    EXPECT_GT(hit, 3000);
    EXPECT_GT(hidden, 50000);  // most people are hidden from each other
}

// Where a look ends on the island, the map is drawn. The build looks along
// lines that lie anyhow, so here and there it misses a gap of some pixels.
TEST_F(World, WhereALookEndsTheMapIsDrawn) {
    Write("Test/Island.xml", R"(<object><Model path="island"/><MeshCollider/></object>)");
    const ModelData& map = *Copy("Test/Island")->Get<Model>()->Data();
    const Sights* const sights = Sights::Find("island");
    ASSERT_TRUE(sights);
    RandomSequence chance(9);
    int seen = 0, missing = 0, hidden = 0;
    for (int i = 0; i < 1000; i++) {
        const Vector3 eye = SomeFoot(chance) + Vector3::Up * 1.65f;
        const Sights::Look look = sights->From(eye);
        std::vector<bool> isHidden;
        for (size_t batch = 0; batch < map.batches.size(); batch++) isHidden.push_back(look.Hides(batch));
        hidden += int(std::ranges::count(isHidden, true));
        for (int k = 0; k < 50; k++) {
            const float angle = chance.Between(0.f, 6.2831853f);
            const auto end = Physics::Ray(
                eye, Vector3{std::sin(angle), chance.Between(-0.3f, 0.2f), std::cos(angle)}.Normalized(), 400);
            if (!end) continue;
            seen++;
            const auto isDrawn = [&](size_t batch) {
                if (isHidden[batch]) return false;
                const Bounds space{map.batches[batch].lowest, map.batches[batch].highest};
                return Vector3::Distance(space.Closest(end->point), end->point) < 0.1f;
            };
            missing += std::ranges::none_of(std::views::iota(size_t(0), map.batches.size()), isDrawn);
        }
    }
    EXPECT_GT(seen, 30000);
    EXPECT_LT(missing, seen / 1000);
    EXPECT_GT(hidden, int(map.batches.size()) * 500);  // most of the map lies behind something
}
