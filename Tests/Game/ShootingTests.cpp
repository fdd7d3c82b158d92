/*
 * Puts weapons into the player's hand, holds the trigger through simulated frames and counts what
 * the targets suffer. The usual path is TakeInHand, a Target placed by TargetAt, Shoot for some
 * seconds, and then the target's hits and suffered damage or the rounds that are left. Rounds lie
 * in the static tables Ammo::clipCounts and Ammo::ammoCounts, keyed by weapon, so a test can set
 * them and read them without the weapon object. Loops destroy their target before the next case,
 * or it would stand in the line of fire.
 */
#include "AddToPlayer.h"
#include "Ammo.h"
#include "CameraController.h"
#include "CarriedConsumables.h"
#include "Character.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "Grenade.h"
#include "Life.h"
#include "ObjectTrees.h"
#include "PlayerAttackController.h"
#include "PlayerEyes.h"
#include "PlayerSettings.h"
#include "PlayerSuit.h"
#include "Swimming.h"
#include "TargetableObject.h"
#include "UserWeapons.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "WeaponTables.h"

// Every row is fired on its own, from empty hands and at a new target. Three hits in the first row
// leave 2 rounds and one hit in the second leaves 4, so the clip starts with 5. A body hit costs
// 10 and a head hit 20.
TEST_F(Character, ShootsAsItsWeaponDoes) {
    struct Case {
        const char *weapon, *target;
        float distance;
        double seconds;
        int rounds, hits;
        float damage;
    };
    // The third row spends its round at 30 meters and hurts nobody, as the target is out of reach.
    // In the fourth a single shot makes eight hits of 3 each, because half a second passes between
    // two shots of that weapon and the trigger is held for only 0.02.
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
        target->Object()->DestroyNow();
        // Leaves time for the last shot to be over, so that the next row doesn't begin in the
        // pause after it.
        Run(1);
    }
}

// Shots must follow the time and not the count of frames. At 30 frames a second a shot is due on
// each third frame; if each came one frame late, 90 frames would give about 23 hits instead of 30.
// One hit of tolerance covers the shot that falls on the very end of the three seconds.
TEST_F(Character, ShootsAsFastWhateverTheFrames) {
    TakeInHand("Weapon_23");  // ten rounds a second
    for (const double frame : {1 / 30., 1 / 60., 1 / 144.}) {
        const Ref<Target> target = PlaceAt<Target>(5);
        // More than the thirty shots need, so no reload takes time out of the count.
        Ammo::clipCounts["Weapon_23"] = 100;
        me->trigger.Hold(true);
        for (double time = 0; time < 3; time += frame) Frame::Run(frame);
        me->trigger.Hold(false);
        EXPECT_NEAR(target->hits, 30, 1) << frame;
        target->Object()->DestroyNow();
        // Longer than the tenth of a second between two shots, so the next frame rate begins with
        // a weapon that is ready.
        Run(0.2);
    }
}

// The one who is hit stands ten meters away, another about three meters beside him and the last
// ten meters behind. The blast reaches the second but neither the last nor the player, whose
// health stays whole.
TEST_F(Character, BlowsUpEveryoneOnce) {
    TakeInHand("Weapon_40");
    const Ref<Target> hit = TargetAt(10), near = TargetAt(10), far = TargetAt(20);
    near->Object()->SetPosition({3, 1.6f, 9.5f});
    // With two colliders he could be found twice by the same blast; he must still suffer 90 and
    // not 180.
    hit->Object()->Add<BoxCollider>();  // a second limb
    Shoot(0.02);
    Run(0.5);
    EXPECT_EQ(hit->suffered, 90);
    EXPECT_EQ(near->suffered, 30) << "a third, three meters away";
    EXPECT_EQ(far->hits, 0);
    EXPECT_EQ(Life::Mine().Health(), 100);
}

