/*
 * Tries out weapons and hazards that do more than send a bullet: a beam, a charge, a ball that is
 * thrown away, a running crab, a powder barrel and a leech, and after them cold, the order of
 * barrels, laughter and two aids for aiming and throwing. The fixture loads a small weapon table;
 * a test takes a weapon in hand, works the trigger, lets time pass with Run or RunFrames and then
 * reads what the targets have suffered. Clips, slots and the selected weapon are static state
 * shared with the game, so the order in which a test equips, holds and takes matters.
 */
#include "AimingAids.h"
#include "Ammo.h"
#include "Barrels.h"
#include "Character.h"
#include "Grenade.h"
#include "HamsterController.h"
#include "Leech.h"
#include "LeftHandWeapon.h"
#include "ObjectTrees.h"
#include "PauseController.h"
#include "PlayerSpeedController.h"
#include "PowderBarrel.h"
#include "PowerIndicator.h"
#include "SpecialPhrasesController.h"
#include "SpecialWeaponEffectOnPlayer.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "WeaponTables.h"

// Things with their own way of hurting, or of being lost.
struct OddWeapons : Character {
    OddWeapons() {
        // An entry is a name, a second word and, where needed, a string of key=value pairs;
        // Weapon_47 and its beam do without the pairs.
        LoadWeapons({
            {"Weapon_46", "crossbow", "model=thunder-jar kind=Impulse projectile=Impulse throw=9 Rapid=0.5 AmmoClip=5"},
            {"Weapon_47", "lamp-gun"},
            {"Weapon_267", "grenade", "model=crab projectile=HamsterController Damage=100 LifeTime=9 throw=2"},
            {"BR_Weapon_2", "grenade",
                "table=Things model=keg projectile=Basketball Slot=2 Damage=0 AmmoMax=-1 LifeTime=0"},
            {"BR_Weapon_24", "knife", "table=Things Rank=4"},
        });
    }
    // The ammo is added first, so that the weapon already has something to fire when it comes into
    // the hand.
    void Take(const std::string& weapon) {
        Ammo::AddHalfAmmo(weapon);
        TakeInHand(weapon);
    }
};

TEST_F(OddWeapons, ABeamLightsUpAndThenHurtsForAsLongAsItStands) {
    const Ref<Target> near = TargetAt(10), far = TargetAt(14);
    Take("Weapon_47");
    me->trigger.Hold(true);
    // A quarter of a second is still within the time it takes to light up, so nobody is hurt yet.
    // The second that follows brings 8 to 12 hits.
    Run(0.25);
    EXPECT_EQ(near->hits, 0);
    Run(1);
    EXPECT_NEAR(near->hits, 10, 2);
    EXPECT_EQ(far->hits, 0);
    me->trigger.Hold(false);
    Run(0.1);
    // The count is read 0.1 s after the trigger is let go, so that no late hit slips into the
    // comparison below.
    const int hits = near->hits;
    EXPECT_FALSE(me->isShoot);
    // Near now stands at 18, behind far at 14. The beam stops at the first body it meets, so this
    // time far is hurt and near keeps his old count.
    near->Object()->SetPosition({0, 1.6f, 18});
    Shoot(1);
    EXPECT_EQ(near->hits, hits) << "it ends before him";
    EXPECT_GT(far->hits, 0);
    // Two rounds don't last for 1.2 s of burning, so the weapon begins to reload by itself and has
    // to put out its effects as it does.
    Ammo::clipCounts["Weapon_47"] = 2;
    me->trigger.Hold(true);
    Run(1.2);
    me->trigger.Hold(false);
    EXPECT_TRUE(me->currWeapon->IsReload());
    for (const Ref<Particles>& effect : me->currWeapon->Object()->GetAllBelow<Particles>())
        EXPECT_FALSE(effect->IsPlaying()) << "it burns on while it is loaded";
}

