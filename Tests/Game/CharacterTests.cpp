/*
 * Plays through what a character can do and suffer: shooting, throwing, striking, dying, changing
 * weapons and views, and the odd weapons at the end. The tests drive the player me through his
 * trigger and his weapon, let simulated time run, and read the outcome from targets that count
 * their hits, from Life, Ammo and the camera. Many settings, rounds and weapon tables are shared
 * static state, so a test sets what it depends on itself. After a birth he can't be hurt for a few
 * seconds, which is why many tests wait before they hurt him.
 */
#include "AimingAids.h"
#include "Ammo.h"
#include "Barrels.h"
#include "Battle.h"
#include "CameraController.h"
#include "CarriedConsumables.h"
#include "CharacterWorld.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "DamageCollider.h"
#include "DamageGetter.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Physics/Ragdoll.h"
#include "Engine/Sound/SilentWorld.h"
#include "GameMode.h"
#include "Grenade.h"
#include "HamsterController.h"
#include "Leech.h"
#include "LeftHandWeapon.h"
#include "Life.h"
#include "LoweredWeapon.h"
#include "Messages.h"
#include "MusicContainer.h"
#include "ObjectTrees.h"
#include "PauseController.h"
#include "PlayerAttackController.h"
#include "PlayerEmotionController.h"
#include "PlayerHealth.h"
#include "PlayerSettings.h"
#include "PlayerSpeedController.h"
#include "PlayerSuit.h"
#include "PowderBarrel.h"
#include "PowerIndicator.h"
#include "ShotSound.h"
#include "ShoulderView.h"
#include "SpecialPhrasesController.h"
#include "SpecialWeaponEffectOnPlayer.h"
#include "TargetableObject.h"
#include "UserWeapons.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "Whizzbang.h"

// The ground for the tests below. The name of a target matters as well as its place: the same
// rifle deals 10 to a Body and 20 to a Head_Rotate.
struct Character : CharacterWorld {
    Ref<Target> TargetAt(float distance, const std::string& name = "Body") { return PlaceAt<Target>(distance, name); }
    // On what stands before him.
    Ref<Whizzbang> LayMine() {
        // The table holds nothing but this mine, with a single round, so one press lays one mine.
        GameData::Load(
            R"({"Grenades":{"Weapon_266":{"Slot":"5","Damage":"10","Rapid":"0.9","LifeTime":"9","AmmoClip":"1","AmmoMax":"1","AmmoAtStart":"1",
            "model":"mine","kind":"Grenade","throw":"3","blast":"3","projectile":"MineGrenade"}}})");
        TakeInHand("Weapon_266");
        Shoot(0.02);
        Run(1);
        // The second before this lets the mine fly and settle. Callers check the result before
        // they use it, since it is empty if no mine lies there; later it turns empty by itself
        // when the mine has burst.
        return Scenes::FindFirst<Whizzbang>();
    }
};

TEST_F(Character, ShootsAsItsWeaponDoes) {
    struct Case {
        const char *weapon, *target;
        float distance;
        double seconds;
        int rounds, hits;
        float damage;
    };
    // Ten rounds a second for 0.25 s means shots at 0, 0.1 and 0.2 s: three hits of 10, and 2 of 5
    // rounds left. Weapon_30 spends one round on eight hits of 3, which makes 24. A target at 30 m
    // is out of reach, yet the round is spent.
    const Case cases[] = {
        {"Weapon_23", "Body", 10, 0.25, 2, 3, 30},
        {"Weapon_23", "Head_Rotate", 10, 0.02, 4, 1, 20},
        {"Weapon_23", "Body", 30, 0.02, 4, 0, 0},
        {"Weapon_30", "Body", 10, 0.02, 5, 8, 24},
        {"Weapon_25", "Body", 10, 0.5, 0, 2, 20},
    };
    for (const Case& one : cases) {
        me->Disarm();
        const Ref<Target> target = TargetAt(one.distance, one.target);
        TakeInHand(one.weapon);
        Ammo::AddHalfAmmo(one.weapon);
        Shoot(one.seconds);
        EXPECT_EQ(target->hits, one.hits) << one.weapon << " at " << one.distance;
        EXPECT_FLOAT_EQ(target->suffered, one.damage) << one.weapon;
        EXPECT_EQ(me->currWeapon->AmmoInClip(), one.rounds) << one.weapon;
        // The target has to go before the next case, or it would stand in front of the next one
        // and take its hits.
        target->Object()->DestroyNow();
        Run(1);
    }
}

TEST_F(Character, ShootsAsFastWhateverTheFrames) {
    TakeInHand("Weapon_23");  // ten rounds a second
    // Three seconds make 30 shots. At 144 frames a second a tenth lasts 14.4 frames, so shots fall
    // between frames and the count has to come out the same nevertheless, give or take one.
    for (const double frame : {1 / 30., 1 / 60., 1 / 144.}) {
        const Ref<Target> target = PlaceAt<Target>(5);
        // Far more rounds than the 30 that are needed, so that no reloading interrupts the count.
        Ammo::clipCounts["Weapon_23"] = 100;
        me->trigger.isHeld = true;
        for (double time = 0; time < 3; time += frame) Frame::Run(frame);
        me->trigger.isHeld = false;
        EXPECT_NEAR(target->hits, 30, 1) << frame;
        target->Object()->DestroyNow();
        Run(0.2);
    }
}

TEST_F(Character, BlowsUpEveryoneOnce) {
    TakeInHand("Weapon_40");
    const Ref<Target> hit = TargetAt(10), near = TargetAt(10), far = TargetAt(20);
    // TargetAt has put both at the same place; this one is moved aside so that the blast reaches
    // it and the shot doesn't.
    near->Object()->SetPosition({3, 1.6f, 9.5f});
    // With two colliders a blast that counted colliders rather than targets would deal 180 instead
    // of 90.
    hit->Object()->Add<BoxCollider>();  // a second limb
    Shoot(0.02);
    Run(0.5);
    EXPECT_EQ(hit->suffered, 90);
    EXPECT_EQ(near->suffered, 30) << "a third, three meters away";
    EXPECT_EQ(far->hits, 0);
    EXPECT_EQ(Life::Mine().Health(), 100);
}

// What is thrown, with a floor before it and somebody behind that.
TEST_F(Character, ThrowsWhatSticksWaitsOrWorksOn) {
    // The second text is put into the table as it stands, right after "projectile":, so it brings
    // its own quotes and may add further fields, as "heals" and "splinters" do.
    const std::pair<const char*, const char*> projectiles[] = {
        {"261", R"("VelcroGrenade")"},
        {"262", R"("HealingGrenade","heals":"1")"},
        {"263", R"("SphereGrenade")"},
        {"265", R"("CannonGrenade","splinters":"14")"},
        {"266", R"("MineGrenade")"},
    };
    std::string grenades;
    // The comma goes before an entry, and only if there is one already, so the list neither begins
    // nor ends with one.
    for (const auto& [number, projectile] : projectiles)
        grenades += std::string(grenades.empty() ? "" : ",") + "\"Weapon_" + number +
            R"(":{"Slot":"5","Damage":"10","Rapid":"0.9","RapidDamage":"0.5","LifeTime":"2","AmmoClip":"1","AmmoMax":"1",
            "AmmoAtStart":"1","AreaDamage":"1","model":"grenade","kind":"Grenade","throw":"3","blast":"3","projectile":)" +
            projectile + "}";
    GameData::Load("{\"Grenades\":{" + grenades + "}}");
    // Of soon only whether it is above zero is checked, while late may be off by a quarter: 50
    // allows 37.5 to 62.5.
    struct Case {
        const char* weapon;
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
        // He starts at 40 so that healing can show. Only Weapon_262 lifts him, to about 90; after
        // the others he must have exactly 40, for what he throws doesn't hurt himself.
        Life::Mine().SetHealth(40);
        TakeInHand(one.weapon);
        Ammo::AddHalfAmmo(one.weapon);
        CameraController::instance->SetRotation({60, 0, 0});
        const Ref<Target> target = TargetAt(1.5f);
        target->Object()->SetPosition({0, 0.5f, 2.2f});
        // Without this the effects of the case before would be counted as the cloud of this one.
        Effects::Clear();
        Shoot(0.02);
        Run(1.1);
        if (one.cloud) EXPECT_GT(Effects::Count(), 10) << one.weapon << " works unseen";
        EXPECT_EQ(target->suffered > 0, one.soon > 0) << one.weapon << " " << target->suffered;
        Run(3);
        EXPECT_NEAR(target->suffered, one.late, one.late / 4) << one.weapon;
        EXPECT_NEAR(Life::Mine().Health(), one.health, one.health > 40 ? 10 : 0) << one.weapon;
        // By now, about 4 s after the throw, the thing itself has to be gone, or the next case
        // would find it still at work.
        EXPECT_FALSE(Scenes::FindFirst<Whizzbang>()) << one.weapon;
        target->Object()->DestroyNow();
        me->Disarm();
    }
}

TEST_F(Character, StrikesWhatItSeesOrWhoStandsNear) {
    TakeInHand("Weapon_0");
    Ref<Target> target = TargetAt(1.8f);
    Shoot(0.02);
    EXPECT_EQ(target->hits, 0) << "the blade is still on its way";
    Run(0.2);
    EXPECT_EQ(target->suffered, 40);
    // Now he stands 45 degrees to the side, off the line of view but within reach. The half second
    // after it lets the first stroke end, so that a second one can begin.
    target->Object()->SetPosition({0.8f, 0.8f, 0.8f});
    Run(0.5);
    Shoot(0.02);
    Run(0.2);
    EXPECT_EQ(target->suffered, 80);
}

