#include "Engine/Models/Sights.h"
#include "Tests/World.h"

// From each place on the island one sees whoever one could hit: along thousands of free lines, from all floors and roofs, through windows and doors.
TEST_F(World, WhoeverCanBeHitIsSeen) {
    Write("Test/Island.xml", R"(<object><Model path="island"/><MeshCollider/></object>)");
    Copy("Test/Island");
    const Sights* const sights = Sights::Find("island");
    ASSERT_TRUE(sights);
    RandomSequence chance(8);
    // Below a place anywhere in the air.
    const auto foot = [&]() -> Vector3 {
        while (true) {
            const Vector3 air{chance.Between(-195.f, 195.f), chance.Between(1.f, 50.f), chance.Between(-195.f, 195.f)};
            const auto ground = Physics::Ray(air, -Vector3::Up, 60);
            if (ground && ground->point.y > 0 && !Physics::Ray(ground->point + Vector3::Up * 0.05f, Vector3::Up, 1.9f)) return ground->point;
        }
    };
    int hit = 0, hidden = 0;
    for (int i = 0; i < 100000; i++) {
        const Vector3 eye = foot() + Vector3::Up * 1.65f, stands = foot(), half{0.4f, 0, 0.4f};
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