TEST_F(OddWeapons, ABeamGoesAlongIntoTheOtherHandButNeedsATrigger) {
    // Two frames let picture and sound catch up with what was done. The lambda also expects both
    // to agree, so a beam that is seen but not heard, or the other way round, fails at whichever
    // call finds it.
    const auto burns = [&] {
        RunFrames(2);
        const auto playing = me->currWeapon->Object()->GetAllBelow<Particles>();
        const bool isSeen = std::ranges::any_of(playing, [](const Ref<Particles>& one) { return one->IsPlaying(); });
        const bool isHeard = IsHeard("weapons/beam/loop");
        EXPECT_EQ(isSeen, isHeard);
        return isSeen;
    };
    Take("Weapon_47");
    me->trigger.Hold(true);
    Run(1);
    me->SwitchCameras(me->camera_mode);
    EXPECT_TRUE(burns());
    me->trigger.Hold(false);
    Run(1);
    // With the trigger loose, switching hands must not light the beam, neither the first time nor
    // the second.
    for (int i = 0; i < 2; i++) {
        me->SwitchCameras(me->camera_mode);
        EXPECT_FALSE(burns());
    }
    me->trigger.Hold(true);
    Run(1);
    // The trigger stays down from here to the end: the pause puts the beam out, the return lights
    // it again without a new pull, and death ends it although he still holds on.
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
    // He stands just as far away but 1.2 to the side, where a blast would probably reach him and a
    // touch does not.
    beside->Object()->SetPosition({1.2f, 1.6f, 10});
    Take("Weapon_46");
    Shoot(0.02);
    Run(0.5);
    EXPECT_EQ(hit->suffered, 50);
    EXPECT_EQ(beside->hits, 0);
}

TEST_F(OddWeapons, ABallIsGoneUntilItIsTakenUp) {
    WeaponData::Equip("BR_Weapon_2");
    // The ball comes into a hand whose trigger is already down. It may not fly until the trigger
    // has been let go and pulled anew.
    me->trigger.Hold(true);  // he still strikes
    Take("BR_Weapon_2");
    Run(0.5);
    EXPECT_FALSE(Scenes::FindFirst<Whizzbang>());
    me->trigger.Hold(false);
    Shoot(0.02);
    // After 50 s the ball still lies on the ground, so its LifeTime=0 doesn't make it vanish.
    Run(50);
    // Slot=2 in the table is index 1 here, as the slots are counted from zero.
    EXPECT_TRUE(WeaponData::IsSlotEmpty(1));
    EXPECT_FALSE(me->currWeapon);
    const Ref<Whizzbang> ball = Scenes::FindFirst<Whizzbang>();
    ASSERT_TRUE(ball);
    EXPECT_LT(ball->Object()->Position().y, 0.5f);
    // The ball's position is read at each call, and 0.1 s is left for the touch to be noticed.
    const auto reachIt = [&] {
        me->Object()->SetPosition(ball->Object()->Position());
        Run(0.1);
    };
    // This is a reference to the slot itself, so it shows at once whether the ball has gone back
    // in. An occupied slot keeps what it has.
    std::string& tool = WeaponData::Instance().currentWeapons[1] = "BR_Weapon_24";
    reachIt();
    EXPECT_EQ(tool, "BR_Weapon_24") << "he has found something better";
    tool = WeaponData::None;
    WeaponData::Equip("Weapon_47");
    // The ball's slot is free now, but another weapon is selected, and so the ball stays on the
    // ground.
    WeaponData::onSelect(WeaponData::SlotOf("Weapon_47"));
    reachIt();
    EXPECT_EQ(tool, WeaponData::None) << "he fights";
    // With his own empty slot selected nothing stands in the way: the flying object is destroyed,
    // the slot bears the ball's name again and the ball is armed in his hand.
    WeaponData::Instance().TakeSlot(1);
    reachIt();
    EXPECT_FALSE(ball);
    EXPECT_EQ(tool, "BR_Weapon_2");
    EXPECT_TRUE(me->currWeapon && me->currWeapon->IsArmed);
}

TEST_F(OddWeapons, ACrabRunsToWhoeverIsNearest) {
    // The torque drops as the crab gets faster, from 50 at a pace of 2 to 25 at 3.5 and nothing at
    // 4, which keeps it from speeding up without end. The pace of 9 shows that it doesn't turn
    // negative beyond that.
    for (const auto& [pace, torque] : {std::pair{0.f, 50.f}, {2.f, 50.f}, {3.5f, 25.f}, {4.f, 0.f}, {9.f, 0.f}})
        EXPECT_EQ(HamsterController::TorqueAt(pace), torque);
    const Ref<SceneObject> crab = Copy("Whizzbangs/HamsterController", Vector3(0, 0.3f, 12));
    crab->Get<HamsterController>()->attackMyPlayer = true;
    Run(1);
    EXPECT_TRUE(crab->Child("Hearts")->IsActive());
    Run(4.5);
    EXPECT_FALSE(crab) << "it burst at his feet";
    // This copy starts from the same place but isn't told to attack this player, so its hearts
    // stay off. It still has to move on by more than 0.3.
    const Ref<SceneObject> lost = Copy("Whizzbangs/HamsterController", Vector3(0, 0.3f, 12));
    Run(2.5);
    ASSERT_TRUE(lost);
    EXPECT_FALSE(lost->Child("Hearts")->IsActive()) << "it spares who threw it";
    EXPECT_GT(Vector3::Distance(lost->Position(), {0, 0.3f, 12}), 0.3f);
}

