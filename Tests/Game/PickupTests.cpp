/*
 * Checks how things that lie on a map are picked up: whom they help, when they come back, which
 * kinds a game mode puts out and what other players in a room learn of them. PickupTests plays
 * offline on one map; its Begin has to run before Find and Take, because it makes both the player
 * and the placer. The tests built on OtherPlayersTests put pickups into a shared room instead and
 * compare moments on the relay's clock. The last test measures the maps themselves with rays and
 * spheres.
 */
#include "Engine/Rooms/Relay.h"
#include "Pickups.h"

#include "Ammo.h"
#include "Battle.h"
#include "ConsumablesController.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Physics/MeshCollider.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Life.h"
#include "OtherPlayers.h"
#include "PlayerManager_2.h"
#include "SceneObjectPlacer.h"
#include "WeaponData.h"
#include "WeaponTables.h"

// The player on the harbor's map, where things to pick up lie.
struct PickupTests : LoggedInWorld {
    Ref<PlayerManager_2> me;

    PickupTests() {
        LoadWeapons({{"Weapon_1", "pistol"}});
        ConfigLoader::ConfigData = {{"StartXPAndroid", "100"}, {"CharacterSpeedCoeff", "1"}};
        WeaponData::Instance().currentWeapons = {"Weapon_1", "None", "None", "None", "None"};
        Relay::SetOffline(true);
        Life::Mine().mostHealth = 100;
        Make("Map")->Add<::Model>()->SetPath("harbor");
    }
    // The mode is set before the player and the placer are made, so that both start under it. The
    // two frames at the end give the placer time to put things out.
    void Begin(GameMode mode) {
        Battle::Begin(mode);
        me = Copy("Player")->Get<PlayerManager_2>();
        me->Rebirth(true);
        const Ref<SceneObject> battle = Make("Battle");
        battle->Add<SceneObjectPlacer>();
        battle->Add<ConsumablesController>();
        RunFrames(2);
    }
    static std::map<std::string, int> Kinds() {
        std::map<std::string, int> kinds;
        for (const Ref<Pickups>& one : Scenes::FindAll<Pickups>()) kinds[one->Kind()]++;
        return kinds;
    }
    // Only one that can be taken now counts, and the result is empty if there is none. Take uses
    // it unchecked, so its caller must know that one of this kind lies there.
    static Ref<Pickups> Find(const std::string& kind) {
        for (const Ref<Pickups>& one : Scenes::FindAll<Pickups>())
            if (one->Kind() == kind && one->IsThere()) return one;
        return {};
    }
    // Walks into one, and says whether it was taken.
    bool Take(const std::string& kind) {
        // Held from before the walk, so that the answer is about this very pickup and not about
        // another of the same kind.
        const Ref<Pickups> one = Find(kind);
        me->Object()->SetPosition(one->Object()->Position());
        RunFrames(3);
        // Far up, so that he doesn't stand in anything when the next one is tried.
        me->Object()->SetPosition({0, 100, 0});
        RunFrames(3);
        return !one->IsThere();
    }
};

TEST_F(PickupTests, HelpWhoeverNeedsThem) {
    Begin(GameMode::Arena);
    const int all = int(Scenes::FindAll<Pickups>().size());
    EXPECT_GT(all, 9);
    // The kinds are shared out evenly, give or take one: ten things of three kinds make 3.33 on
    // average, so 3 or 4 of a kind would do.
    for (const auto& [kind, count] : Kinds())
        EXPECT_NEAR(count, float(all) / float(SceneObjectPlacer::Kinds().size()), 1) << kind;

    EXPECT_FALSE(Take("health")) << "he is well";
    // A pack gives 30: 50 becomes 80, and the second one stops at mostHealth, 100 instead of 110.
    Life::Mine().SetHealth(50);
    EXPECT_TRUE(Take("health"));
    EXPECT_EQ(Life::Mine().Health(), 80);
    EXPECT_TRUE(Take("health"));
    EXPECT_EQ(Life::Mine().Health(), 100);

    // Armor comes in steps of 20. At 70 the next is refused until mostArmor is raised, then 70
    // becomes 90.
    Life::Mine().SetArmor(50);
    EXPECT_TRUE(Take("armor"));
    EXPECT_EQ(Life::Mine().Armor(), 70);
    EXPECT_FALSE(Take("armor")) << "that is enough without a set";
    Life::Mine().mostArmor = 100;
    EXPECT_TRUE(Take("armor"));
    EXPECT_EQ(Life::Mine().Armor(), 90);

    // Five rounds are missing, so the count goes up to 60 and no further; being full, he leaves
    // the next one.
    Ammo::ammoCounts["Weapon_1"] = 55;
    EXPECT_TRUE(Take("ammo"));
    EXPECT_EQ(Ammo::ammoCounts["Weapon_1"], 60);
    EXPECT_FALSE(Take("ammo"));
}

TEST_F(PickupTests, ComeBackAndChange) {
    Begin(GameMode::Arena);
    const Ref<Pickups> one = Find("health"), other = Find("armor");
    Life::Mine().SetHealth(10);
    ASSERT_TRUE(Take("health"));
    // Away after 19 seconds and back after 31.
    Run(19);
    EXPECT_FALSE(one->IsThere());
    Run(12);
    EXPECT_TRUE(one->IsThere());
    EXPECT_TRUE(one->Object()->Child(one->Kind())->IsActive());
    EXPECT_EQ(other->Kind(), "armor");
    // With the 31 seconds before, the untouched one has now lain there for 120 seconds.
    Run(89);
    EXPECT_NE(other->Kind(), "armor") << "nobody wanted it";
}

