/*
 * Checks what this machine shows and plays when others fight, and what it tells them of its own
 * player's shots. Tells feeds in the other player's streamed state, Calls her remote calls, and
 * SheSends creates what she fires; the tests then look at sounds, scene objects and effects. State
 * and calls are separate messages, so a shot counter may arrive after the weapon it belongs to is
 * gone, and several tests play through just that. What she fires is moved here, but its end and
 * its damage come from her game.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "GameMode.h"
#include "Life.h"
#include "OtherPlayers.h"
#include "PlayerHealth.h"
#include "PlayerTeam.h"
#include "Weapon.h"

// She does what this machine's player does, as his game tells it 15 times a second.
TEST_F(OtherPlayersTests, AreHeardAsOftenAsTheyShoot) {
    for (const char* const weapon : {"Weapon_23", "Weapon_25", "Weapon_30", "Weapon_0", "Weapon_37", "Weapon_40"}) {
        Calls(annas, "WeaponName", {weapon});
        TakeInHand(weapon);
        const Sound* const shot = me->currWeapon->Controller()->ShootSound;
        int sounding = 0, heard = 0;
        double next = 0;
        for (int frame = 0; frame < 150; frame++) {
            // The trigger is held for one frame in 75, at frames 10 and 85, so he shoots twice.
            // She repeats both shots, which makes the 2 * 2 sounds expected below.
            me->trigger.Hold(frame % 75 == 10);
            if (Relay::Clock() >= next) {
                // His state goes through the same bytes as on the network and comes back as hers;
                // only the position is changed, so that she stands apart from him.
                PacketWriter his;
                static_cast<Streamed&>(*me->Object()->Get<PlayerStream>()).WriteState(his);
                PlayerState told = PacketReader(his.Bytes()).Take<PlayerState>();
                told.position = {0, 0, 5};
                Tells(told, Relay::Clock());
                next = Relay::Clock() + 1 / 15.;
            }
            RunFrames(1);
            // A sound plays on for many frames, so only a rise over the frame before counts as a
            // new shot. Counts of 0, 1, 1, 2 add 1, 0 and 1, which makes two shots; a fall adds
            // nothing because of the max.
            const int now = int(std::ranges::count(Sounds::Now(), shot, &Sounds::Heard::sound));
            heard += std::max(0, now - std::exchange(sounding, now));
        }
        EXPECT_EQ(heard, 2 * 2) << weapon;
    }
}

TEST_F(OtherPlayersTests, DontShootWithTheNextWeaponWhatTheyShotWithTheOneBefore) {
    Calls(annas, "WeaponName", {"Weapon_23"});
    Run(1);
    // This first state gives the shot counter its starting value of 0, against which the 5 below
    // is a jump.
    Tells({.position = {0, 0, 5}}, Relay::Clock());
    Run(0.2);
    Tells({.position = {0, 0, 5}, .shots = 5}, Relay::Clock());
    // No frame runs between the jump of the counter and this change of weapon, so both take effect
    // together. Sounds of the new weapon for all five old shots would exceed the limit of one
    // below.
    Calls(annas, "WeaponName", {"Weapon_30"});
    // He takes the same weapon only so that its shooting sound can be looked up and counted.
    TakeInHand("Weapon_30");
    const Sound* const shot = me->currWeapon->Controller()->ShootSound;
    int sounding = 0, heard = 0;
    for (int frame = 0; frame < 180; frame++) {
        RunFrames(1);
        const int now = int(std::ranges::count(Sounds::Now(), shot, &Sounds::Heard::sound));
        heard += std::max(0, now - std::exchange(sounding, now));
    }
    EXPECT_LE(heard, 1);
}

TEST_F(OtherPlayersTests, ShakeTheWallBehindWhichOneStands) {
    // The wall stands at the origin, 0.2 thick. She stands at z = 5 and is turned by 180 degrees,
    // so that she faces it.
    Write("Test/Wall.xml", R"(<object position="0 1 0"><BoxCollider _size="4 4 0.2"/>
        <BuildInGameDamage hitScaleTransform="Look"/><object name="Look"/></object>)");
    const Ref<SceneObject> look = Copy("Test/Wall")->Child("Look");
    Calls(annas, "WeaponName", {"Weapon_23"});
    Run(1);
    const auto shakes = [&](uint8_t shots) {
        Tells({.position = {0, 0, 5}, .yaw = 180, .shots = shots}, Relay::Clock());
        bool isShaken = false;
        for (int frame = 0; frame < 30; frame++) {
            RunFrames(1);
            // The shake may be over before the 30 frames are, so one frame with another scale is
            // enough and is remembered.
            isShaken |= look->LocalScale() != Vector3::One;
        }
        return isShaken;
    };
    // The call with 0 shots sets the counter's start and shows that the wall is still without a
    // shot. It has to come first, as only the step from 0 to 1 is a shot.
    EXPECT_FALSE(shakes(0));
    EXPECT_TRUE(shakes(1));
}

TEST_F(OtherPlayersTests, HoldADarkBeamWhateverTheyShotWithTheWeaponBefore) {
    LoadWeapons({{"Weapon_47", "lamp-gun"}});
    Calls(annas, "WeaponName", {"Weapon_47"});
    // The counter leaps from 0 to 9 while isShoot is set in none of the states. Such a leap must
    // not switch the beam on.
    for (const uint8_t shots : {0, 0, 0, 0, 9, 9, 9}) {  // her network was gone
        Tells({.position = {0, 0, 5}, .shots = shots}, Relay::Clock());
        Run(0.1);
    }
    EXPECT_FALSE(her->isShoot);
}

TEST_F(OtherPlayersTests, HearThatHeIsSafeUntilHeFightsAlsoWhenHeDiedShooting) {
    // Reads the flag from the bytes that he sends, so the test sees what others are told and not
    // only what this machine knows.
    const auto isToldSafe = [&] {
        PacketWriter his;
        static_cast<Streamed&>(*me->Object()->Get<PlayerStream>()).WriteState(his);
        return PacketReader(his.Bytes()).Take<PlayerState>().isSafe;
    };
    Run(6);
    TakeInHand("Weapon_23");
    // He isn't safe any more at this point, so the true after the rebirth can come only from the
    // rebirth.
    EXPECT_FALSE(isToldSafe());
    me->trigger.Hold(true);
    Run(0.1);
    // He dies with the trigger held and lets go only when he is dead. The shooting of the old life
    // must not end the safety of the next one.
    me->GetDamage(10000, me->Owner()->ActorNumber(), "");
    me->trigger.Hold(false);
    Run(1);
    me->Rebirth(false);
    Run(0.1);
    EXPECT_TRUE(isToldSafe());
    TakeInHand("Weapon_23");
    Shoot(0.05);
    EXPECT_FALSE(isToldSafe());
}

TEST_F(OtherPlayersTests, ShootNoMoreWhenTheyHavePutTheirWeaponAway) {
    Calls(annas, "WeaponName", {"Weapon_23"});
    Run(1);
    Tells({.position = {0, 0, 5}}, Relay::Clock());
    Run(0.2);
    Tells({.position = {0, 0, 5}, .isShoot = true, .shots = 1}, Relay::Clock());
    Calls(annas, "Disarm", {});  // as for a gesture
    for (int i = 0; i < 5; i++) {
        Run(0.1);
        Tells({.position = {0, 0, 5}, .shots = 1}, Relay::Clock());
    }
    EXPECT_FALSE(her->isShoot);
    LoadWeapons({{"Weapon_23", "rifle"}}, R"("Things":{"Weapon_100":{"Slot":"2","AmmoMax":"-1","model":"builder"}})");
    Calls(annas, "WeaponName", {"Weapon_100"});  // she builds, and only now one hears of a shot before that
    Run(0.2);
    for (int i = 0; i < 5; i++) {
        // The counter goes from 1 to 2 while she already holds the builder. The check that she
        // holds something matters, since with empty hands isShoot would prove little.
        Tells({.position = {0, 0, 5}, .shots = 2}, Relay::Clock());
        Run(0.1);
    }
    EXPECT_TRUE(her->HoldsWeapon());
    EXPECT_FALSE(her->isShoot);
}

TEST_F(OthersShots, FlyAndBurstHereAndHurtOnlyFromTheirOwnersGame) {
    Run(5);
    const float before = Life::Mine().Health() + Life::Mine().Armor();
    // The first argument is added to annas to make the id of the new view, which is why the calls
    // about this rocket go to annas + 1. At 16 a second it gets from x = -8 to -4 in the quarter
    // of a second below.
    const Ref<Whizzbang> rocket = SheSends(1, "Rocket", "Weapon_40", {-8, 1.6f, -5}, {16, 0, 0});
    ASSERT_TRUE(rocket);
    Run(0.25);
    EXPECT_NEAR(rocket->Object()->Position().x, -4, 0.5);
    Run(5);
    EXPECT_TRUE(rocket) << "she says when it ends";
    Calls(annas + 1, "Burst", {Vector3(0, 1.6f, -5)});
    anna.Say(Packed(ToRooms::Destroy, annas + 1));
    RunFrames(2);
    EXPECT_FALSE(rocket);
    EXPECT_EQ(Life::Mine().Health() + Life::Mine().Armor(), before);

    const Ref<Whizzbang> left = SheSends(2, "Rocket", "Weapon_40", {-8, 1.6f, 5}, {1, 0, 0});
    anna.client->LeaveRoom();
    RunFrames(2);
    EXPECT_FALSE(left);
}

TEST_F(OthersShots, AreToldWhomTheyMetAndHowTheyEnd) {
    IShoot("Weapon_40");
    // The order counts: others learn of the thing itself, then how it ended, then whom it hurt.
    // The second list has nothing of the first shot, so IShoot begins with an empty list.
    EXPECT_THAT(heard, testing::ElementsAre("Whizzbangs/Rocket", "Burst", "GetDamage", "Reloading"));
    IShoot("Weapon_37");
    EXPECT_THAT(heard, testing::ElementsAre("Whizzbangs/Arrow", "StickTo", "GetDamage", "Reloading"));

    const Ref<Whizzbang> arrow = SheSends(1, "Arrow", "Weapon_37", {0, 1, 4}, {0, 0, -60});
    // The arguments are the place and rotation, the actor number of the player who was hit and the
    // part of his body. With 0 and an empty name, as for the mines below, it sticks to no player.
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 0.2f), Vector3(0, 180, 0), 2, "Body_Rotate"});
    EXPECT_TRUE(arrow->Object()->IsBelow(*me->Object()));
    EXPECT_FALSE(arrow->Object()->Get<::Model>()->IsEnabled()) << "he doesn't see himself";
}

TEST_F(OthersShots, AMineThatIsShotBurstsInItsOwnersGame) {
    const Ref<Whizzbang> mine = SheSends(1, "MineGrenade", "Weapon_266", {0, 1, 0}, {});
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 0), Vector3(), 0, ""});
    heard.clear();
    mine->Object()->Get<DamageGetter>()->TakeDeflectDamage(5, Relay::LocalPlayer(), {}, "Weapon_37");
    EXPECT_THAT(heard, testing::ElementsAre("Boom"));
    Run(0.1);
    // The hit here only sends "Boom". The mine has to stay until its owner's game says that it is
    // gone.
    ASSERT_TRUE(mine);
    EXPECT_TRUE(mine->Object()->Child("Foe")->OwnActive() && !mine->Object()->Child("Friend")->OwnActive());
}

TEST_F(OthersShots, LieForNewcomersWhereTheyLieForAll) {
    IShoot("Weapon_266");
    // The mine has landed before the newcomer joins, so he can hear of StickTo only if the room
    // keeps that call for him.
    Run(3);
    RoomGame cleo(lobby, "3");
    std::vector<std::string> told;
    cleo.HearCalls(told);
    cleo.client->JoinRoom("square");
    RunFrames(2);
    EXPECT_THAT(told, testing::Contains("StickTo"));
}

TEST_F(OthersShots, StickForNewcomersInWhomTheyHitUntilHeLeaves) {
    // Joins as a new player and returns the names of the objects and calls that he is sent on
    // arrival. He is gone when this returns, so the second call uses another user number.
    const auto findsOf = [&](int user) {
        RoomGame newcomer(lobby, std::to_string(user));
        std::vector<std::string> finds;
        newcomer.client->Reaches([&](ToGame message, PacketReader& content) {
            if (message != ToGame::Created && message != ToGame::Called) return;
            // Fields are read in the order in which they were packed: two numbers, for a created
            // object also a flag, then a block that begins with the name. Skipping one would shift
            // everything behind it.
            content.Take<int32_t>();
            content.Take<int32_t>();
            if (message == ToGame::Created) content.Take<bool>();
            finds.push_back(PacketReader(content.Take<std::string_view>()).Take<std::string>());
        });
        newcomer.client->JoinRoom("square");
        RunFrames(2);
        return finds;
    };
    IShoot("Weapon_37");
    EXPECT_THAT(findsOf(3), testing::IsSupersetOf({"Whizzbangs/Arrow", "StickTo"}));
    // The arrow is the local player's, who stays in the room. It has to go because she, in whom it
    // stuck, leaves.
    anna.client->LeaveRoom();
    RunFrames(2);
    EXPECT_THAT(findsOf(4), testing::Not(testing::Contains("Whizzbangs/Arrow"))) << "it went with her";
}

// Newcomers hear of both in one moment.
TEST_F(OthersShots, StickInWhoHasJustCome) {
    RoomGame ben(lobby, "3");
    ben.client->JoinRoom("square");
    ben.Create(3 << 16, "Player", {0, 0, 8});
    const Ref<Whizzbang> arrow = SheSends(1, "Arrow", "Weapon_37", {0, 1, 4}, {0, 0, -60});
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 0.2f), Vector3(0, 180, 0), 3, "Body_Rotate"});
    const Ref<PlayerManager_2> his = arrow->Object()->GetAbove<PlayerManager_2>();
    ASSERT_TRUE(his);
    EXPECT_EQ(his->Owner()->ActorNumber(), 3);
}

TEST_F(OthersShots, AMineTellsFriendsFromFoesAlsoWhenThePlayerChangesSides) {
    Battle::Begin(GameMode::TeamBattle);
    anna.Say(Packed(ToRooms::ChangeMe, RelayProperties{{"Team", PlayerTeam::Mine}}));
    const Ref<Whizzbang> mine = SheSends(1, "MineGrenade", "Weapon_266", {0, 1, 0}, {});
    for (const char* const seen : {"Friend", "Foe"}) {
        RunFrames(1);
        // In each round exactly one lamp may be lit: first "Friend", then "Foe" after the player
        // has changed sides. One side of the comparison is made a std::string because two char
        // pointers would compare addresses.
        for (const char* const lamp : {"Friend", "Foe"})
            EXPECT_EQ(mine->Object()->Child(lamp)->OwnActive(), lamp == std::string(seen));
        PlayerTeam::ChangeTeam();
    }
}

TEST_F(OthersShots, WhatIsThrownLeavesTheHand) {
    Calls(annas, "WeaponName", {"Weapon_266"});
    for (const bool isThrown : {false, true}) {
        Tells({.position = {0, 0, 5}, .isNoAmmo = isThrown}, Relay::Clock());
        Run(0.1);
        EXPECT_EQ(her->currWeapon->Object()->Child("Model")->OwnActive(), !isThrown);
    }
}

TEST_F(OthersShots, TheirCloudsAreSeenAndThinOutAtTheEnd) {
    const Ref<Whizzbang> broth = SheSends(1, "HealingGrenade", "Weapon_262", {0, 1, 4}, {});
    // Effects from before are cleared, so that the counts below are those of the cloud.
    Effects::Clear();
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 4), Vector3(), 0, ""});
    Run(2);
    EXPECT_GT(Effects::Count(), 30);
    broth->Object()->DestroyNow();
    Run(0.5);
    EXPECT_GT(Effects::Count(), 5);
    Run(5);
    EXPECT_EQ(Effects::Count(), 0);
}