TEST_F(Character, TakesAllWhoStandNearWithABroadBlade) {
    TakeInHand("Weapon_0");
    // This alone makes the blade broad: the stroke then takes in those on both sides and not
    // merely the one in view.
    me->currWeapon->Controller()->AreaDamage = true;
    const Ref<Target> seen = TargetAt(1.5f), left = TargetAt(0), right = TargetAt(0), behind = TargetAt(-2);
    seen->Object()->Add<BoxCollider>();  // a second limb
    left->Object()->SetPosition({-0.8f, 1.1f, 0.8f});
    right->Object()->SetPosition({0.8f, 1.1f, 0.8f});
    // The state of the layer Hands names the stroke: Shoot_ for the first and Shoot2_ for the one
    // that follows it.
    const auto stroke = [this] { return me->playerSuit->animator->State(me->playerSuit->animator->LayerOf("Hands")); };
    Shoot(0.02);
    EXPECT_TRUE(stroke().starts_with("Shoot_")) << stroke();
    Run(0.6);
    // One hit each, though the one in front has two limbs within reach.
    for (const Ref<Target>& one : {seen, left, right}) EXPECT_EQ(one->hits, 1);
    EXPECT_EQ(behind->hits, 0);
    Shoot(0.02);
    EXPECT_TRUE(stroke().starts_with("Shoot2_")) << "and back: " << stroke();
}

// A target that calls itself a thing. A mine can lie on it without going off, whereas a plain
// Target that comes near sets the mine off.
class Crate : public Target {
    bool IsThing() const override { return true; }
    DESCRIBE(Crate, (Target), ())
};
TEST_F(Character, LaysMinesFlatOntoWhateverStandsThere) {
    const Ref<Crate> crate = PlaceAt<Crate>(2);
    const Ref<Whizzbang> mine = LayMine();
    ASSERT_TRUE(mine);
    // The mine's up has to point back at the thrower, away from the face of the crate: (0, 0, -1)
    // plus Forward (0, 0, 1) leaves nearly nothing.
    EXPECT_LT((mine->Object()->Rotation() * Vector3::Up + Vector3::Forward).Length(), 0.1f);
    // Whoever has laid it sees the mark for friends and not the one for foes.
    EXPECT_TRUE(mine->Object()->Child("Friend")->OwnActive() && !mine->Object()->Child("Foe")->OwnActive());
    crate->Object()->DestroyNow();
    Run(0.1);
    EXPECT_FALSE(mine) << "it bursts with what it lay on";
}

TEST_F(Character, WastesNoMineOnWhoPassesBehindTheWall) {
    // The wall reaches from z = 2.35 to 2.65 and the mine sticks to its near side. Somebody at 3.4
    // is within its 3 meters but behind the wall; at 1.4 he is on the mine's own side and sets it
    // off.
    MakeSolid("Wall", {0, 3, 2.5f}, {8, 6, 0.3f});
    const Ref<Whizzbang> mine = LayMine();
    ASSERT_TRUE(mine);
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
    // It sinks half as fast as it flies, so from a height of 1 it meets the floor at z = 2.
    // Glancing off at the same angle it is about 1 m up again at z = 4, where the target stands.
    Copy("Whizzbangs/Splinter", At(Vector3{0, 1, 0}))->Get<Whizzbang>()->Launch({0, -15, 30});
    Run(0.5);
    EXPECT_EQ(beyond->hits, 1);
}

// He stands at a wall, somebody right behind it, and then without it.
TEST_F(Character, HurtsNobodyThroughAWall) {
    const Ref<BoxCollider> wall = Make("Wall")->Add<BoxCollider>();
    wall->SetSize({8, 6, 0.3f});
    for (const int view : {PlayerManager_2::FirstPerson, PlayerManager_2::ThirdPerson}) {
        // SwitchCameras takes the view that is being left, so it is called only when the wanted
        // one isn't there yet.
        if (me->camera_mode != view) me->SwitchCameras(me->camera_mode);
        for (const char* const weapon : {"Weapon_23", "Weapon_37", "Weapon_40", "Weapon_42", "Weapon_0"}) {
            for (const bool isBehind : {true, false}) {
                // At 0.55 the wall fills z from 0.4 to 0.7, between him and the target, whose
                // depth of 1 begins at 1.1. At -9 it is behind him and out of the way.
                wall->SetCenter({0, 3, isBehind ? 0.55f : -9});
                const Ref<Target> somebody = TargetAt(1.6f);
                somebody->Object()->Get<BoxCollider>()->SetSize({2, 2, 1});
                TakeInHand(weapon);
                Ammo::AddHalfAmmo(weapon);
                Shoot(0.3);
                Run(1);
                // The case without a wall is as important as the other: it proves that the weapon
                // would have hit, so that no hits behind the wall really come from the wall.
                EXPECT_EQ(somebody->hits == 0, isBehind) << weapon << " in view " << view;
                somebody->Object()->DestroyNow();
            }
        }
    }
}

TEST_F(Character, ThrowsGrenadesOntoFloorsNotThroughThem) {
    TakeInHand("Weapon_260");
    // Thirteen throws, from 30 degrees upward to 54 degrees down, so that the grenade meets the
    // floor at many angles.
    for (float pitch = -30; pitch <= 60; pitch += 7) {
        CameraController::instance->SetRotation({pitch, 0, 0});
        Ammo::clipCounts["Weapon_260"] = 1;
        Shoot(0.02);
        Run(2);
        const Ref<Whizzbang> flies = Scenes::FindFirst<Whizzbang>();
        ASSERT_TRUE(flies);
        // A grenade that has slipped through the floor would be far below by now; the small
        // allowance is for one that lies on it.
        EXPECT_GT(flies->Object()->Position().y, -0.05f) << pitch;
        // It is still there after 2 s, and FindFirst could take it for the next one.
        flies->Object()->DestroyNow();
    }
}

// Along a wall, on whose other side somebody stands.
TEST_F(Character, SwingsNoBladeRoundAWall) {
    TakeInHand("Weapon_0");
    const Ref<Target> somebody = TargetAt(0);
    somebody->Object()->SetPosition({0.9f, 1, 0.6f});
    // The wall runs along his view from z = -4 to 4, between him at x = 0 and somebody at 0.9.
    // Once it is gone the same stroke hits, so nothing but the wall had kept it off.
    const Ref<BoxCollider> wall = MakeSolid("Wall", {0.36f, 3, 0}, {0.1f, 6, 8});
    Shoot(0.02);
    Run(0.6);
    EXPECT_EQ(somebody->hits, 0);
    wall->Object()->DestroyNow();
    Shoot(0.02);
    Run(0.6);
    EXPECT_EQ(somebody->hits, 1);
}

TEST_F(Character, BurnsAllFromTheNearestToTheEndOfTheFlame) {
    TakeInHand("Weapon_42");
    struct Case {
        Vector3 place;
        bool burns;
    };
    // Straight ahead the flame reaches from 0.7 to 6 m but not to 8. It widens on its way: 1.5 m
    // aside at a distance of 4 is about 21 degrees and burns, 2.5 m aside at 1.3 is about 63
    // degrees and doesn't. Nothing burns behind him.
    const Case cases[] = {
        {{0, 1.2f, 0.7f}, true},
        {{0, 1.2f, 1.3f}, true},
        {{1.5f, 1.2f, 4}, true},
        {{0, 1.2f, 6}, true},
        {{0, 1.2f, 8}, false},
        {{2.5f, 1.2f, 1.3f}, false},
        {{0, 1.2f, -1.3f}, false},
    };
    for (const Case& one : cases) {
        const Ref<Target> somebody = TargetAt(0);
        somebody->Object()->SetPosition(one.place);
        Shoot(0.3);
        EXPECT_EQ(somebody->hits > 0, one.burns) << one.place.x << " " << one.place.z;
        // Otherwise this one would shield whoever the next case puts behind it.
        somebody->Object()->DestroyNow();
    }
}

TEST_F(Character, IsHelpedToAimAtWhomItSees) {
    TakeInHand("Weapon_23");
    const Ref<Target> enemy = TargetAt(10), hidden = TargetAt(6);
    // Without an offset of its own the aim goes for the very place of the object, which the angles
    // below are reckoned from.
    enemy->Object()->Add<TargetableObject>()->center = {};
    hidden->Object()->Add<TargetableObject>()->center = {};
    enemy->Object()->SetPosition({1, 1.6f, 10});
    hidden->Object()->SetPosition({-0.8f, 1.6f, 8});
    const Ref<BoxCollider> wall = Make("Wall")->Add<BoxCollider>();
    // The sight to the hidden one passes x = -0.5 at z = 5, where the wall stands; that to the
    // enemy passes x = 0.5 and stays free. So the nearer of the two must not draw the aim.
    wall->SetCenter({-0.6f, 1.6f, 5});
    const auto yaw = [] { return CameraController::instance->currentViewRotation.y; };
    Run(1);
    EXPECT_EQ(yaw(), 0) << "the player has not asked for it";
    PlayerSettings::AutoAim = true;
    Run(0.1);
    // His middle lies at 5.7 degrees, for he is 1 m aside at a distance of 10. Help stops at about
    // 5, and a tenth of a second covers about a third of that.
    EXPECT_NEAR(yaw(), 0.35f * 5, 0.4f);
    Run(2);
    EXPECT_NEAR(yaw(), 5, 1) << "up to his edge, and no further";
    // He rises 0.05 m in 0.02 s, that is 2.5 m a second, up to 9 m. To follow him to the end the
    // view would have to tilt by about 42 degrees; it lets go at about 8.
    for (float up = 0; up < 9; up += 0.05f) {
        enemy->Object()->SetPosition({1, 1.6f + up, 10});
        Run(0.02);
    }
    EXPECT_NEAR(CameraController::instance->currentViewRotation.x, -8, 1) << "who flies off is let go";
    CameraController::instance->SetRotation({0, 40, 0});
    Run(1);
    EXPECT_EQ(yaw(), 40) << "he looks elsewhere";
    // The setting is static and would go on helping in the tests that follow.
    PlayerSettings::AutoAim = false;
}