TEST_F(PickupTests, StayWhatTheyAreOnThePracticeGround) {
    Begin(GameMode::Tutorial);
    const auto before = Kinds();
    ASSERT_EQ(before.size(), 3u);
    Ammo::ammoCounts["Weapon_1"] = 0;
    const Ref<Pickups> rounds = Find("ammo");
    ASSERT_TRUE(Take("ammo"));
    // Longer than the 120 seconds after which an untouched one has changed its kind in the arena.
    Run(125);
    EXPECT_EQ(rounds->Kind(), "ammo");
    EXPECT_EQ(Kinds(), before);
}

TEST_F(PickupTests, AreOnlyRoundsInADeathMatch) {
    Begin(GameMode::BotDeathMatch);
    EXPECT_EQ(Kinds().size(), 1u);
    EXPECT_TRUE(Kinds().contains("ammo"));
}

TEST_F(OtherPlayersTests, HaveWhatSomebodyPicksUpBackAtTheSameMomentAlsoAfterAGap) {
    constexpr int view = annas + 5;
    anna.Create(view, "Pickups/Pickups", {0, 0, 8}, true);
    const Ref<Pickups> one = Scenes::FindFirst<Pickups>();
    const double now = Relay::Clock();
    mine.LoseNetwork();
    // The call carries the moment of return, not a length of time. It arrives 12 seconds late, yet
    // the pickup is still away at 29 and back at 31; counted from the arrival it would stay away
    // until 42.
    Calls(view, "Picked", {now + 30, "ammo"});
    Run(12);
    EXPECT_TRUE(one->IsThere());
    mine.FindNetwork();
    Run(17);
    EXPECT_FALSE(one->IsThere());
    Run(2);
    EXPECT_TRUE(one->IsThere());

    // Looks at the children as well, since the picture has to go and come together with the state.
    const auto isSeen = [&] { return std::ranges::any_of(one->Object()->Children(), &SceneObject::IsActive); };
    // The clock is at now + 31 here. One return is set for now + 61 and the other for now + 71,
    // and the later one holds: away at 70, back at 72.
    one->Picked(now + 31 + 30, "ammo");
    Calls(view, "Picked", {now + 31 + 40, "ammo"});
    Run(39);
    EXPECT_FALSE(one->IsThere() || isSeen()) << "both have taken it";
    Run(2);
    EXPECT_TRUE(one->IsThere() && isSeen());
}

TEST_F(OtherPlayersTests, FindWhenTheyComeLateWhatIsThereAndNothingElse) {
    anna.client->LeaveRoom();
    RunFrames(2);
    ASSERT_TRUE(Relay::IsMaster());
    Relay::AddReceiver(me->Object());  // in a match only who asks for it hears of the room
    const Ref<Pickups> taken = Relay::CreateForRoom("Pickups/Pickups", {{0, 0, 20}, {}, {"ammo"}})->Get<Pickups>();
    Relay::CreateForRoom("Pickups/Pickups", {{0, 0, 30}, {}, {"ammo"}});
    taken->Picked(Relay::Clock() + 40, "ammo");
    Run(10);
    RoomGame cleo(lobby, "3");
    std::vector<std::string> told;
    cleo.HearCalls(told);
    cleo.client->JoinRoom("square");
    RunFrames(2);
    // Two pickups lie there, but only the taken one has something to tell a newcomer.
    EXPECT_EQ(std::ranges::count(told, "ComeBackAt"), 1);

    // 10 and 31 seconds make 41, just past the 40 it was taken for.
    Run(31);
    ASSERT_TRUE(taken->IsThere());
    taken->ComeBackAt(Relay::Clock() + 8, "ammo");  // as she hears it
    Run(7);
    EXPECT_FALSE(taken->IsThere());
    Run(2);
    EXPECT_TRUE(taken->IsThere());
}

// Her network is well all the time.
TEST_F(OtherPlayersTests, TakeNothingMoreOftenBecauseTheyLie) {
    constexpr int view = annas + 5;
    anna.Create(view, "Pickups/Pickups", {0, 0, 8}, true);
    const Ref<Pickups> one = Scenes::FindFirst<Pickups>();
    Run(2);
    // This asks for it back at once, but fifteen seconds later it is still away.
    Calls(view, "Picked", {Relay::Clock(), "ammo"});
    Run(15);
    EXPECT_FALSE(one->IsThere());
}

// Nothing floats, and nothing lies inside a wall.
TEST_F(PickupTests, LieOnTheGround) {
    for (const char* const name : {"harbor", "arena"}) {
        const Ref<SceneObject> map = Make("Map");
        map->Add<::Model>()->SetPath(name);
        map->Add<MeshCollider>();
        for (const ModelData::Point& point : ModelData::Find(name)->points) {
            if (point.name != "Pickup") continue;
            const Vector3 place = point.pose.position;
            // The ray starts half a unit above the point and so reaches 1.5 below it.
            const std::optional<Hit> ground = Physics::Ray(place + Vector3::Up * 0.5f, -Vector3::Up, 2);
            EXPECT_TRUE(ground) << name << " " << PrintText(place);
            if (ground) EXPECT_NEAR(ground->point.y, place.y, 0.15f) << name << " " << PrintText(place);
            // The sphere spans 0.5 to 1.1 above the point, high enough to miss the ground and
            // still touch a wall.
            EXPECT_TRUE(Physics::OverlapSphere(place + Vector3::Up * 0.8f, 0.3f).empty())
                << name << " " << PrintText(place);
        }
        // Gone at once, or its mesh would answer the rays meant for the next map.
        map->DestroyNow();
    }
}
