/*
 * Checks what happens around a change of weapon: which one is in hand, how fast the player runs,
 * when a shot is fired and what the figure shows. The tests choose weapons through WeaponData, as
 * a player does, or directly through WeaponName and TakeInHand, let some time pass and look at
 * currWeapon. Pace, rounds and inventory are shared state outside the figure, so they outlive it,
 * and several tests depend on just that.
 */
#include "Ammo.h"
#include "Battle.h"
#include "Character.h"
#include "GameMode.h"
#include "LoweredWeapon.h"
#include "PlayerSpeedController.h"
#include "PlayerSuit.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "WeaponTables.h"

TEST_F(Character, TakesNoWeaponWhenTheMatchIsOver) {
    WeaponData::Instance().currentWeapons = {"None", "Weapon_0", "Weapon_23", "None", "None"};
    // Places count from 0 here and the tables' Slot from 1, so 2 takes the weapon of the third
    // slot.
    WeaponData::onSelect(2);
    EXPECT_TRUE(me->currWeapon->IsArmed);
    Events::BroadcastString("Finish");
    WeaponData::onSelect(1);
    EXPECT_FALSE(me->currWeapon->IsArmed);
    Events::BroadcastString("Replay");
    WeaponData::onSelect(1);
    EXPECT_TRUE(me->currWeapon->IsArmed) << "the next one has begun";
}

TEST_F(Character, RunsAsFastAsAllSayTogether) {
    // The rifle has Slot=3 and the knife Slot=2, so below they are chosen by 2 and 1.
    LoadWeapons({{"Weapon_26", "rifle", "model=burst-rifle scope=3"}, {"Weapon_0", "knife"}});
    WeaponData::Equip("Weapon_26");
    WeaponData::Equip("Weapon_0");
    PlayerSpeedController::SetMod(SpeedMods::ARMOR, 0.9f);
    const auto paceWith = [](int slot) {
        WeaponData::onSelect(slot);
        return PlayerSpeedController::GetPlayerSpeed();
    };
    // The armor's 0.9 is already in it: 6.6 * 0.9 = 5.94. Aiming halves that to 2.97.
    EXPECT_FLOAT_EQ(paceWith(2), 5.94f);
    // Choosing the same weapon again has to end the aiming just as choosing another one does.
    for (const int next : {2, 1}) {
        WeaponData::onSelect(2);
        me->currWeapon->Scope();
        EXPECT_FLOAT_EQ(PlayerSpeedController::GetPlayerSpeed(), 2.97f);
        EXPECT_FLOAT_EQ(paceWith(next), 5.94f) << "nobody runs with his eye at the scope";
    }
    Battle::Begin(GameMode::BattleRoyale);
    EXPECT_FLOAT_EQ(paceWith(2), 5.94f);
    // The second choice finds a factor left by the first. It must replace it, since 1.2 * 1.2
    // would give 8.55 in place of 7.13.
    for (int again = 0; again < 2; again++)
        EXPECT_FLOAT_EQ(paceWith(1), 5.94f * 1.2f) << "a blade is light, however often it is chosen";
    EXPECT_FLOAT_EQ(paceWith(2), 5.94f);
}

TEST_F(Character, RunsAsAlwaysAfterAWalkThatItEndedWhileItAimed) {
    TakeInHand("Weapon_24");
    const float runs = PlayerSpeedController::GetPlayerSpeed();
    me->currWeapon->Scope();
    EXPECT_EQ(PlayerSpeedController::GetPlayerSpeed(), runs / 2);
    // The figure goes while it aims, so nobody lowers the scope; the halved pace must still not
    // stay for the next one.
    me->Object()->DestroyNow();
    EXPECT_EQ(PlayerSpeedController::GetPlayerSpeed(), runs);
}