TEST_F(Character, ReloadsFromItsPocket) {
    TakeInHand("Weapon_23");
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    Run(0.5);
    // Reloading takes a second, and he puts the rifle away after half of it: the rounds move at
    // the end, so none has left the pocket yet.
    me->Disarm();
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 1) << "put away before it was done";
    TakeInHand("Weapon_23");
    me->currWeapon->Reload();
    Run(1.1);
    // The one that was left and the three from the pocket.
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 4);
    EXPECT_EQ(Ammo::ammoCounts["Weapon_23"], 0);
}

TEST_F(Character, FightsWithTheLevelThatItsWeaponHas) {
    Marrow::Legacy::Catalogs::DbCatalog::InitCatalogs();
    UserWeapons::Add("Weapon_23");
    ASSERT_TRUE(UserWeapons::Upgrade("Weapon_23"));
    TakeInHand("Weapon_23");
    PlayerAttackController::SetMod(AttackMods::GUN_PERK_RAGE, 2);
    const Ref<Target> target = TargetAt(5);
    Shoot(0.02);
    // The upgraded rifle deals 12 where a plain one deals 10, and the mod of 2 doubles that.
    EXPECT_FLOAT_EQ(target->suffered, 24);

    // Damage holds one value for each level, parted by line breaks. Two upgrades lead from the
    // first value, 20, to the third, 40.
    GameData::Load(
        R"({"Grenades":{"Weapon_260":{"ItemID":"1","Damage":"20\n30\n40","model":"grenade","kind":"Grenade"}},
        "Consumables":{"Consumable_1":{"ItemID":"1","id":"Weapon_260","type":"Grenades"}}})");
    UserConsumables::Add("Weapon_260", 3);
    ASSERT_TRUE(UserConsumables::Upgrade("Weapon_260") && UserConsumables::Upgrade("Weapon_260"));
    TakeInHand("Weapon_260");
    EXPECT_EQ(me->currWeapon->ModifiedDamage(), 40) << "grenades have theirs too";
}

TEST_F(Character, ScorchesTheGroundAndNotTheAir) {
    MakeSolid("Post", {6, 1.5f, 4}, {0.5f, 3, 0.5f});
    // At a height of 4 there is no ground near enough for a mark, at 0.2 there is. The third blast
    // is just above the post, whose top is at 3 and only half a meter wide: too narrow to bear a
    // mark.
    for (const auto& [place, marks] : {std::pair{Vector3{0, 4, 4}, 0}, {{0, 0.2f, 4}, 1}, {{6, 3.1f, 4}, 0}}) {
        Effects::Clear();
        Grenade::Explode(place, 50, 4, "");
        // After 4 s fire and smoke are gone and only marks on the ground are left to count.
        Run(4);
        EXPECT_EQ(Effects::Count(), marks) << place.x << " " << place.y;
    }
}

TEST_F(Character, IsSafeFromABlastBehindAWall) {
    const Ref<Target> before = TargetAt(4), behind = TargetAt(6);
    before->Object()->SetPosition({1.5f, 1, 4});
    behind->Object()->SetPosition({0, 1, 6});
    const Ref<BoxCollider> wall = MakeSolid("Wall", {0, 1.5f, 5}, {4, 3, 0.2f});
    // The blast is right at the near face of the wall, which fills z from 4.9 to 5.1. Whoever
    // stands behind is only about a meter away, well within reach, as the second blast without the
    // wall shows.
    Grenade::Explode({0, 1, 4.9f}, 50, 4, "");
    EXPECT_GT(before->suffered, 0);
    EXPECT_EQ(behind->suffered, 0);
    wall->Object()->DestroyNow();
    Grenade::Explode({0, 1, 4.9f}, 50, 4, "");
    EXPECT_GT(behind->suffered, 0);
}

TEST_F(Character, IsHurtUntilItDiesAndComesBackSafe) {
    const auto health = [] { return Life::Mine().Health(); };
    // Just after birth damage still counts. From half a second on he is protected, which the
    // second blow shows, and 3 s later that is over.
    me->GetDamage(50, 0, "");
    EXPECT_EQ(health(), 50) << "the protection begins after half a second";
    Run(0.6);
    me->GetDamage(50, 0, "");
    EXPECT_EQ(health(), 50);
    Run(3);
    Life::Mine().SetArmor(30);
    me->GetDamage(20, 0, "");
    EXPECT_EQ(Life::Mine().Armor(), 10);
    // Armor goes first: of 30 the last 10 points of armor take their share, and the other 20 bring
    // health from 50 to 30.
    me->GetDamage(30, 0, "");
    EXPECT_EQ(health(), 30);
    // Negative damage heals, though never above 100: 30 + 100 would be 130.
    me->GetDamage(-100, 0, "");
    EXPECT_EQ(health(), 100);

    me->GetDamage(100, 0, "");
    EXPECT_TRUE(me->dead());
    me->GetDamage(-10, 0, "");
    EXPECT_EQ(health(), 0) << "nobody heals the dead";
    me->Rebirth(false);
    EXPECT_FALSE(me->dead());
    EXPECT_EQ(health(), 100);
}

TEST_F(Character, LivesItsOwnLifeBesideThatOfThePlayer) {
    TakeInHand("Weapon_23");
    const Ref<PlayerManager_2> other = me;
    // From here on me is a second player, and Life::Mine has to mean his life. The one from before
    // stays in the scene as somebody else.
    me = Copy("Player", At({5, 0, 0}))->Get<PlayerManager_2>();
    me->Rebirth(true);
    Run(4);
    int felt = 0;
    // The listeners count what is told about this machine's player; what happens to the other must
    // leave felt at zero. The blow at the end proves that they do hear.
    Events::onMyPlayerDamaged.Add({me.Get(), [&](float) { felt++; }});
    Events::onMyPlayerDeath.Add({me.Get(), [&] { felt++; }});
    Events::onHealthChanged.Add({me.Get(), [&] { felt++; }});

    other->trigger.isHeld = true;
    other->GetDamage(30, 0, "");
    RunFrames(1);
    EXPECT_TRUE(other->isShoot && !me->isShoot);
    EXPECT_EQ(other->life->Health(), 70);
    other->GetDamage(70, 0, "");
    // The 30 and 70 add up to the other's whole life, and only he dies of it.
    EXPECT_TRUE(other->dead() && !me->dead());
    EXPECT_EQ(Life::Mine().Health(), 100);
    EXPECT_EQ(felt, 0) << "he is told what somebody else suffers";

    me->GetDamage(10, 0, "");
    EXPECT_EQ(me->life->Health(), 90);
    EXPECT_GT(felt, 0);
}

TEST_F(Character, CanBeHurtAsSoonAsItFights) {
    for (const char* const weapon : {"Weapon_23", "Weapon_0", "Weapon_260", "Weapon_40"}) {
        TakeInHand(weapon);
        me->Rebirth(false);
        // Rebirth may put another weapon into his hand, so it is taken once more. Taking it
        // mustn't end the protection, for the damage after it still counts for nothing; shooting
        // ends it.
        TakeInHand(weapon);
        Ammo::AddHalfAmmo(weapon);
        me->GetDamage(10, 0, "");
        EXPECT_EQ(Life::Mine().Health(), 100) << weapon;
        Shoot(0.02);
        RunFrames(1);
        me->GetDamage(10, 0, "");
        EXPECT_EQ(Life::Mine().Health(), 90) << weapon;
    }
}

TEST_F(Character, DrownsWhereItIsDeep) {
    const Ref<SceneObject> sea = Make("Sea");
    sea->SetPosition({0, 0, 20});
    const Ref<BoxCollider> reach = sea->Add<BoxCollider>();
    reach->SetTrigger(true);
    reach->SetSize({4, 4, 4});
    const Ref<DamageCollider> zone = sea->Add<DamageCollider>();
    // It takes 25 at the first touch and again after each half second.
    zone->damage = 25;
    zone->time = 0.5f;
    zone->warning = "royale.inSea";
    std::vector<std::string> read;
    Messages::onShow.Add({zone.Get(), [&](const std::string& text, float) { read.push_back(text); }});
    Run(5);  // newborn, he is safe for a while
    struct Case {
        float place, left;
        double seconds;
    };
    // Entering costs 25 at once and half a second more another 25. Stepping out for 0.1 s and back
    // costs nothing, since the half second isn't over, so nobody pays twice for one moment; after
    // a whole second outside, entering counts anew. The last stay takes the remaining 25.
    const Case cases[] = {
        {0, 100, 0.1},
        {20, 75, 0.1},
        {20, 50, 0.5},
        {0, 50, 0.1},
        {20, 50, 0.1},
        {0, 50, 1},
        {20, 25, 0.1},
        {20, 0, 0.5},
    };
    for (const Case& one : cases) {
        me->Object()->SetPosition({0, 0, one.place});
        Run(one.seconds);
        EXPECT_EQ(Life::Mine().Health(), one.left);
    }
    EXPECT_TRUE(me->dead());
    // Entering shows the warning and an empty text takes it away again.
    EXPECT_EQ(read, (std::vector{Localization::Text("royale.inSea"), std::string()}))
        << "once, though he went in twice, and no longer when he is dead";
}

