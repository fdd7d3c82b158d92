/*
 * Blows, healing, poison, fire and deep water are let loose on the player's character, and then
 * its health, armour, speed and looks are compared with worked-out numbers. Time passes only
 * through helpers such as Run and RunFrames. A reborn character can't be hurt for a while, so a
 * test either waits some seconds or lets it shoot before the blow that shall count. Life::Mine()
 * is the life of the local player, while life belongs to one character, and the two differ as soon
 * as a second character stands there.
 */
#include "Ammo.h"
#include "BattleRoyaleController.h"
#include "Character.h"
#include "DamageCollider.h"
#include "Engine/Data/Localization.h"
#include "Life.h"
#include "Messages.h"
#include "PlayerSpeedController.h"
#include "Weapon.h"
#include "WeaponTables.h"

TEST_F(Character, IsHurtUntilItDiesAndComesBackSafe) {
    const auto health = [] { return Life::Mine().Health(); };
    me->GetDamage(50, 0, "");
    EXPECT_EQ(health(), 50) << "the protection begins after half a second";
    // By now the half second is over, so the same blow of 50 takes nothing. The three seconds
    // further down outlast the protection, and damage counts again.
    Run(0.6);
    me->GetDamage(50, 0, "");
    EXPECT_EQ(health(), 50);
    Run(3);
    Life::Mine().SetArmor(30);
    me->GetDamage(20, 0, "");
    EXPECT_EQ(Life::Mine().Armor(), 10);
    // Of these 30 the armour takes its last 10 and health the other 20, so 50 falls to 30.
    me->GetDamage(30, 0, "");
    EXPECT_EQ(health(), 30);
    int healed = 0;
    // Healing is damage below zero and goes through the same event. The first call lifts 30 to
    // 100, not to 130; the second changes nothing and so must not be told.
    Events::onMyPlayerDamaged.Add({me.Get(), [&](float) { healed++; }});
    for (int i = 0; i < 2; i++) me->GetDamage(-100, 0, "");
    EXPECT_EQ(health(), 100);
    EXPECT_EQ(healed, 1) << "he is whole already";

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
    // The old character is kept as the stranger and its copy becomes the player, so from here
    // Life::Mine() has to follow the copy.
    const Ref<PlayerManager_2> other = me;
    me = Copy("Player", At({5, 0, 0}))->Get<PlayerManager_2>();
    me->Rebirth(true);
    // Four seconds take both beyond the protection of the newborn; otherwise the 30 below would
    // not count.
    Run(4);
    int felt = 0;
    Events::onMyPlayerDamaged.Add({me.Get(), [&](float) { felt++; }});
    Events::onMyPlayerDeath.Add({me.Get(), [&] { felt++; }});
    Events::onHealthChanged.Add({me.Get(), [&] { felt++; }});

    other->trigger.Hold(true);
    other->GetDamage(30, 0, "");
    RunFrames(1);
    EXPECT_TRUE(other->isShoot && !me->isShoot);
    EXPECT_EQ(other->life->Health(), 70);
    other->GetDamage(70, 0, "");
    EXPECT_TRUE(other->dead() && !me->dead());
    EXPECT_EQ(Life::Mine().Health(), 100);
    EXPECT_EQ(felt, 0) << "he is told what somebody else suffers";

    // The counterpart of the zero above: the same listeners do hear it when their own character is
    // hurt.
    me->GetDamage(10, 0, "");
    EXPECT_EQ(me->life->Health(), 90);
    EXPECT_GT(felt, 0);
}