TEST_F(Character, BeginsAMatchAndALifeWithWhatItHadChosenItself) {
    WeaponData& carried = WeaponData::Instance();
    carried.SetEmptyInventory();
    WeaponData::Equip("Weapon_0");
    WeaponData::Equip("Weapon_23");
    // Makes a new figure, as a new match does, and names what it has in hand after a moment. What
    // it knows of the last choice can only come from outside the old figure.
    const auto beginsWith = [&] {
        me->Object()->DestroyNow();
        me = Copy("Player")->Get<PlayerManager_2>();
        me->Rebirth(true);
        Run(0.1);
        return me->currWeapon->Object()->Name();
    };
    EXPECT_EQ(beginsWith(), "Weapon_23");
    // Clip and reserve are both empty, so loading can't help and the shot leads to the knife.
    Ammo::clipCounts["Weapon_23"] = Ammo::ammoCounts["Weapon_23"] = 0;
    Shoot(0.1);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_0");
    EXPECT_EQ(beginsWith(), "Weapon_23") << "only its emptiness had put the knife into his hand";
    WeaponData::CheckAutoChangeWeapon("Weapon_23");
    me->GetDamage(1000, 0, "");
    me->Rebirth(false);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_23");
    WeaponData::onSelect(1);
    EXPECT_EQ(beginsWith(), "Weapon_0");

    // This time the weapon he had chosen himself is gone from the inventory as well, so the memory
    // of it must not bring it back.
    WeaponData::onSelect(2);
    SetRounds("Weapon_23", 0, 0);
    WeaponData::CheckAutoChangeWeapon("Weapon_23");
    carried.SetEmptyInventory();
    WeaponData::Equip("Weapon_0");
    EXPECT_EQ(beginsWith(), "Weapon_0") << "the island gives him nothing else";
}

TEST_F(Character, GainsNothingByChangingItsWeapons) {
    const Ref<Target> target = TargetAt(1.5f);
    // Holds the trigger while the weapons take turns, and returns the damage. Turns begin as long
    // as less than 4 s have passed: 0.82 gives five of them, 4.1 s, and 5 gives a single one. The
    // clips are filled so that no loading comes between.
    const auto dealt = [&](const std::vector<const char*>& weapons, double each) {
        for (const char* const weapon : weapons) Ammo::clipCounts[weapon] = 100;
        Run(1);
        target->suffered = 0;
        me->trigger.Hold(true);
        for (int i = 0; i * each < 4; i++) {
            me->WeaponName(weapons[size_t(i) % weapons.size()]);
            Run(each);
        }
        me->trigger.Hold(false);
        return target->suffered;
    };
    for (const auto& [one, other] : {std::pair{"Weapon_30", "Weapon_0"}, {"Weapon_23", "Weapon_30"}}) {
        const float best = std::max(dealt({one}, 5), dealt({other}, 5));
        for (const double each : {0.1, 0.32, 0.5, 0.82})
            EXPECT_LE(dealt({one, other}, each), best) << one << " and " << other << ", each for " << each << " s";
    }
}

TEST_F(Character, ShootsAsSoonAsAWeaponIsUpIfItWasAskedBefore) {
    TakeInHand("Weapon_23");
    me->WeaponName("Weapon_30");
    EXPECT_TRUE(Scenes::FindFirst<LoweredWeapon>());
    // The press falls into the change and is over before the weapon is up. It is remembered: no
    // round is gone yet, and one is 0.35 s later.
    Shoot(0.02);
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 6);
    Run(0.35);
    EXPECT_EQ(me->currWeapon->AmmoInClip(), 5);
    EXPECT_FALSE(Scenes::FindFirst<LoweredWeapon>()) << "the one from before has sunk";
}

TEST_F(Character, HasItsWeaponBackAfterAGrenadeAndShootsWithTheNextPress) {
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Equip("Weapon_23");
    // A short press, and one that lasts beyond the throw. In the second case the trigger is still
    // down when the gun returns, and the gun must not fire from it: the clip stays at 5.
    for (const double held : {0.02, 4.}) {
        me->WeaponName("Weapon_260");
        SetRounds("Weapon_260", 1, 0);
        Run(0.5);
        Ammo::clipCounts["Weapon_23"] = 5;
        me->trigger.Hold(true);
        Run(held);
        if (held < 1) me->trigger.Hold(false);
        Run(2);
        EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_23") << held;
        EXPECT_EQ(me->currWeapon->AmmoInClip(), 5) << held;
        me->trigger.Hold(false);
        // A frame between release and press, so that the game sees two presses and not one long
        // one.
        RunFrames(1);
        Shoot(0.02);
        EXPECT_EQ(me->currWeapon->AmmoInClip(), 4) << held;
    }
}

TEST_F(Character, HoldsWhatItChangesToInItsOwnWay) {
    const Ref<Animator>& figure = me->playerSuit->animator;
    const auto held = [&] { return figure->State(figure->LayerOf("Hands")); };
    TakeInHand("Weapon_30");
    Run(0.3);
    EXPECT_EQ(held(), "Idle_3");
    TakeInHand("Weapon_23");
    Run(0.3);
    EXPECT_EQ(held(), "Idle_2");
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    // The change comes in the middle of loading, whose movement must give way to the new weapon's
    // hold.
    Run(0.1);
    TakeInHand("Weapon_30");
    Run(0.3);
    EXPECT_EQ(held(), "Idle_3") << "while he loaded";
}