TEST_F(Character, FeelsWhatIsSentToIt) {
    Run(5);  // nobody is hurt at the beginning
    me->SendDamage(30, 7, "Weapon_23");
    EXPECT_EQ(Life::Mine().Health(), 70);
}

TEST_F(Character, SuffersFromPoisonAndFireForAWhile) {
    // The Perk of a weapon picks the ItemPerk of that number. Perk 2 slows by 25 percent and takes
    // 3 a second for 4 s; perk 3 takes 4 a second for 3 s.
    GameData::Load(
        R"({"Guns":{"Sting":{"Perk":"2"},"Torch":{"Perk":"3"}},"ItemPerks":{"ItemPerk_2":{"Value":"25","ExtraValue":"3","Time":"4"},"ItemPerk_3":{"Value":"4","Time":"3"}}})");
    Run(4);
    me->GetDamage(10, 1, "Sting");
    me->GetDamage(10, 1, "Sting");
    Run(2.1);
    // Two stings of 10 and two seconds of poison at 3 leave 74. If both poisons worked it would be
    // 68.
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 100 - 20 - 2 * 3) << "the same one poisons once";
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 6.6f * 0.75f);
    me->GetDamage(10, 2, "Torch");
    // The first switch leads outside, where he sees himself burn, and the second back behind his
    // own eyes, where the flames would cover the view.
    for (const bool isOutside : {true, false}) {
        me->SwitchCameras(me->camera_mode);
        Run(0.1);
        EXPECT_EQ(me->Object()->Child("Effect")->IsActive(), isOutside) << "flames before one's own eyes";
    }
    Run(4.8);
    // Three hits of 10, four times 3 from the poison and three times 4 from the fire leave 46;
    // both have ended by now.
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 100 - 30 - 4 * 3 - 3 * 4);
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 6.6f);
    me->GetDamage(10, 1, "Sting");
    Run(2);
    // This sting is from somebody else and comes 2 s after the first. At 4.5 s the first is over
    // while this one lasts until 6, so the end of the first must not give back the full speed.
    me->GetDamage(10, 3, "Sting");
    Run(2.5);
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 6.6f * 0.75f) << "the later poison still works";
    // A new life begins without the poison, or he would have less than 100 after 2 s.
    me->Rebirth(false);
    Run(2);
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 100);

    Run(2);
    me->GetDamage(10, 1, "Torch");
    EXPECT_TRUE(me->Object()->Child("Effect"));
    Events::BroadcastString("Finish");
    RunFrames(1);
    EXPECT_FALSE(me->Object()->Child("Effect")) << "who has won doesn't go on burning";
}

TEST_F(Character, TakesNoWeaponWhenTheMatchIsOver) {
    // The places are counted from zero: 1 holds the knife and 2 the rifle, and onSelect takes the
    // same numbers.
    WeaponData::Instance().currentWeapons = {"None", "Weapon_0", "Weapon_23", "None", "None"};
    WeaponData::onSelect(2);
    EXPECT_TRUE(me->currWeapon->IsArmed);
    // From Finish on a choice leaves him with lowered hands, until Replay allows weapons again.
    Events::BroadcastString("Finish");
    WeaponData::onSelect(1);
    EXPECT_FALSE(me->currWeapon->IsArmed);
    Events::BroadcastString("Replay");
    WeaponData::onSelect(1);
    EXPECT_TRUE(me->currWeapon->IsArmed) << "the next one has begun";
}

TEST_F(Character, MakesAGestureAndGoesOn) {
    TakeInHand("Weapon_23");
    GameData::Load(R"({"Emotions":{"Emotion3":{"clip":"wave","around":"stars"}}})");
    // A gesture shows him from outside with his weapon away. This test ends it in three ways, by
    // its own end, by death and by taking a weapon; each time the first view and the armed weapon
    // have to come back.
    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(0.2);
    EXPECT_TRUE(me->Object()->Child("emote-stars(Clone)"));
    EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson);
    EXPECT_FALSE(me->currWeapon->IsArmed);
    // Long enough for the whole gesture to run out by itself.
    Run(6);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson);
    EXPECT_TRUE(me->currWeapon->IsArmed);
    EXPECT_FALSE(me->emotionEnabled);
    EXPECT_FALSE(me->Object()->Child("emote-stars(Clone)"));

    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(0.2);
    me->GetDamage(1000, 0, "");
    me->Rebirth(false);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson) << "dead before it was over";
    EXPECT_TRUE(me->currWeapon->IsArmed);

    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(0.2);
    TakeInHand("Weapon_23");
    EXPECT_FALSE(me->emotionEnabled) << "who takes a weapon wants to go on";
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson);
    EXPECT_TRUE(me->currWeapon->IsArmed);
}

TEST_F(Character, AimsThroughItsSightAndLooksFromOutsideAgain) {
    me->SetView(PlayerManager_2::ThirdPerson);
    struct Case {
        const char* weapon;
        bool aims;
    };
    // TurnScope does nothing with Weapon_30, which has no scope. With Weapon_24 it leads behind
    // the sight, and a second one leads back to the view from before.
    for (const Case& one : {Case{"Weapon_30", false}, {"Weapon_24", true}}) {
        TakeInHand(one.weapon);
        Events::BroadcastString("TurnScope");
        EXPECT_EQ(me->currWeapon->IsScopeEnabled(), one.aims);
        EXPECT_EQ(me->camera_mode, one.aims ? PlayerManager_2::FirstPerson : PlayerManager_2::ThirdPerson)
            << one.weapon;
        if (one.aims) Events::BroadcastString("TurnScope");
        EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson);
    }
    // Reloading has to end the aiming by itself and give back the outside view, just as a second
    // TurnScope would.
    Events::BroadcastString("TurnScope");
    SetRounds("Weapon_24", 1, 3);
    me->currWeapon->Reload();
    EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson) << "it reloads";
}

TEST_F(Character, KeepsItsViewOverAGestureThatEndsItsAiming) {
    TakeInHand("Weapon_24");
    GameData::Load(R"({"Emotions":{"Emotion3":{"clip":"wave"}}})");
    me->SetView(PlayerManager_2::ThirdPerson);
    // Aiming has moved the view to his eyes for a while, though he had chosen the outside. The
    // gesture then ends the aiming, and must go back to what he had chosen and not to the view of
    // the scope.
    Events::BroadcastString("TurnScope");
    me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
    Run(6);
    EXPECT_FALSE(me->emotionEnabled);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::ThirdPerson);
}

TEST_F(Character, FadesBeforeItsOwnEyesInACorner) {
    TakeInHand("Weapon_23");
    me->SetView(PlayerManager_2::ThirdPerson);
    const auto isSeen = [this] { return me->playerSuit->Object()->GetBelow<Model>()->tint.a; };
    Run(1);
    EXPECT_EQ(isSeen(), 1);
    // With the walls 0.4 m behind him and to his right, the camera has no room and comes so close
    // that his own figure would fill the picture.
    MakeSolid("Wall", {0, 3, -0.9f}, {8, 6, 1});
    MakeSolid("Wall", {0.9f, 3, 0}, {1, 6, 8});
    Run(1);
    EXPECT_LT(isSeen(), 0.1f);
    me->SetView(PlayerManager_2::FirstPerson);
    Run(0.1);
    EXPECT_EQ(me->currWeapon->Object()->GetBelow<Model>()->tint.a, 1) << "the weapon is before his eyes now";
}

TEST_F(Character, SeesItsWeaponAgainAfterItLookedFromOutside) {
    TakeInHand("Weapon_23");
    const auto isSeen = [this] {
        const Ref<SceneObject> weapon = me->currWeapon->Object();
        // One model that stays switched off is enough to fail: a weapon has to be seen as a whole
        // and not only be active.
        return weapon->IsActive() && std::ranges::all_of(weapon->GetAllBelow<Model>(), [](const Ref<Model>& model) {
            return model->IsEnabled();
        });
    };
    // Once outside and once back, so that both ways of changing the view are tried.
    for (int change = 0; change < 2; change++) {
        me->SwitchCameras(me->camera_mode);
        Run(0.1);
        EXPECT_TRUE(isSeen()) << me->camera_mode;
    }
    me->GetDamage(1000, 0, "");
    Run(0.1);
    EXPECT_TRUE(isSeen()) << "in the hand of who has fallen";
    me->Rebirth(false);
    EXPECT_TRUE(isSeen()) << "with the next life";
}

TEST_F(Character, IsSeenPastAPostUnlessItStaysBeforeIt) {
    const Vector3 eyes{30, 1.6f, 30};
    const Ref<BoxCollider> post = Make("Post")->Add<BoxCollider>();
    post->SetSize({0.1f, 4, 0.1f});
    // The post is to the right of the eyes and 0.9 m behind them, where the view over the shoulder
    // has its place.
    post->Object()->SetPosition(eyes + Vector3(0.82f, 0, -0.9f));
    ShoulderView view;
    // Moves the view on by so many frames and tells how far back it is; the calls add up, as they
    // share one view.
    const auto backAfter = [&](int frames) {
        for (; frames > 0; frames--) {
            RunFrames(1);
            view.Follow(eyes, {}, {});
        }
        return view.Back();
    };
    // For 20 frames the view keeps its distance, so a post that one merely passes doesn't make it
    // jump. After 60 more it has come in before the post.
    EXPECT_GT(backAfter(20), 1.2f);
    EXPECT_LT(backAfter(60), 0.9f);
}