TEST_F(Character, CanBeHurtAsSoonAsItFights) {
    for (const char* const weapon : {"Weapon_23", "Weapon_0", "Weapon_260", "Weapon_40"}) {
        TakeInHand(weapon);
        // Each round starts from a rebirth, which gives back the 10 lost with the weapon before
        // and protects anew. So one and the same blow leaves 100 before the first shot and 90
        // after it.
        me->Rebirth(false);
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
    // The box is 4 wide around z 20, so the sea reaches from 18 to 22, and the place 0 used below
    // is dry.
    sea->SetPosition({0, 0, 20});
    const Ref<BoxCollider> reach = sea->Add<BoxCollider>();
    reach->SetTrigger(true);
    reach->SetSize({4, 4, 4});
    const Ref<DamageCollider> zone = sea->Add<DamageCollider>();
    zone->damage = 25;
    zone->time = 0.5f;
    zone->warning = "royale.inSea";
    std::vector<std::string> read;
    Messages::onShow.Add({zone.Get(), [&](const std::string& text, float) { read.push_back(text); }});
    const Ref<SceneObject> warmUp = Make("Match");
    warmUp->Add<BattleRoyaleController>();
    me->Object()->SetPosition({0, 0, 20});
    Run(5);  // newborn, he is safe for a while
    EXPECT_TRUE(read.empty()) << "nobody drowns before the take-off";
    // With the warm-up gone the zone may hurt. He is taken out of the sea at once, so that the
    // first case with 20 is a fresh entry.
    warmUp->DestroyNow();
    me->Object()->SetPosition({});
    Run(1);
    struct Case {
        float place, left;
        double seconds;
    };
    // Going in costs 25 at once and then 25 for each further half second. A return after 0.1
    // seconds on land costs nothing yet, since the half second since the last loss isn't over;
    // after a whole second on land the loss comes at once again.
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
    EXPECT_EQ(read, (std::vector{Localization::Text("royale.inSea"), std::string()}))
        << "once, though he went in twice, and no longer when he is dead";
}

TEST_F(Character, FeelsWhatIsSentToIt) {
    Run(5);  // nobody is hurt at the beginning
    // Health is read with no frame in between, so what is sent to one's own character has to
    // arrive within the call.
    me->SendDamage(30, 7, "Weapon_23");
    EXPECT_EQ(Life::Mine().Health(), 70);
}

TEST_F(Character, SuffersFromPoisonAndFireForAWhile) {
    // Sting slows by 25 percent and takes 3 a second for 4 seconds; Torch takes 4 a second for 3
    // seconds.
    LoadWeapons({{"Sting", "rifle", "Perk=2"}, {"Torch", "rifle", "Perk=3"}},
        R"("ItemPerks":{"ItemPerk_2":{"Value":"25","ExtraValue":"3","Time":"4"},
            "ItemPerk_3":{"Value":"4","Time":"3"}})");
    Run(4);
    me->GetDamage(10, 1, "Sting");
    me->GetDamage(10, 1, "Sting");
    Run(2.1);
    // Two blows of 10 and two seconds of a single poison leave 74. Were the poisons added up, it
    // would be 68.
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 100 - 20 - 2 * 3) << "the same one poisons once";
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 6.6f * 0.75f);
    me->GetDamage(10, 2, "Torch");
    for (const bool isOutside : {true, false}) {
        me->SwitchCameras(me->camera_mode);
        Run(0.1);
        EXPECT_EQ(me->Object()->Child("Effect")->IsActive(), isOutside) << "flames before one's own eyes";
    }
    Run(4.8);
    // Three blows make 30, the whole poison 4 times 3 and the whole fire 3 times 4, which leaves
    // 46. The slowness has ended with the poison.
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 100 - 30 - 4 * 3 - 3 * 4);
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 6.6f);
    me->GetDamage(10, 1, "Sting");
    Run(2);
    me->GetDamage(10, 3, "Sting");
    // The first poison ends 4 seconds after its blow and 4.5 have passed, but the second lasts
    // until 6. The end of the first must not give the speed back.
    Run(2.5);
    EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 6.6f * 0.75f) << "the later poison still works";
    // The second poison had 1.5 seconds to go, and none of it may follow him into the new life.
    me->Rebirth(false);
    Run(2);
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 100);

    Run(2);
    me->GetDamage(10, 1, "Torch");
    EXPECT_TRUE(me->Object()->Child("Effect"));
    Events::BroadcastString("Finish");
    RunFrames(1);
    EXPECT_FALSE(me->Object()->Child("Effect")) << "who has won doesn't go on burning";

    me->Rebirth(false);
    Run(4);
    me->GetDamage(10, 1, "Torch");
    EXPECT_TRUE(me->Object()->Child("Effect"));
    me->GetDamage(100, 1, "Torch");
    RunFrames(1);
    EXPECT_FALSE(me->Object()->Child("Effect")) << "nor who is dead";
}

TEST_F(Character, HoldsAWeaponThatShinesWhenItIsBack) {
    TakeInHand("Weapon_42");
    me->GetDamage(10000, 0, "");
    Run(1);
    me->Rebirth(false);
    // A second passes on either side of the rebirth, so that what death and return do over time
    // has been done before the material is read.
    Run(1);
    const Ref<Model> weapon = me->currWeapon->Object()->Child("Model")->Get<Model>();
    EXPECT_EQ(weapon->SharedMaterial().GetFloat("_LightsOut"), 0);
}

// It dies in the middle of a burst, a blow or reloading, with the
// finger on the trigger; seen from outside it keeps its weapon.
TEST_F(Character, DoesNothingMoreWhenItIsDead) {
    me->SetView(PlayerManager_2::ThirdPerson);
    const Ref<Target> target = TargetAt(1.8f);
    for (const char* const weapon : {"Weapon_25", "Weapon_0", "Weapon_23"}) {
        // The rebirth at the end of the last round protects him, and the deadly blow must not fall
        // into that time.
        Run(4);
        me->Object()->SetPosition({});
        TakeInHand(weapon);
        // Weapon_25 has three rounds for its burst. Weapon_23 has an empty clip and three in
        // reserve, so the trigger makes it reload; a clip above 0 would show that the dead man
        // finished it.
        Ammo::clipCounts["Weapon_25"] = Ammo::ammoCounts["Weapon_23"] = 3;
        Ammo::clipCounts["Weapon_23"] = 0;
        me->trigger.Hold(true);
        Run(0.02);
        me->GetDamage(1000, 0, "");
        ASSERT_TRUE(me->dead());
        // Hits from before his death are allowed, so only those that come in the next two seconds
        // would fail.
        const int hits = target->hits;
        Run(2);
        EXPECT_EQ(target->hits, hits) << weapon;
        EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 0) << weapon;
        EXPECT_GE(Ammo::clipCounts["Weapon_25"], 2) << "one shot at most was before";
        // The trigger is let go before the rebirth, or the next round would begin with it held.
        me->trigger.Hold(false);
        me->Rebirth(false);
    }
}
