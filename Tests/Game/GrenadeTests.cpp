/*
 * Sets grenades, mines and splinters on targets and solids in known places and checks who is hurt,
 * what remains and what can be seen. A throw goes the same way each time: take the weapon in hand,
 * load, aim, shoot and let time run before the results are read. Where only the blast matters,
 * Grenade::Explode sets it off without a throw.
 */
#include "Ammo.h"
#include "BuildInGameDamage.h"
#include "CameraController.h"
#include "Character.h"
#include "Grenade.h"
#include "Life.h"
#include "WeaponTables.h"

// What is thrown, with a floor before it and somebody behind that.
TEST_F(Character, ThrowsWhatSticksWaitsOrWorksOn) {
    const std::string all = "Damage=10 RapidDamage=0.5 LifeTime=2 ";
    LoadWeapons({
        {"Weapon_261", "grenade", all + "projectile=VelcroGrenade"},
        {"Weapon_262", "grenade", all + "projectile=HealingGrenade heals=1"},
        {"Weapon_263", "grenade", all + "projectile=SphereGrenade"},
        {"Weapon_265", "grenade", all + "projectile=CannonGrenade splinters=14"},
        {"Weapon_266", "grenade", all + "projectile=MineGrenade"},
    });
    struct Case {
        const char* weapon;
        // soon is only asked for zero or not, late within a quarter: 50 lets 37.5 to 62.5 pass,
        // and 0 must be exactly 0.
        float soon, late;  // suffered after 1.2 s and after 4 s
        float health;      // of the thrower, at the end
        bool cloud = false;
    };
    const Case cases[] = {
        {"Weapon_261", 0, 10, 40},
        {"Weapon_262", 0, 0, 90, true},
        {"Weapon_263", 10, 50, 40, true},
        {"Weapon_265", 10, 10, 40},
        {"Weapon_266", 10, 10, 40},
    };
    for (const Case& one : cases) {
        Life::Mine().SetHealth(40);
        TakeInHand(one.weapon);
        Ammo::AddHalfAmmo(one.weapon);
        CameraController::instance->SetRotation({60, 0, 0});
        const Ref<Target> target = TargetAt(1.5f);
        target->Object()->SetPosition({0, 0.5f, 2.2f});
        Effects::Clear();
        Shoot(0.02);
        Run(1.1);
        if (one.cloud) EXPECT_GT(Effects::Count(), 10) << one.weapon << " works unseen";
        EXPECT_EQ(target->suffered > 0, one.soon > 0) << one.weapon << " " << target->suffered;
        Run(3);
        EXPECT_NEAR(target->suffered, one.late, one.late / 4) << one.weapon;
        // A thrower who isn't healed must keep exactly 40, so none of these may hurt him; the
        // healed one may have 80 to 100.
        EXPECT_NEAR(Life::Mine().Health(), one.health, one.health > 40 ? 10 : 0) << one.weapon;
        EXPECT_FALSE(Scenes::FindFirst<Whizzbang>()) << one.weapon;
        target->Object()->DestroyNow();
        me->Disarm();
    }
}

TEST_F(Character, MakesNoWallStrongerWithWhatHeals) {
    LoadWeapons({{"Weapon_262", "grenade", "Damage=10 RapidDamage=0.5 LifeTime=2 projectile=HealingGrenade heals=1"}});
    const Ref<SceneObject> block = MakeSolid("Wall", {0, 1, 2.5f}, {2, 2, 0.3f})->Object();
    const Ref<BuildInGameDamage> wall = block->Add<BuildInGameDamage>();
    const float whole = wall->Life();
    TakeInHand("Weapon_262");
    Ammo::AddHalfAmmo("Weapon_262");
    CameraController::instance->SetRotation({60, 0, 0});
    Shoot(0.02);
    Run(4);
    // Asks for equality: the cloud may neither mend nor harm the wall.
    EXPECT_EQ(wall->Life(), whole);
}