// It dies in the middle of a burst, a blow or reloading, with the
// finger on the trigger; seen from outside it keeps its weapon.
TEST_F(Character, DoesNothingMoreWhenItIsDead) {
    me->SetView(PlayerManager_2::ThirdPerson);
    const Ref<Target> target = TargetAt(1.8f);
    for (const char* const weapon : {"Weapon_25", "Weapon_0", "Weapon_23"}) {
        Run(4);
        me->Object()->SetPosition({});
        TakeInHand(weapon);
        // Weapon_25 has rounds for a burst. Weapon_23 has an empty clip and three in the pocket,
        // so that he dies while it reloads; if it went on, the clip would fill.
        Ammo::clipCounts["Weapon_25"] = Ammo::ammoCounts["Weapon_23"] = 3;
        Ammo::clipCounts["Weapon_23"] = 0;
        me->trigger.isHeld = true;
        Run(0.02);
        me->GetDamage(1000, 0, "");
        ASSERT_TRUE(me->dead());
        // What had hit before he died may count. Only from here on must the number stay the same,
        // although the trigger is still held.
        const int hits = target->hits;
        Run(2);
        EXPECT_EQ(target->hits, hits) << weapon;
        EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 0) << weapon;
        EXPECT_GE(Ammo::clipCounts["Weapon_25"], 2) << "one shot at most was before";
        me->trigger.isHeld = false;
        me->Rebirth(false);
    }
}

TEST_F(Character, RunsAsFastAsAllSayTogether) {
    GameData::Load(
        R"({"Guns":{"Weapon_26":{"Slot":"3","AmmoClip":"5","AmmoMax":"9","AmmoAtStart":"5","model":"burst-rifle","kind":"Gun","scope":"3"},
        "Weapon_0":{"Slot":"2","AmmoMax":"-1","AmmoClip":"-1","model":"knife","kind":"Melee"}}})");
    WeaponData::Equip("Weapon_26");
    WeaponData::Equip("Weapon_0");
    PlayerSpeedController::SetMod(SpeedMods::ARMOR, 0.9f);
    const auto paceWith = [](int slot) {
        WeaponData::onSelect(slot);
        return PlayerSpeedController::GetPlayerSpeed();
    };
    // The usual 6.6 times 0.9 for the armor. Slots in the table count from one and onSelect from
    // zero, so slot 3 is chosen with 2.
    EXPECT_FLOAT_EQ(paceWith(2), 5.94f);
    // He leaves the scope once by choosing the same weapon again and once by taking the other.
    // Both must take back the halved speed of 2.97.
    for (const int next : {2, 1}) {
        WeaponData::onSelect(2);
        me->currWeapon->Scope();
        EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 2.97f);
        EXPECT_FLOAT_EQ(paceWith(next), 5.94f) << "nobody runs with his eye at the scope";
    }
    Battle::Begin(GameMode::BattleRoyale);
    EXPECT_FLOAT_EQ(paceWith(2), 5.94f);
    // In this mode a blade makes him 1.2 times as fast. Chosen twice it must not multiply to 1.44,
    // and the rifle afterwards takes the gain away again.
    for (int again = 0; again < 2; again++)
        EXPECT_FLOAT_EQ(paceWith(1), 5.94f * 1.2f) << "a blade is light, however often it is chosen";
    EXPECT_FLOAT_EQ(paceWith(2), 5.94f);
}

TEST_F(Character, TurnsItsViewAsFastAsIsSet) {
    Cursor::SetLocked(true);
    // Gives the change of the view and not the view itself, so the turns can follow one another
    // without going back to the start.
    const auto turn = [](Vector2 pixels) {
        const Vector3 before = CameraController::instance->currentViewRotation;
        InputFeed::MoveMouseBy(pixels);
        RunFrames(2);
        return CameraController::instance->currentViewRotation - before;
    };
    const float usual = turn({100, 0}).y;
    EXPECT_GT(usual, 1);
    PlayerSettings::Sensitivity = 0;
    const float slowest = turn({100, 0}).y;
    EXPECT_GT(slowest, 0) << "never not at all";
    PlayerSettings::Sensitivity = 0.02f;
    EXPECT_GT(turn({100, 0}).y, slowest);
    PlayerSettings::Sensitivity = 0.5f;
    CameraController::aimCoef = 4;
    // A coefficient of 4 divides the turn by 4, at the same sensitivity that the usual turn is
    // measured with.
    EXPECT_NEAR(turn({100, 0}).y / usual, 0.25f, 0.001f) << "through a scope";
    // However far the mouse goes, the view stops 80 degrees from level, so it can't turn over.
    EXPECT_FLOAT_EQ(std::abs(turn({0, 100000}).x), 80);
}

TEST_F(Character, ReloadsWhenTheLastShotIsOver) {
    TakeInHand("Weapon_30");  // half a second from shot to shot
    Shoot(0.02);
    me->currWeapon->Reload();
    // The wish comes too early, right after the shot. It isn't lost: reloading begins by itself
    // once the half second is over, without a second call.
    EXPECT_FALSE(me->currWeapon->IsReload());
    Run(0.55);
    EXPECT_TRUE(me->currWeapon->IsReload());
}

TEST_F(Character, BeginsAMatchAndALifeWithWhatItHadChosenItself) {
    WeaponData& carried = WeaponData::Instance();
    carried.SetEmptyInventory();
    WeaponData::Equip("Weapon_0");
    WeaponData::Equip("Weapon_23");
    // A new player object stands for a new match: whatever he begins with must come from
    // WeaponData, since the old object is gone.
    const auto beginsWith = [&] {
        me->Object()->DestroyNow();
        me = Copy("Player")->Get<PlayerManager_2>();
        me->Rebirth(true);
        Run(0.1);
        return me->currWeapon->Object()->Name();
    };
    EXPECT_EQ(beginsWith(), "Weapon_23");
    // With neither clip nor pocket filled, trying to shoot makes the game itself change to the
    // knife. That must not count as his own choice.
    Ammo::clipCounts["Weapon_23"] = Ammo::ammoCounts["Weapon_23"] = 0;
    Shoot(0.1);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_0");
    EXPECT_EQ(beginsWith(), "Weapon_23") << "only its emptiness had put the knife into his hand";
    // The same within one match: the game changes the weapon, he dies, and the next life begins
    // with the rifle.
    WeaponData::CheckAutoChangeWeapon("Weapon_23");
    me->GetDamage(1000, 0, "");
    me->Rebirth(false);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_23");
    // This time he has chosen the knife himself, so it is remembered.
    WeaponData::onSelect(1);
    EXPECT_EQ(beginsWith(), "Weapon_0");
}

TEST_F(Character, GainsNothingByChangingItsWeapons) {
    const Ref<Target> target = TargetAt(1.5f);
    // Deals as many blows as it can for about 4 s, taking the weapons in turn and holding each for
    // that long, and gives the damage. With one weapon and 5 s there is a single turn; with two
    // and 0.82 s there are five.
    const auto dealt = [&](const std::vector<const char*>& weapons, double each) {
        for (const char* const weapon : weapons) Ammo::clipCounts[weapon] = 100;
        // The pause after the last shot and the change from before are over by then, so each
        // measurement begins alike.
        Run(1);
        target->suffered = 0;
        me->trigger.isHeld = true;
        for (int i = 0; i * each < 4; i++) {
            me->WeaponName(weapons[size_t(i) % weapons.size()]);
            Run(each);
        }
        me->trigger.isHeld = false;
        return target->suffered;
    };
    for (const auto& [one, other] : {std::pair{"Weapon_30", "Weapon_0"}, {"Weapon_23", "Weapon_30"}}) {
        const float best = std::max(dealt({one}, 5), dealt({other}, 5));
        // The times are shorter and longer than the pauses between shots. Whoever could skip such
        // a pause by changing would deal more than the better weapon alone.
        for (const double each : {0.1, 0.32, 0.5, 0.82})
            EXPECT_LE(dealt({one, other}, each), best) << one << " and " << other << ", each for " << each << " s";
    }
}

TEST_F(Character, ShootsAsSoonAsAWeaponIsUpIfItWasAskedBefore) {
    TakeInHand("Weapon_23");
    me->WeaponName("Weapon_30");
    EXPECT_TRUE(Scenes::FindFirst<LoweredWeapon>());
    // The press falls while the weapon is still coming up: no round leaves at once. It is
    // remembered, and 0.35 s later exactly one of the six is gone.
    Shoot(0.02);
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 6);
    Run(0.35);
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 5);
    EXPECT_FALSE(Scenes::FindFirst<LoweredWeapon>()) << "the one from before has sunk";
}

TEST_F(Character, HasItsWeaponBackAfterAGrenadeAndShootsWithTheNextPress) {
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Equip("Weapon_23");
    // Once a short press and once a finger that stays on the trigger until long after the grenade
    // is gone and the rifle is back.
    for (const double held : {0.02, 4.}) {
        me->WeaponName("Weapon_260");
        SetRounds("Weapon_260", 1, 0);
        Run(0.5);
        Ammo::clipCounts["Weapon_23"] = 5;
        me->trigger.isHeld = true;
        Run(held);
        if (held < 1) me->trigger.isHeld = false;
        Run(2);
        EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_23") << held;
        // The trigger may still be held here, yet the rifle has all five rounds: the press that
        // threw the grenade must not shoot with the next weapon too.
        EXPECT_EQ(me->currWeapon->AmmoInClip(), 5) << held;
        me->trigger.isHeld = false;
        // One frame with the trigger free, so that the next press is seen as a new one.
        RunFrames(1);
        Shoot(0.02);
        EXPECT_EQ(me->currWeapon->AmmoInClip(), 4) << held;
    }
}

