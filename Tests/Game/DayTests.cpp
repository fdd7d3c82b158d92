/*
 * Checks a sun that is turned by time: the light, the air and the objects that go with its angle,
 * and the hour reached by running, by skipping ahead, by coming back after a pause, or from a
 * start time written in a room. The fixture writes one small world, and Begin puts a fresh copy of
 * it in place. Tests read the hour back from the direction of the sun and compare it with that of
 * another way to the same moment.
 */
#include "BattleRoyaleTimer.h"
#include "DayNightController.h"
#include "GameWorld.h"
#include "RoomClock.h"
#include "Tests/RoomGame.h"

struct DayTests : LoggedInWorld {
    Ref<SceneObject> day, sun;
    Ref<Surroundings> air;

    DayTests() {
        Write("Test/Day.xml", R"(<object name="Day">
            <object name="Air"><Surroundings/></object>
            <object name="Heavens"><DayNightController _air="../Air" lightRotate="../Sun" mainLight="../Sun" nightLight="../Sun/Moon" daySceneObjects="../Gulls"
                nightSceneObjects="../Owls" dayRotateSpeed="0.5 0 0" nightRotateSpeed="1 0 0" timeBetweenRotate="3" beginnings="40 40"/></object>
            <object name="Sun" rotation="140 0 0"><Light kind="Sun"/><object name="Moon" rotation="180 0 0"><Light kind="Sun" enabled="false"/></object></object>
            <object name="Gulls"/><object name="Owls"/>
        </object>)");
        Begin();
    }
    // The last test joins a room, so the relay is set back to offline.
    ~DayTests() override { Relay::SetOffline(true); }
    void Begin() {
        // The old world goes first, so that two controllers don't compete for the one instance.
        // The references to sun and air point into the copy and are fetched again below.
        if (day) day->DestroyNow();
        day = Copy("Test/Day");
        sun = day->Child("Sun");
        air = day->Child("Air")->Get<Surroundings>();
    }
    // In degrees since it rose; below the horizon they go on.
    float Hour() const { return std::fmod(std::atan2(-sun->Forward().y, sun->Forward().z) * Degrees + 360, 360); }
    float HourAfter(float seconds) {
        Begin();
        DayNightController::instance->SynchronizationDayTime(seconds);
        // Hour reads the angle from the forward vector. For 190 degrees atan2 gives -170; adding
        // 360 makes it 190 again, and fmod takes the extra turn off angles that were positive
        // already.
        return Hour();
    }
    void Stand(float hour) {
        sun->SetLocalEulerAngles({hour, 0, 0});
        // A step of 0 seconds applies light and air for the angle just set without moving the sun
        // on.
        DayNightController::instance->ChangeByTime(0);
    }
};

TEST_F(DayTests, LightAndAirFollowTheSun) {
    // The moon hangs on the sun, turned by 180 degrees. With the sun at 192 it stands at 372,
    // which is 12, and shines from above.
    const Ref<Light> sunlight = sun->Get<Light>(), moonlight = sun->Child("Moon")->Get<Light>();
    const auto thickness = [&] { return air->SkyMaterial().GetFloat("_AtmosphereThickness"); };
    Stand(90);
    EXPECT_NEAR(sunlight->Intensity(), 3, 1e-4f);
    EXPECT_NEAR(air->ambientIntensity, 1, 1e-4f);
    EXPECT_NEAR(thickness(), 0.4f, 1e-4f);
    EXPECT_TRUE(day->Child("Gulls")->IsActive());
    EXPECT_FALSE(day->Child("Owls")->IsActive());

    Stand(180 + 12);  // a fifth of the way down
    EXPECT_EQ(sunlight->Intensity(), 0);
    EXPECT_NEAR(thickness(), 0.87f, 1e-4f);
    EXPECT_FALSE(day->Child("Gulls")->IsActive());
    EXPECT_TRUE(day->Child("Owls")->IsActive());
    EXPECT_FALSE(sunlight->IsActive());
    EXPECT_TRUE(moonlight->IsActive());
    EXPECT_GT(moonlight->Intensity(), 0);

    Stand(12);
    EXPECT_TRUE(DayNightController::instance->IsDay()) << "the moon has set";
}

TEST_F(DayTests, WhoWasAwaySeesTheSameHour) {
    constexpr float step = 3.3f;  // degrees that the sun goes at once by night
    Run(120);
    const float there = Hour();
    // At the day speed of 0.5 alone, 120 seconds would lead from 140 to just 200. More than that
    // shows that the faster night speed took part.
    EXPECT_GT(there, 200);
    EXPECT_NEAR(HourAfter(120), there, step);
    EXPECT_EQ(HourAfter(119.5f), HourAfter(120)) << "by whole seconds";

    Begin();
    const Ref<SceneObject> heavens = DayNightController::instance->Object();
    heavens->SetActive(false);  // in the storm
    Run(120);
    // The sun stands beside the object that is switched off, not under it, so it stays where it
    // was until the controller comes back and makes up for the 120 seconds.
    EXPECT_NEAR(Hour(), 140, 0.01f);
    heavens->SetActive(true);
    EXPECT_NEAR(Hour(), there, step);

    Begin();
    for (int second = 0; second < 120; second++) {  // along its edge
        // Each second is split into 0.2 away and 0.8 present. A wait of 3 seconds that began anew
        // on each return would not end, and time counted twice would run ahead.
        DayNightController::instance->Object()->SetActive(false);
        Run(0.2);
        DayNightController::instance->Object()->SetActive(true);
        Run(0.8);
    }
    EXPECT_NEAR(Hour(), there, step);
}

TEST_F(DayTests, AllGamesOfARoomSeeTheSameHour) {
    // 40 is the value of both beginnings in the fixture, 60 the seconds since the start that is
    // written below.
    const float expected = HourAfter(40 + 60);
    // Of a service that lets everybody write anything.
    const RoomRules none{.ofRoom{{"StartDayTime", RoomRules::Who::Everybody, [](const auto&) { return true; }}},
        .hasBegun = [](const RelayProperties&, double) { return false; }};
    // The clock of the lobby is 1000 ahead of this machine's, so a start compared with the local
    // clock would give another hour.
    Lobby lobby{[] { return Time::Real() + 1000; }, none};
    RoomGame anna{lobby, "1"}, me{lobby, "2", RoomGame::OfThisMachine};
    anna.client->CreateRoom({.name = "island"});
    Relay::JoinRoom("island");
    // The two extreme starts lie close to the limits of int64_t, about 9.2e18. They must not count
    // as time gone by: the hour is that of the plain beginning, 40.
    for (const auto& [begun, hour] : {std::pair{RoomClock::GetServerTime() - 60, expected},
             {int64_t(-9e18), HourAfter(40)}, {int64_t(9e18), HourAfter(40)}}) {
        anna.client->SetRoomProperties({{"StartDayTime", begun}});
        // The start is already in the room when the new day and its timer begin.
        Begin();
        const Ref<SceneObject> timer = Make();
        timer->Add<BattleRoyaleTimer>()->StartNewMatch();
        RunFrames(2);
        EXPECT_NEAR(Hour(), hour, 1.1f) << begun;
        timer->DestroyNow();
    }
}