class Crate : public Target {
    // A thing and not somebody: the mine must lie on it without going off.
    bool IsThing() const override { return true; }
    DESCRIBE(Crate, (Target), ())
};
TEST_F(Character, LaysMinesFlatOntoWhateverStandsThere) {
    const Ref<Crate> crate = PlaceAt<Crate>(2);
    const Ref<Whizzbang> mine = LayMine();
    ASSERT_TRUE(mine);
    // Its upper side must face the thrower: opposite unit vectors add up to nearly nothing.
    EXPECT_LT((mine->Object()->Rotation() * Vector3::Up + Vector3::Forward).Length(), 0.1f);
    EXPECT_TRUE(mine->Object()->Child("Friend")->OwnActive() && !mine->Object()->Child("Foe")->OwnActive());
    crate->Object()->DestroyNow();
    Run(0.1);
    EXPECT_FALSE(mine) << "it bursts with what it lay on";
}

TEST_F(Character, WastesNoMineOnWhoPassesBehindTheWall) {
    MakeSolid("Wall", {0, 3, 2.5f}, {8, 6, 0.3f});
    const Ref<Whizzbang> mine = LayMine();
    ASSERT_TRUE(mine);
    // 0.75 m behind the wall's far side, while later he stands 0.95 m before its near side. The
    // nearer place is spared, so it is the wall that counts and not the distance.
    const Ref<Target> somebody = TargetAt(3.4f);
    Run(0.5);
    EXPECT_TRUE(mine);
    somebody->Object()->SetPosition({0, 1.6f, 1.4f});
    Run(0.5);
    EXPECT_FALSE(mine);
    EXPECT_EQ(somebody->suffered, 10);
}

TEST_F(Character, HurtsWithSplintersThatGlanceOffTheFloor) {
    const Ref<Target> beyond = TargetAt(0);
    beyond->Object()->SetPosition({0, 0.8f, 4});
    // It sinks 1 m for every 2 m forward, so it meets the floor about 2 m on and must rise again
    // to hit at 4 m.
    Copy("Whizzbangs/Splinter", At(Vector3{0, 1, 0}))->Get<Whizzbang>()->Launch({0, -15, 30});
    Run(0.5);
    EXPECT_EQ(beyond->hits, 1);
}

TEST_F(Character, ThrowsGrenadesOntoFloorsNotThroughThem) {
    TakeInHand("Weapon_260");
    for (float pitch = -30; pitch <= 60; pitch += 7) {
        CameraController::instance->SetRotation({pitch, 0, 0});
        Ammo::clipCounts["Weapon_260"] = 1;
        Shoot(0.02);
        Run(2);
        const Ref<Whizzbang> flies = Scenes::FindFirst<Whizzbang>();
        ASSERT_TRUE(flies);
        EXPECT_GT(flies->Object()->Position().y, -0.05f) << pitch;
        flies->Object()->DestroyNow();
    }
}

TEST_F(Character, ScorchesTheGroundAndNotTheAir) {
    MakeSolid("Post", {6, 1.5f, 4}, {0.5f, 3, 0.5f});
    // The post is 3 m high, so the last blast is 0.1 m above its top, nearer than the 0.2 m above
    // the floor that leave a mark.
    for (const auto& [place, marks] : {std::pair{Vector3{0, 4, 4}, 0}, {{0, 0.2f, 4}, 1}, {{6, 3.1f, 4}, 0}}) {
        Effects::Clear();
        Grenade::Explode(place, 50, 4, "");
        Run(4);
        EXPECT_EQ(Effects::Count(), marks) << place.x << " " << place.y;
    }
}

TEST_F(Character, IsSafeFromABlastBehindAWall) {
    const Ref<Target> before = TargetAt(4), behind = TargetAt(6);
    before->Object()->SetPosition({1.5f, 1, 4});
    behind->Object()->SetPosition({0, 1, 6});
    const Ref<BoxCollider> wall = MakeSolid("Wall", {0, 1.5f, 5}, {4, 3, 0.2f});
    Grenade::Explode({0, 1, 4.9f}, 50, 4, "");
    EXPECT_GT(before->suffered, 0);
    EXPECT_EQ(behind->suffered, 0);
    // The same blast without the wall must hurt him, which proves that the wall and not the
    // distance had kept him whole.
    wall->Object()->DestroyNow();
    Grenade::Explode({0, 1, 4.9f}, 50, 4, "");
    EXPECT_GT(behind->suffered, 0);
}