TEST_F(Character, SparesWhoStandsBehindItsBack) {
    GameData::Load(R"({"PlayerGuns":{
        "Weapon_47":{"Slot":"5","Damage":"8","Distance":"16","Spread":"0","Rapid":"0.1","AmmoClip":"45","AmmoMax":"90","AmmoAtStart":"90","model":"lamp-gun","kind":"Beam","reload":"1"},
        "Weapon_23":{"Slot":"3","Damage":"10","Distance":"20","Spread":"0","Rapid":"0.1","AmmoClip":"5","AmmoMax":"60","AmmoAtStart":"12","model":"rifle","kind":"Gun","reload":"1"}}})");
    me->SetView(PlayerManager_2::ThirdPerson);
    Run(1);
    const Vector3 eyes = Camera::Main()->Object()->Position(), view = me->ViewDirection();
    const Ref<Target> behind = TargetAt(0), before = TargetAt(0);
    // From outside the eye is behind his back. One target is 1.1 m before the eye and still behind
    // him, as the ASSERT makes sure; the other is on the same line of sight, 8 m from the eye.
    behind->Object()->SetPosition(eyes + view * 1.1f);
    before->Object()->SetPosition(eyes + view * 8);
    for (const Ref<Target>& one : {behind, before}) {
        one->Object()->Get<BoxCollider>()->SetSize({0.6f, 1, 0.4f});
        one->Object()->SetLayer(Layers::Find("Bot"));  // the eye steps before a wall
    }
    ASSERT_LT(behind->Object()->Position().z, -0.3f);
    for (const char* const weapon : {"Weapon_23", "Weapon_47"}) {
        TakeInHand(weapon);
        Ammo::AddHalfAmmo(weapon);
        // Only the one in front starts anew, so that each weapon has to hit him itself; the one
        // behind must stay at zero throughout.
        before->hits = 0;
        Shoot(0.6);
        EXPECT_EQ(behind->hits, 0) << weapon;
        EXPECT_GT(before->hits, 0) << weapon;
    }
}

TEST_F(Character, HoldsWhatItChangesToInItsOwnWay) {
    const Ref<Animator>& figure = me->playerSuit->animator;
    // The hands tell by their state how a weapon is held: Idle_3 for Weapon_30 and Idle_2 for
    // Weapon_23.
    const auto held = [&] { return figure->State(figure->LayerOf("Hands")); };
    TakeInHand("Weapon_30");
    Run(0.3);
    EXPECT_EQ(held(), "Idle_3");
    TakeInHand("Weapon_23");
    Run(0.3);
    EXPECT_EQ(held(), "Idle_2");
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    // He changes a tenth of a second into a reload of one second. The hands have to leave that
    // motion for the new weapon and not play it to the end.
    Run(0.1);
    TakeInHand("Weapon_30");
    Run(0.3);
    EXPECT_EQ(held(), "Idle_3") << "while he loaded";
}

TEST_F(Character, LooksItsWeaponOverUnlessItIsBeingHurt) {
    TakeInHand("Weapon_23");
    const Ref<Animator>& figure = me->playerSuit->animator;
    // Looks once a second for 12 s whether the hands inspect the weapon. At a damage of 1 he loses
    // at most 12, so he doesn't die of it.
    const auto looksItOver = [&](float damage) {
        bool looks = false;
        for (int second = 0; second < 12; second++) {
            if (damage > 0) me->GetDamage(damage, 0, "");
            Run(1);
            looks |= figure->State(figure->LayerOf("Hands")).starts_with("Inspect");
        }
        return looks;
    };
    EXPECT_FALSE(looksItOver(1));
    EXPECT_TRUE(looksItOver(0));
}

TEST_F(Character, ReloadsForAsLongAsItsTableSays) {
    TakeInHand("Weapon_23");  // a second, where the clip takes two
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    const Ref<Animator>& figure = me->playerSuit->animator;
    // At 0.8 s he is still loading and at 1.1 s he holds the rifle again, so the clip has been
    // played twice as fast to fit the table.
    Run(0.8);
    EXPECT_EQ(figure->State(figure->LayerOf("Hands")), "Reload_2");
    Run(0.3);
    EXPECT_EQ(figure->State(figure->LayerOf("Hands")), "Idle_2");
}

TEST_F(Character, ItsShotsTellTheWeaponAndThePlace) {
    TakeInHand("Weapon_25");
    Shoot(0.05);
    for (const char* const sound : {"weapons/rifle/heavy", "weapons/handling/action", "weapons/echo/field"})
        EXPECT_TRUE(IsHeard(sound)) << sound;
    EXPECT_FALSE(IsHeard("weapons/handling/case")) << "it is still in the air";
    Run(0.5);
    EXPECT_TRUE(IsHeard("weapons/handling/case"));
    Shoot(1);
    Run(0.4);
    const Sound* const echo = Sound::Find("weapons/echo/field");
    // The burst of a second has many shots, but their echoes count as one.
    EXPECT_EQ(std::ranges::count(Sounds::Now(), echo, &Sounds::Heard::sound), 1) << "of a whole burst";

    MakeSolid("Roof", {0, 5, 0}, {20, 1, 20});
    TakeInHand("Weapon_23");
    Shoot(0.02);
    EXPECT_TRUE(IsHeard("weapons/echo/hall"));
}

TEST_F(Character, MusicLeavesRoomForWhoShootsFarAway) {
    PlayerSettings::SettingsMusic = true;
    Copy("Sounds/Music");
    MusicContainer::instance->PlayTrack("Harbor");
    TakeInHand("Weapon_23");
    Run(1);
    const auto loudness = [] {
        const std::vector<Sounds::Heard> heard = Sounds::Now();
        const auto found = std::ranges::find(heard, Sound::Find("music/battle-calm"), &Sounds::Heard::sound);
        return found == heard.end() ? 0 : found->loudness;
    };
    const float whole = loudness();
    // Of these four only the shot at 120 m without a SilentWorld in the scene pushes the music
    // below 0.7 of its loudness.
    for (const auto& [away, isBehindResult, isSofter] :
        {std::tuple{10, false, false}, {120, false, true}, {120, true, false}, {700, false, false}}) {
        const Ref<SceneObject> result = Make("Result");
        if (isBehindResult) result->Add<SilentWorld>();
        ShotSound::Play(*me->currWeapon->Controller(), {0, 0, float(away)});
        Run(1);
        EXPECT_EQ(loudness() < whole * 0.7f, isSofter) << away;
        result->DestroyNow();
        // Long enough for the music to come back entirely, as the exact comparison demands.
        Run(4);
        EXPECT_EQ(loudness(), whole);
    }
}

TEST_F(Character, HearsWhatHurtsIt) {
    Run(4);  // newborn, he is safe for a while
    const Ref<SceneObject> enemy = Make("Player7");
    // Out at x = 20, so that a sound from his side has a direction whose x is nearly 1.
    enemy->SetPosition({20, 0, 0});
    const std::pair<const char*, const char*> hurts[] = {
        {"Weapon_23", "weapons/hit/bullet"},
        {"Weapon_0", "weapons/hit/blade"},
        {"Storm", "body/shock"},
        {"Water", "body/choke"},
        {"Weapon_260", "body/blast"},
        {"Weapon_42", "body/burn"},
    };
    for (const auto& [weapon, sound] : hurts) {
        me->GetDamage(1, 7, weapon);
        RunFrames(1);
        const std::vector<Sounds::Heard> heard = Sounds::Now();
        const auto found = std::ranges::find(heard, Sound::Find(sound), &Sounds::Heard::sound);
        ASSERT_NE(found, heard.end()) << weapon;
        if (std::string(sound).starts_with("weapons"))
            EXPECT_GT(found->toward.x, 0.9f) << "from the side of who does it";
        else EXPECT_EQ(heard.size(), 1u) << "it hurts each second, and leaves shots their voice";
        // The sound of this hurt has to be over before the next, since some cases expect to hear a
        // single sound.
        Run(2);
    }
}

TEST_F(Character, TheStormDoesntTickLikeAClock) {
    Run(4);
    std::string heard;
    for (int hit = 0; hit < 12; hit++) {
        me->GetDamage(1, 7, "Storm");
        RunFrames(1);
        // Writes down the hits as a row of marks, so that a failure shows at once which ones were
        // heard.
        heard += IsHeard("body/shock") ? '!' : '.';
        Run(1);
    }
    EXPECT_EQ(heard[0], '!') << "one is told at once";
    EXPECT_GE(std::ranges::count(heard, '!'), 3) << heard;
    EXPECT_EQ(heard.find("!!"), std::string::npos) << heard;
}

TEST_F(Character, HearsItsArmorBreakOnce) {
    const auto breaks = [&](float armor, float damage) {
        Run(4);
        Life::Mine().SetArmor(armor);
        me->GetDamage(damage, 7, "Weapon_23");
        RunFrames(1);
        return IsHeard("body/armor-broken");
    };
    // Of 10 points 5 are left, then 15 take away all 10; with 0 from the start there is nothing
    // that could break.
    EXPECT_FALSE(breaks(10, 5));
    EXPECT_TRUE(breaks(10, 15));
    EXPECT_FALSE(breaks(0, 5)) << "there is none any more";
}