// The player stands at a wall, somebody right behind it, and then without it.
TEST_F(Character, HurtsNobodyThroughAWall) {
    const Ref<BoxCollider> wall = Make("Wall")->Add<BoxCollider>();
    wall->SetSize({8, 6, 0.3f});
    for (const int view : {PlayerManager_2::FirstPerson, PlayerManager_2::ThirdPerson}) {
        if (me->camera_mode != view) me->SwitchCameras(me->camera_mode);
        for (const char* const weapon : {"Weapon_23", "Weapon_37", "Weapon_40", "Weapon_42", "Weapon_0"}) {
            for (const bool isBehind : {true, false}) {
                // The wall is 0.3 deep, so at 0.55 it fills 0.4 to 0.7, before the target whose
                // near side is at about 1.1. At -9 it is out of the way, and the same shot has to
                // hit; otherwise the run with the wall would prove nothing.
                wall->SetCenter({0, 3, isBehind ? 0.55f : -9});
                const Ref<Target> somebody = TargetAt(1.6f);
                somebody->Object()->Get<BoxCollider>()->SetSize({2, 2, 1});
                TakeInHand(weapon);
                Ammo::AddHalfAmmo(weapon);
                Shoot(0.3);
                Run(1);
                // One comparison serves both runs: no hits with the wall between them, at least
                // one without it.
                EXPECT_EQ(somebody->hits == 0, isBehind) << weapon << " in view " << view;
                somebody->Object()->DestroyNow();
            }
        }
    }
}

TEST_F(Character, BurnsAllFromTheNearestToTheEndOfTheFlame) {
    TakeInHand("Weapon_42");
    struct Case {
        Vector3 place;
        bool burns;
    };
    // The flame reaches 6 meters but not 8. Somebody 1.5 aside at 4 meters is about 21 degrees off
    // and burns; 2.5 aside at 1.3 is about 63 degrees off and doesn't. The first place, 0.7 away,
    // is there because a flame that starts too far ahead would miss whoever stands close.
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
        somebody->Object()->DestroyNow();
    }
}

// The enemy stands nearly 6 degrees to the right, the hidden one as far to the left and nearer, so
// that only the wall can decide between them.
TEST_F(Character, IsHelpedToAimAtWhomItSees) {
    TakeInHand("Weapon_23");
    const Ref<Target> enemy = TargetAt(10), hidden = TargetAt(6);
    enemy->Object()->Add<TargetableObject>()->center = {};
    hidden->Object()->Add<TargetableObject>()->center = {};
    enemy->Object()->SetPosition({1, 1.6f, 10});
    hidden->Object()->SetPosition({-0.8f, 1.6f, 8});
    const Ref<BoxCollider> wall = Make("Wall")->Add<BoxCollider>();
    // The line to the hidden one passes x = -0.5 at this depth, next to the middle of the wall.
    // The line to the enemy passes at 0.5 and stays free.
    wall->SetCenter({-0.6f, 1.6f, 5});
    const auto yaw = [] { return CameraController::instance->currentViewRotation.y; };
    Run(1);
    EXPECT_EQ(yaw(), 0) << "the player has not asked for it";
    PlayerSettings::AutoAim = true;
    Run(0.1);
    // After a tenth of a second the view has gone about 1.75 of the 5 degrees: the help pulls
    // gradually and doesn't jump.
    EXPECT_NEAR(yaw(), 0.35f * 5, 0.4f);
    Run(2);
    EXPECT_NEAR(yaw(), 5, 1) << "up to his edge, and no further";
    // He climbs 5 centimeters each 0.02 seconds, up to about 9 meters. Followed to the end, the
    // view would be some 42 degrees up; it has to stop near 8. Looking up is negative here.
    for (float up = 0; up < 9; up += 0.05f) {
        enemy->Object()->SetPosition({1, 1.6f + up, 10});
        Run(0.02);
    }
    EXPECT_NEAR(CameraController::instance->currentViewRotation.x, -8, 1) << "who flies off is let go";
    // Far from the enemy even a slight pull would show, as the yaw is then compared exactly.
    CameraController::instance->SetRotation({0, 40, 0});
    Run(1);
    EXPECT_EQ(yaw(), 40) << "he looks elsewhere";
    // The setting is static and would stay on after the test.
    PlayerSettings::AutoAim = false;
}

// One round is in the clip and three in the pocket. A reload moves them only when it is complete,
// so putting the weapon away halfway leaves the 1 as it was, and the full second makes it 4 with
// nothing left over.
TEST_F(Character, ReloadsFromItsPocket) {
    TakeInHand("Weapon_23");
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    Run(0.5);
    me->Disarm();
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 1) << "put away before it was done";
    TakeInHand("Weapon_23");
    me->currWeapon->Reload();
    Run(1.1);
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 4);
    EXPECT_EQ(Ammo::ammoCounts["Weapon_23"], 0);
}