TEST_F(OddWeapons, APowderBarrelTakesAlongWhoeverStandsBesideIt) {
    const Ref<Target> near = TargetAt(12), far = TargetAt(25);
    // The barrel lies 2 from near and 15 from far, so the blast has to reach the one and spare the
    // other.
    const Ref<SceneObject> barrel = Copy("Playground/PowderBarrel", Vector3(0, 0.5f, 10));
    barrel->Get<PowderBarrel>()->Explode();
    Run(0.1);
    EXPECT_GT(near->suffered, 0);
    EXPECT_EQ(far->hits, 0);
    EXPECT_FALSE(barrel->IsActive());
}

TEST_F(OddWeapons, TheSecondOfAPairLiesInTheLeftHand) {
    Take("Weapon_46");
    // It is made as a child of the weapon in the right hand, so without LeftHandWeapon it would
    // stay there instead of moving to the left hand's point.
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
    // At a speed of 30 it covers the 3 to its victim in about 0.1 s, well within the half second
    // before the first check.
    leech->Launch({0, 0, 30});
    Run(0.5);
    EXPECT_FLOAT_EQ(victim->suffered, 40);
    Run(3);
    EXPECT_FLOAT_EQ(victim->suffered, 46);
    // Three seconds of draining took 6, from 40 to 46. At that pace 20 more seconds would take 40
    // and end at 86, so staying below 60 means that the leech has let go.
    Run(20);
    EXPECT_LT(victim->suffered, 60) << "it is gone";
}

TEST_F(OddWeapons, ColdSlowsAndPasses) {
    const float usual = PlayerSpeedController::GetPlayerSpeed();
    const Ref<SpecialWeaponEffectOnPlayer> cold = me->Object()->Add<SpecialWeaponEffectOnPlayer>();
    // A second freeze on top of the first doesn't slow him again: his speed is a half, not a
    // quarter, and one StopFreeze gives back the whole.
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
    // If the three barrels are equally likely, the odds that 99 shots miss one of them are about 1
    // in 10 to the 17th, so this doesn't fail by chance. The set also shows that no number outside
    // 0 to 2 comes up.
    for (int i = 0; i < 99; i++) fired.insert(byChance.Next());
    EXPECT_EQ(fired, (std::set{0, 1, 2}));
    EXPECT_EQ(together.Next(), Barrels::All);
}

TEST_F(OddWeapons, WhoeverShootsOnAndOnLaughs) {
    const Ref<SpecialPhrasesController> phrases = me->Object()->Add<SpecialPhrasesController>();
    int laughs = 0;
    phrases->onLaugh.Add([&] { laughs++; });
    me->Disarm();  // or the weapon would say whether he shoots
    // The quiet round has to come first, since laughs isn't set back between the two. Each lasts
    // 3000 frames of 0.1 s, which is five minutes.
    for (const bool shoots : {false, true}) {
        me->isShoot = shoots;
        for (int i = 0; i < 300 * 10; i++) Frame::Run(0.1);
        EXPECT_EQ(laughs > 0, shoots);
    }
}

TEST_F(OddWeapons, ToolsShowWhereHelpAimsAndHowHardOneThrows) {
    // The follower has no link to the proxy; it turns to the same angle because AutoAimGetter is
    // on it.
    const Ref<SceneObject> proxy = Make("AutoAimProxy"), follower = Make();
    proxy->SetLocalEulerAngles({10, 40, 0});
    follower->Add<AutoAimGetter>();
    RunFrames(2);
    EXPECT_NEAR(follower->LocalEulerAngles().y, 40, 0.01f);

    Write("Test/Tools.xml",
        R"(<panel><FilledSprite name="power" of="plain" width="9" height="9"><PowerIndicator/></FilledSprite></panel>)");
    Copy("Test/Tools");
    EXPECT_EQ(Scenes::Find("power")->Get<FilledSprite>()->FillAmount(), 0);
    // The instance exists only once the panel has been copied. It fills the sprite it sits on, at
    // once and without a frame in between.
    PowerIndicator::instance->SetFill(0.5f);
    EXPECT_EQ(Scenes::Find("power")->Get<FilledSprite>()->FillAmount(), 0.5f);
}