TEST_F(Character, LightsUpWhomItHits) {
    TakeInHand("Weapon_23");
    const Ref<Target> somebody = TargetAt(5);
    somebody->Object()->Add<TargetableObject>();
    const Ref<Model> body = somebody->Object()->Add<Model>();
    Shoot(0.02);
    // Less green means that the white has turned toward another color; 0.2 s later it has to be
    // entirely white again.
    EXPECT_LT(body->tint.g, 1);
    Run(0.2);
    EXPECT_EQ(body->tint, Color::White);
}

TEST_F(Character, FallsAwayFromItsKillerAndThenSeesHim) {
    const Ref<SceneObject> killer = Make("Player7");
    const Ref<Ragdoll> body = me->Object()->GetBelow<Ragdoll>();
    // Once before him and once behind, so that a fixed direction of falling would fail in one of
    // the two cases.
    for (const float place : {20.f, -20.f}) {
        killer->SetPosition({0, 0, place});
        Run(4);
        me->Object()->SetPosition({});
        me->GetDamage(1000, 7, "");
        Run(0.2);
        const Ref<SceneObject> eyes = Camera::Main()->Object();
        EXPECT_LT(Vector3::Distance(eyes->Position(), body->Middle()), 4);
        // Right after death the camera is near the body and looks toward the killer; after 3 s
        // more it has gone over to him.
        EXPECT_LT(Vector3::Angle(eyes->Forward(), killer->Position() - eyes->Position()), 30)
            << "he is behind the body";
        Run(3);
        EXPECT_LT(Vector3::Distance(eyes->Position(), killer->Position()), 4);
        // Opposite signs give a negative product: with the killer at z = 20 the body must lie at a
        // negative z.
        EXPECT_LT(body->Middle().z * place, 0) << "it fell away from him";
        me->Rebirth(false);
        EXPECT_FALSE(body->IsLimp());
    }
}

TEST_F(Character, SeesItsEndFromBeforeTheWallBehindIt) {
    const Ref<SceneObject> killer = Make("Player7");
    killer->SetPosition({0, 0, 6});
    // The wall fills z from -5.5 to -0.5, just where the camera would go to look past the body at
    // the killer. So it is asked in each frame and not only at the end, for one frame inside the
    // wall would show.
    MakeSolid("Wall", {0, 3, -3}, {20, 6, 5});
    Run(4);
    me->GetDamage(1000, 7, "");
    for (int frame = 0; frame < 10; frame++) {
        RunFrames(1);
        EXPECT_GT(Camera::Main()->Object()->Position().z, -0.5f) << frame;
    }
}

// Beside a street lamp, and with its back to the wall where the arena begins.
TEST_F(Character, SeesItselfFromAQuietPlaceWhereverItFalls) {
    struct Case {
        const char* map;
        Vector3 place;
        float turn;
    };
    const Case cases[] = {
        {"harbor", {2.9f, 6.1f, 21.5f}, 330},
        {"harbor", {2.9f, 6.1f, 21.5f}, 0},
        {"arena", {-2, 0.1f, -18.6f}, 0},
        {"arena", {2, 0.1f, -18.6f}, 0},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(std::string(one.map) + ", turned " + PrintText(one.turn));
        const Ref<SceneObject> map = Make("Map");
        map->Add<Model>()->SetPath(one.map);
        map->Add<MeshCollider>();
        me->Object()->SetPosition(one.place);
        CameraController::instance->SetRotation({0, one.turn, 0});
        Run(5.5);  // newborn, he is safe for a while
        me->GetDamage(1000, 7, "");
        Run(0.2);
        const Ref<SceneObject> lens = Camera::Main()->Object();
        const Ref<Ragdoll> body = me->Object()->GetBelow<Ragdoll>();
        float farthest = 0, seen = 0;
        // How much nearer than its farthest the camera may come. If it was 3 m away in the harbor,
        // 2.7 is the least; in the arena, with the wall at his back, 2 would do.
        const float squeezed = std::string_view(one.map) == "arena" ? 1 : 0.3f;  // meters
        for (int frame = 0; frame < 100; frame++, RunFrames(1)) {
            seen = Vector3::Distance(lens->Position(), body->Middle());
            farthest = std::max(farthest, seen);
            EXPECT_GT(seen, farthest - squeezed) << "it runs in and out";
        }
        // The place of the body as the lens sees it. Divided by the depth, the height tells the
        // angle: -0.7 is about 35 degrees below the middle of the picture.
        const Vector3 middle = lens->Rotation().Inverse() * (body->Middle() - lens->Position());
        EXPECT_GT(middle.y / middle.z, -0.7f) << "only its feet are in the picture";
        me->Rebirth(false);
        map->DestroyNow();
    }
    TakeErrors();  // these worlds lack places to begin at
}

TEST_F(Character, HearsItsOwnStepsAndHands) {
    std::set<std::string> heard;
    // Sounds such as a step are short, so the names are gathered after each 0.05 s and not once at
    // the end.
    const auto listen = [&](double seconds) {
        for (double past = 0; past < seconds; past += 0.05) {
            Run(0.05);
            for (const Sounds::Heard& one : Sounds::Now()) heard.insert(one.sound->name);
        }
    };
    me->SetMoveDirection(Vector3::Forward);
    listen(1);
    me->SetMoveDirection({});
    me->WeaponName("Weapon_23");
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    listen(1);
    for (const char* const sound : {"body/step/path", "weapons/handling/draw", "weapons/handling/magazine-out",
             "weapons/handling/magazine-in", "weapons/handling/bolt"})
        EXPECT_TRUE(heard.contains(sound)) << sound;
}

// Things with their own way of hurting, or of being lost.
struct OddWeapons : Character {
    // Gives the odd weapons their tables before a test takes one. Spread is 0 where aim matters,
    // so that the hits don't depend on chance.
    OddWeapons() {
        GameData::Load(R"({"PlayerGuns":{
            "Weapon_47":{"Slot":"5","Damage":"8","Distance":"16","Spread":"0","Rapid":"0.1","AmmoClip":"45","AmmoMax":"90","AmmoAtStart":"90","model":"lamp-gun","kind":"Beam","reload":"1"},
            "Weapon_46":{"Slot":"5","Damage":"50","Distance":"40","Spread":"0","Rapid":"0.5","AmmoClip":"5","AmmoMax":"9","AmmoAtStart":"9","model":"thunder-jar","kind":"Impulse","projectile":"Impulse","throw":"9","reload":"1"}},
            "Things":{"BR_Weapon_2":{"Slot":"2","Damage":"0","Rapid":"1","AmmoClip":"1","AmmoMax":"-1","AmmoAtStart":"1","model":"keg","kind":"Grenade","projectile":"Basketball","throw":"3"},
                "BR_Weapon_24":{"Slot":"2","Rank":"4"}},
            "Grenades":{"Weapon_267":{"Slot":"5","Damage":"100","Rapid":"0.9","LifeTime":"9","AmmoClip":"1","AmmoMax":"1","AmmoAtStart":"1","AreaDamage":"1","model":"crab","kind":"Grenade",
                "projectile":"HamsterController","throw":"2","blast":"3"}},
            "Suits":{"Suits0":{"Name":"drifter"}}})");
    }
    // Rounds come first, so that the weapon is ready to shoot as soon as it is in his hand.
    void Take(const std::string& weapon) {
        Ammo::AddHalfAmmo(weapon);
        TakeInHand(weapon);
    }
};

TEST_F(OddWeapons, ABeamLightsUpAndThenHurtsForAsLongAsItStands) {
    // They stand in one line and both within the 16 m of the beam, so the nearer one shields the
    // other.
    const Ref<Target> near = TargetAt(10), far = TargetAt(14);
    Take("Weapon_47");
    me->trigger.isHeld = true;
    // The first quarter of a second only lights up. The second after it, at one hit in 0.1 s,
    // gives about ten.
    Run(0.25);
    EXPECT_EQ(near->hits, 0);
    Run(1);
    EXPECT_NEAR(near->hits, 10, 2);
    EXPECT_EQ(far->hits, 0);
    me->trigger.isHeld = false;
    Run(0.1);
    const int hits = near->hits;
    EXPECT_FALSE(me->isShoot);
    // At 18 m he is past the end of the beam, which now reaches the other at 14.
    near->Object()->SetPosition({0, 1.6f, 18});
    Shoot(1);
    EXPECT_EQ(near->hits, hits) << "it ends before him";
    EXPECT_GT(far->hits, 0);
    // Two rounds are soon burnt, so reloading begins with the trigger still held and the beam has
    // to go out.
    Ammo::clipCounts["Weapon_47"] = 2;
    me->trigger.isHeld = true;
    Run(1.2);
    me->trigger.isHeld = false;
    EXPECT_TRUE(me->currWeapon->IsReload());
    for (const Ref<Particles>& effect : me->currWeapon->Object()->GetAllBelow<Particles>())
        EXPECT_FALSE(effect->IsPlaying()) << "it burns on while it is loaded";
}