// An unimproved round of this rifle takes 10 in the first test; the upgrade and the mod together
// make it 24. The second half asks the same of a thrown weapon, whose levels are kept with the
// consumables.
TEST_F(Character, FightsWithTheLevelThatItsWeaponHas) {
    Marrow::Legacy::Catalogs::DbCatalog::InitCatalogs();
    UserWeapons::Add("Weapon_23");
    ASSERT_TRUE(UserWeapons::Upgrade("Weapon_23"));
    TakeInHand("Weapon_23");
    PlayerAttackController::SetMod(AttackMods::GUN_PERK_RAGE, 2);
    const Ref<Target> target = TargetAt(5);
    Shoot(0.02);
    EXPECT_FLOAT_EQ(target->suffered, 24);

    // The table lists one damage for each level, beginning with the one before any upgrade. Two
    // upgrades lead from 20 past 30 to 40.
    LoadWeapons({{"Weapon_260", "grenade", "ItemID=1 Damage=20,30,40"}},
        R"("Consumables":{"Consumable_1":{"ItemID":"1","id":"Weapon_260","type":"Grenades"}})");
    UserConsumables::Add("Weapon_260", 3);
    ASSERT_TRUE(UserConsumables::Upgrade("Weapon_260") && UserConsumables::Upgrade("Weapon_260"));
    TakeInHand("Weapon_260");
    EXPECT_EQ(me->currWeapon->ModifiedDamage(), 40) << "grenades have theirs too";
}

// A gun found during a strike comes into the hand at once, but the trigger that is still held
// belongs to the strike and must not fire it. With something to throw in the hand the found gun
// waits until that has run out.
TEST_F(Character, NeitherShootsWhatItFindsWhileItStrikesNorLosesWhatItIsAboutToThrow) {
    const auto hand = [&] { return me->currWeapon->Object()->Name(); };
    WeaponData::Equip("Weapon_0");
    WeaponData::onSelect(1);
    UntilHeMayShoot();
    me->trigger.Hold(true);  // before a crate
    Run(0.2);
    AddToPlayer::GiveGunInBattle("Weapon_23", 0);
    // Read after the gift and before time goes on, so any round fired by the held trigger would
    // show.
    const int rounds = Ammo::clipCounts["Weapon_23"];
    Run(1);
    EXPECT_EQ(hand(), "Weapon_23");
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], rounds);
    me->trigger.Hold(false);
    // The release needs a frame of its own, or the trigger would seem to have been held all along.
    RunFrames(1);
    Shoot(0.1);
    EXPECT_LT(Ammo::clipCounts["Weapon_23"], rounds);

    WeaponData::onSelect(1);
    TakeInHand("Weapon_267");
    AddToPlayer::GiveGunInBattle("Weapon_37", 0);
    EXPECT_EQ(hand(), "Weapon_267");
    Ammo::clipCounts["Weapon_267"] = Ammo::ammoCounts["Weapon_267"] = 0;  // it flies
    WeaponData::CheckAutoChangeWeapon("Weapon_267");
    EXPECT_EQ(hand(), "Weapon_37");
}

// Unlike a gun, a tool that replaces another one goes on with the held trigger, without a new
// press.
TEST_F(Character, StrikesOnWithABetterToolThatItFinds) {
    LoadWeapons({{"Weapon_0", "knife"}, {"BR_Weapon_24", "knife"}});
    WeaponData::Equip("Weapon_0");
    WeaponData::onSelect(1);
    const Ref<Target> crate = TargetAt(1.5f);
    me->trigger.Hold(true);
    Run(0.2);
    AddToPlayer::GiveGunInBattle("BR_Weapon_24", 0);
    // Forgets the strikes of the old tool, so that only those of the new one count.
    crate->hits = 0;
    Run(2);
    EXPECT_GT(crate->hits, 2);
}

// A reload asked for during the pause after a shot is put off and not lost: nobody asks again, yet
// it runs once the half second has passed.
TEST_F(Character, ReloadsWhenTheLastShotIsOver) {
    TakeInHand("Weapon_30");  // half a second from shot to shot
    Shoot(0.02);
    me->currWeapon->Reload();
    EXPECT_FALSE(me->currWeapon->IsReload());
    Run(0.55);
    EXPECT_TRUE(me->currWeapon->IsReload());
}