TEST_F(OddWeapons, ABeamGoesAlongIntoTheOtherHandButNeedsATrigger) {
    // Tells whether the beam stands, and checks that eye and ear agree: particles without the
    // loop, or the loop without particles, fail here.
    const auto burns = [&] {
        RunFrames(2);
        const auto playing = me->currWeapon->Object()->GetAllBelow<Particles>();
        const bool isSeen = std::ranges::any_of(playing, [](const Ref<Particles>& one) { return one->IsPlaying(); });
        const bool isHeard = IsHeard("weapons/beam/loop");
        EXPECT_EQ(isSeen, isHeard);
        return isSeen;
    };
    Take("Weapon_47");
    me->trigger.isHeld = true;
    Run(1);
    me->SwitchCameras(me->camera_mode);
    EXPECT_TRUE(burns());
    me->trigger.isHeld = false;
    Run(1);
    // Both ways of changing the view, without the trigger: neither may light the beam again.
    for (int i = 0; i < 2; i++) {
        me->SwitchCameras(me->camera_mode);
        EXPECT_FALSE(burns());
    }
    me->trigger.isHeld = true;
    Run(1);
    const Ref<PauseController> menu = Make("Menu")->Add<PauseController>();
    menu->Pause();
    Run(0.5);
    EXPECT_FALSE(burns()) << "the world stands still";
    menu->UnPause();
    Run(1);
    EXPECT_TRUE(burns());
    me->GetDamage(1000, 7, "");
    Run(1);
    EXPECT_FALSE(burns()) << "he is dead";
}

TEST_F(OddWeapons, AChargeHurtsOnlyWhomItTouches) {
    const Ref<Target> hit = TargetAt(10), beside = TargetAt(10);
    beside->Object()->SetPosition({1.2f, 1.6f, 10});
    Take("Weapon_46");
    Shoot(0.02);
    Run(0.5);
    EXPECT_EQ(hit->suffered, 50);
    // Only 1.2 m aside and still untouched: the charge hurts by contact and has no blast.
    EXPECT_EQ(beside->hits, 0);
}

TEST_F(OddWeapons, ABallIsGoneUntilItIsTakenUp) {
    WeaponData::Equip("BR_Weapon_2");
    Take("BR_Weapon_2");
    Shoot(0.02);
    Run(1.5);
    // Slot 2 of the table is place 1 here. The throw empties it, and his hand as well.
    EXPECT_TRUE(WeaponData::IsSlotEmpty(1));
    EXPECT_FALSE(me->currWeapon);
    const Ref<Whizzbang> ball = Scenes::FindFirst<Whizzbang>();
    ASSERT_TRUE(ball);
    EXPECT_LT(ball->Object()->Position().y, 0.5f);
    // A reference to the place itself, so what the ball writes there when it is taken up can be
    // read from tool.
    std::string& tool = WeaponData::Instance().currentWeapons[1] = "BR_Weapon_24";
    me->Object()->SetPosition(ball->Object()->Position());
    Run(0.1);
    EXPECT_EQ(tool, "BR_Weapon_24") << "he has found something better";
    // Only an empty place takes the ball up, though he has stood on it all the time.
    tool = WeaponData::None;
    Run(0.1);
    EXPECT_FALSE(ball);
    EXPECT_EQ(tool, "BR_Weapon_2");
    EXPECT_TRUE(me->currWeapon && me->currWeapon->IsArmed);
}

TEST_F(OddWeapons, ACrabRunsToWhoeverIsNearest) {
    // The torque stays at 50 up to a pace of 2, has fallen to 25 at 3.5 and is nothing from 4 on,
    // so the crab doesn't speed itself up without end.
    for (const auto& [pace, torque] : {std::pair{0.f, 50.f}, {2.f, 50.f}, {3.5f, 25.f}, {4.f, 0.f}, {9.f, 0.f}})
        EXPECT_EQ(HamsterController::TorqueAt(pace), torque);
    const Ref<SceneObject> crab = Copy("Whizzbangs/HamsterController", Vector3(0, 0.3f, 12));
    crab->Get<HamsterController>()->attackMyPlayer = true;
    Run(1);
    EXPECT_TRUE(crab->Child("Hearts")->IsActive());
    Run(4.5);
    EXPECT_FALSE(crab) << "it burst at his feet";
    // The same crab without attackMyPlayer: it still moves about, but neither shows its hearts nor
    // bursts at him.
    const Ref<SceneObject> lost = Copy("Whizzbangs/HamsterController", Vector3(0, 0.3f, 12));
    Run(2.5);
    ASSERT_TRUE(lost);
    EXPECT_FALSE(lost->Child("Hearts")->IsActive()) << "it spares who threw it";
    EXPECT_GT(Vector3::Distance(lost->Position(), {0, 0.3f, 12}), 0.3f);
}

TEST_F(OddWeapons, APowderBarrelTakesAlongWhoeverStandsBesideIt) {
    const Ref<Target> near = TargetAt(12), far = TargetAt(25);
    // One target is 2 m from the barrel and the other 15 m.
    const Ref<SceneObject> barrel = Copy("Playground/PowderBarrel", Vector3(0, 0.5f, 10));
    barrel->Get<PowderBarrel>()->Explode();
    Run(0.1);
    EXPECT_GT(near->suffered, 0);
    EXPECT_EQ(far->hits, 0);
    // The barrel is only switched off and not destroyed, so the reference still holds.
    EXPECT_FALSE(barrel->IsActive());
}

TEST_F(OddWeapons, TheSecondOfAPairLiesInTheLeftHand) {
    Take("Weapon_46");
    // It begins as a part of the weapon in the right hand, and LeftHandWeapon has to bring it over
    // to the point of the left.
    const Ref<SceneObject> second = Make("Second", me->currWeapon->Object());
    second->Add<LeftHandWeapon>();
    Run(0.1);
    const Ref<SceneObject> hand = ObjectTrees::FindTransform(me->Object()->Child("Eyes/Arms"), "Weapon_Point_Left");
    EXPECT_LT(Vector3::Distance(second->Position(), hand->Position()), 0.01f);
}

TEST_F(OddWeapons, ALeechDrainsWhoeverItHasHit) {
    Write("Whizzbangs/Leech.xml", "<object><Leech/></object>");
    const Ref<Target> victim = TargetAt(5);
    const Ref<Whizzbang> leech = Copy("Whizzbangs/Leech", Vector3(0, 1.6f, 2))->Get<Whizzbang>();
    leech->damage = 40;
    leech->Launch({0, 0, 30});
    Run(0.5);
    EXPECT_FLOAT_EQ(victim->suffered, 40);
    Run(3);
    // The hit deals the 40, and three seconds of draining another 6. At that pace 20 s more would
    // lead to 86, so less than 60 shows that it has stopped.
    EXPECT_FLOAT_EQ(victim->suffered, 46);
    Run(20);
    EXPECT_LT(victim->suffered, 60) << "it is gone";
}

TEST_F(OddWeapons, ColdSlowsAndPasses) {
    const float usual = PlayerSpeedController::GetPlayerSpeed();
    const Ref<SpecialWeaponEffectOnPlayer> cold = me->Object()->Add<SpecialWeaponEffectOnPlayer>();
    // Frozen twice he is still only half as fast, not a quarter, and a single StopFreeze gives all
    // of it back.
    for (int i = 0; i < 2; i++) cold->StartFreeze(3);
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), usual / 2);
    cold->StopFreeze();
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), usual);
}

TEST_F(OddWeapons, BarrelsFireInTurnOrByChanceOrTogether) {
    Barrels inTurn(2, RandomShootMode::Rotation);
    Barrels byChance(3, RandomShootMode::Random);
    Barrels together(2, RandomShootMode::SameTime);
    for (int i = 0; i < 4; i++) EXPECT_EQ(inTurn.Next(), i % 2);
    std::set<int> fired;
    // With 99 draws from three barrels it is next to impossible that one is never chosen, so the
    // set must hold all three.
    for (int i = 0; i < 99; i++) fired.insert(byChance.Next());
    EXPECT_EQ(fired, (std::set{0, 1, 2}));
    EXPECT_EQ(together.Next(), Barrels::All);
}

TEST_F(OddWeapons, WhoeverShootsOnAndOnLaughs) {
    const Ref<SpecialPhrasesController> phrases = me->Object()->Add<SpecialPhrasesController>();
    int laughs = 0;
    phrases->onLaugh.Add([&] { laughs++; });
    me->Disarm();  // or the weapon would say whether he shoots
    // The count isn't set back in between, so the quiet case has to come first.
    for (const bool shoots : {false, true}) {
        me->isShoot = shoots;
        // Five minutes in steps of 0.1 s, as laughing needs long shooting.
        for (int i = 0; i < 300 * 10; i++) Frame::Run(0.1);
        EXPECT_EQ(laughs > 0, shoots);
    }
}

TEST_F(OddWeapons, ToolsShowWhereHelpAimsAndHowHardOneThrows) {
    const Ref<SceneObject> proxy = Make("AutoAimProxy"), follower = Make();
    proxy->SetLocalEulerAngles({10, 40, 0});
    // It isn't told whom to follow and has to find the AutoAimProxy in the scene by itself.
    follower->Add<AutoAimGetter>();
    RunFrames(2);
    EXPECT_NEAR(follower->LocalEulerAngles().y, 40, 0.01f);

    Write("Test/Tools.xml",
        R"(<panel><FilledSprite name="power" of="plain" width="9" height="9"><PowerIndicator/></FilledSprite></panel>)");
    Copy("Test/Tools");
    EXPECT_EQ(Scenes::Find("power")->Get<FilledSprite>()->FillAmount(), 0);
    // The power begins at 0 and goes straight into the filled part of the sprite that the
    // indicator sits on.
    PowerIndicator::instance->SetFill(0.5f);
    EXPECT_EQ(Scenes::Find("power")->Get<FilledSprite>()->FillAmount(), 0.5f);
}