// In third person the eye is behind the player, so the line of sight crosses whoever stands at his
// back. Such a one must stay unhurt, while the target farther along the same line is hit.
TEST_F(Character, SparesWhoStandsBehindItsBack) {
    LoadWeapons({{"Weapon_23", "rifle"}, {"Weapon_47", "lamp-gun"}});
    me->SetView(PlayerManager_2::ThirdPerson);
    Run(1);
    const Vector3 eyes = Camera::Main()->Object()->Position(), view = me->ViewDirection();
    const Ref<Target> behind = TargetAt(0), before = TargetAt(0);
    behind->Object()->SetPosition(eyes + view * 1.1f);
    before->Object()->SetPosition(eyes + view * 8);
    for (const Ref<Target>& one : {behind, before}) {
        one->Object()->Get<BoxCollider>()->SetSize({0.6f, 1, 0.4f});
        one->Object()->SetLayer(Layers::Find("Bot"));  // the eye steps before a wall
    }
    // Makes sure that the eye was far enough back; with the target beside or before the player the
    // test would mean nothing.
    ASSERT_LT(behind->Object()->Position().z, -0.3f);
    for (const char* const weapon : {"Weapon_23", "Weapon_47"}) {
        TakeInHand(weapon);
        Ammo::AddHalfAmmo(weapon);
        // Only this count starts anew. The other one has to stay at zero through both weapons.
        before->hits = 0;
        Shoot(0.6);
        EXPECT_EQ(behind->hits, 0) << weapon;
        EXPECT_GT(before->hits, 0) << weapon;
    }
}

TEST_F(Character, ReloadsForAsLongAsItsTableSays) {
    TakeInHand("Weapon_23");  // a second, where the clip takes two
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    const Ref<Animator>& figure = me->playerSuit->animator;
    Run(0.8);
    EXPECT_EQ(figure->State(figure->LayerOf("Hands")), "Reload_2");
    Run(0.3);
    EXPECT_EQ(figure->State(figure->LayerOf("Hands")), "Idle_2");
}

// Both pairs of hands are watched, the player's own arms and those of the figure in his suit, as
// each has its own Animator.
TEST_F(Character, IsSeenToLoadOnlyWhatItLoads) {
    const Ref<Animator> own = me->Object()->Get<PlayerEyes>()->Arms(), figure = me->playerSuit->animator;
    const auto loads = [](const Ref<Animator>& hands) {
        return hands->State(hands->LayerOf("Hands")).starts_with("Reload");
    };
    TakeInHand("Weapon_37");
    Ammo::AddHalfAmmo("Weapon_37");
    // One shot is enough to make this weapon reload by itself, which the loop below waits for.
    Shoot(0.02);
    while (!me->currWeapon->IsReload()) RunFrames(1);
    me->WeaponName("Weapon_23");  // in place of what it has just begun to load
    // Looked at frame by frame, since a wrong motion may last only a moment.
    for (int frame = 0; frame < 50; frame++) {
        RunFrames(1);
        ASSERT_FALSE(loads(own) || loads(figure)) << frame;
    }
    // After ten idle seconds the hands begin to inspect the weapon. A reload has to break into
    // that motion too.
    Run(10.5);
    ASSERT_TRUE(figure->State(figure->LayerOf("Hands")).starts_with("Inspect"));
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    Run(0.2);
    EXPECT_TRUE(loads(own) && loads(figure)) << "it was looking it over";
}

TEST_F(Character, SwimsOnWhileItChangesItsWeapon) {
    const Ref<SceneObject> arm = ObjectTrees::FindTransform(me->playerSuit->Object(), "Arm_Right");
    me->SetView(PlayerManager_2::ThirdPerson);
    TakeInHand("Weapon_23");
    // Switched off so that it doesn't set the rowing by its own judgement; the flag is set by hand
    // on the next line.
    me->Object()->Get<Swimming>()->SetEnabled(false);
    me->playerSuit->animator->Set("rows", true);
    Run(1);
    // Each later frame is compared with this one pose and not with the frame before, so a slow
    // drift is noticed as well.
    const Quaternion before = arm->LocalRotation();
    me->WeaponName("Weapon_37");
    for (int frame = 0; frame < 20; frame++) {
        RunFrames(1);
        ASSERT_LT(Quaternion::Angle(before, arm->LocalRotation()), 2) << frame;
    }
}

// A hit takes some green out of the tint, and 0.2 seconds later the model must be exactly white
// again.
TEST_F(Character, LightsUpWhomItHits) {
    TakeInHand("Weapon_23");
    const Ref<Target> somebody = TargetAt(5);
    somebody->Object()->Add<TargetableObject>();
    const Ref<Model> body = somebody->Object()->Add<Model>();
    Shoot(0.02);
    EXPECT_LT(body->tint.g, 1);
    Run(0.2);
    EXPECT_EQ(body->tint, Color::White);
}
