/*
 * Checks how a player from another machine is shown here, what may be done to her and what the
 * others hear of this player. Anna's and Cleo's messages are sent by hand; the tests then look at
 * the body the game moves for them, or at the calls that arrive on their side, often in exact
 * order. Damage to someone else is told to her machine, while damage to this player is worked out
 * here. Newborn players can't be hurt for a while, which is why several tests run some seconds
 * first.
 */
#include <gmock/gmock.h>

#include "ArmorOnPlayer.h"
#include "CameraController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Physics/Ragdoll.h"
#include "Events.h"
#include "Grenade.h"
#include "Life.h"
#include "ObjectTrees.h"
#include "OtherPlayers.h"
#include "PlayerDamageGetter.h"
#include "PlayerHealth.h"
#include "PlayerInit.h"
#include "PlayerSpeedController.h"
#include "PlayerSuit.h"
#include "UserSkinsCustom.h"
#include "Weapon.h"
#include "WeaponData.h"

TEST(PlayerStateTests, TravelsInTenthsAndHundredths) {
    const auto travel = [](const PlayerState& state) { return PacketReader(Packed(state)).Take<PlayerState>(); };
    // Angles keep one decimal and lose the rest without rounding, so 359.95 arrives as 359.9 and
    // -45.67 as -45.6. A heading is held within 1, which turns -1.5 into -1, and a speed of 5000
    // is held at 3200.
    const PlayerState far = travel({{1, 2, 3}, 359.95f, -45.67f, {-1.5f, 0.3f}, 5000, "\2\3", true, false});
    EXPECT_EQ(far.position, Vector3(1, 2, 3));
    EXPECT_FLOAT_EQ(far.yaw, 359.9f);
    EXPECT_FLOAT_EQ(far.pitch, -45.6f);
    EXPECT_FLOAT_EQ(far.heading.x, -1);
    EXPECT_FLOAT_EQ(far.heading.y, 0.3f);
    EXPECT_FLOAT_EQ(far.speed, 3200);
    EXPECT_EQ(far.effects, "\2\3");
    EXPECT_TRUE(far.isShoot);
    EXPECT_FALSE(far.isNoAmmo);
}

TEST_F(OtherPlayersTests, TakeNothingOfThisMachinesPlayer) {
    ASSERT_TRUE(her);
    EXPECT_EQ(her->Object()->Name(), "Player1");
    EXPECT_EQ(Life::Mine().body, me->Object());
    EXPECT_EQ(CameraController::instance->Object(), me->Object());
    EXPECT_TRUE(Camera::Main()->Object()->IsBelow(*me->Object()));
    const float speed = PlayerSpeedController::GetPlayerSpeed(), health = Life::Mine().Health();
    // The effect has to appear on her body and must not change this player's speed, although both
    // are the same kind of object here.
    Tells({.position = {0, 0, 5}, .effects = "\2"}, Relay::Clock());
    Run(0.2);
    EXPECT_TRUE(her->Object()->Child("Effect"));
    EXPECT_EQ(PlayerSpeedController::GetPlayerSpeed(), speed);
    // This is meant for the player of this machine, so she must not finish along with him.
    Events::BroadcastString("Finish");
    EXPECT_FALSE(her->finished);
    EXPECT_EQ(Life::Mine().Health(), health);

    anna.client->LeaveRoom();
    RunFrames(2);
    EXPECT_FALSE(her);
    EXPECT_EQ(Life::Mine().body, me->Object());
}

TEST_F(OtherPlayersTests, ShowNoWoundsWhileTheyAreSafe) {
    int wounds = 0;
    Events::onAddHitLabel.Add([&](const Vector3&, float, bool, bool) { wounds++; });
    // Returns the running total of wounds, not those of this one blow, so the expected number
    // rises from check to check.
    const auto hit = [&] {
        her->Object()->GetBelow<DamageGetter>()->TakeDeflectDamage(5, Relay::LocalPlayer(), {}, "Weapon_23");
        return wounds;
    };
    const auto tells = [&](bool isSafe, double seconds) {
        // She speaks ten times a second, as a silent player would count as gone.
        for (double next = Relay::Clock(), end = next + seconds; next < end; next += 0.1) {
            Tells({.position = {0, 0, 5}, .isSafe = isSafe}, next);
            Run(0.1);
        }
    };
    Run(2);
    // Her return alone makes her safe, before a state of hers has said so.
    Calls(annas, "Rebirth", {false});
    RunFrames(2);  // before she tells anything
    EXPECT_EQ(hit(), 0);
    tells(false, 0.1);
    tells(true, 0.2);  // as newcomers hear it, who know nothing of her return
    EXPECT_EQ(hit(), 0);
    const Ref<SceneObject> shield = her->Object()->Child("PlayerShield");
    const auto seen = [&] { return shield->Get<Particles>()->Count(); };
    EXPECT_GT(seen(), 0);
    tells(true, 2);
    EXPECT_GT(seen(), 0);
    tells(false, 2);
    EXPECT_EQ(seen(), 0);
    EXPECT_EQ(hit(), 1);

    // A match that hasn't begun spares everybody, so the blow adds nothing until its state is
    // INBATTLE.
    const Ref<BattleRoyaleController> match = Make()->Add<BattleRoyaleController>();
    EXPECT_EQ(hit(), 1) << "all wait for the others";
    match->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
    EXPECT_EQ(hit(), 2);
}

// A blast finds her head first.
TEST_F(OtherPlayersTests, AreHitOnTheHeadOnlyByWhatIsAimedAtIt) {
    std::vector<bool> onHead;
    Events::onAddHitLabel.Add([&](const Vector3&, float, bool head, bool) { onHead.push_back(head); });
    // Waits until she can be hurt; before that no label would appear at all.
    Run(PlayerHealth::GOD_DURATION_TEAM_MODE);
    const Vector3 head = ObjectTrees::FindTransform(her->Object(), "Head_Rotate")->Position();
    // The blast and the shot start from the same point, 1 before her head. Only the shot counts as
    // one on the head.
    Grenade::Explode(head - Vector3::Forward, 25, 2, "Weapon_23");
    const Hit shot = *Physics::Ray(head - Vector3::Forward, Vector3::Forward, 2, Weapon::LayersOfOthers());
    shot.object->Get<DamageGetter>()->TakeDeflectDamage(5, Relay::LocalPlayer(), shot, "Weapon_23");
    EXPECT_THAT(onHead, testing::ElementsAre(false, true));
}

// A painted picture is long: they hear of it once.
TEST_F(OtherPlayersTests, HearOfHisReturnInOrderAndOfANewLookOnce) {
    struct Listener : RoomGame {
        using RoomGame::RoomGame;
        std::vector<std::string> heard;
        void OnPlayerPropertiesChanged(const Player&, const RelayProperties& changes) override {
            for (const auto& [name, value] : changes.Values())
                if (name == "Suits" || name == "Skin") heard.push_back(name);
        }
    } cleo(lobby, "3");
    // Calls and changed properties go into the same list, so their order among each other can be
    // checked too.
    cleo.HearCalls(cleo.heard);
    cleo.client->JoinRoom("square");
    RunFrames(2);
    WeaponData::Instance().currentWeapons[2] = "Weapon_23";
    WeaponData::Instance().LastSlot = 2;
    const auto comesBack = [&] {
        // He dies by his own hand. The list is cleared after that, so it begins with his return.
        me->GetDamage(10000, me->Owner()->ActorNumber(), "");
        RunFrames(2);
        cleo.heard.clear();
        Events::BroadcastString("Replay");
        RunFrames(2);
        Run(6);  // nobody can hurt him so soon
        return cleo.heard;
    };
    Run(6);
    UserSkinsCustom::AddSkin("skin5", UserSkinsCustom::DEFAULT_SKIN_DATA());
    UserSkinsCustom::Equip("skin5");
    // The new look goes out before he is back, and his place before Rebirth, so nobody sees him
    // return in the old skin or where he died. The second return leaves the look out, as it hasn't
    // changed.
    EXPECT_THAT(
        comesBack(), testing::ElementsAre("Skin", "ChangeSkinRemote", "CorrectPosition", "Rebirth", "WeaponName"));
    EXPECT_THAT(comesBack(), testing::ElementsAre("CorrectPosition", "Rebirth", "WeaponName"));
}

// 6 m/s ahead, over a line with 100 to 130 ms of delay that loses every twentieth packet.
TEST_F(OtherPlayersTests, WalkSmoothlyOverABadLine) {
    struct Packet {
        double arrives, sentAt;
        PlayerState state;
    };
    std::deque<Packet> line;
    const double start = Relay::Clock();
    double next = start, slowest = 100, fastest = 0, farthest = 0;
    for (int count = 0; Relay::Clock() < start + 4;) {
        const double now = Relay::Clock();
        const float way = float(now - start) * 6;
        if (now >= next) {
            next += 1 / 15.;
            // The tenth packet of each twenty is lost. The delay follows from the count, so each
            // run is the same: the first packet gets 7 of 10 steps and takes 0.121 s, the second
            // gets 4 and takes 0.112 s.
            if (++count % 20 != 10)
                line.push_back({now + 0.1 + 0.03 * (count * 7 % 10) / 10, now,
                    {.position = {way, 0, 5}, .heading = {1, 0}, .speed = 6}});
        }
        // Looking at the front is enough: packets leave about 67 ms apart and their delays differ
        // by less than 30 ms, so none overtakes another.
        while (!line.empty() && line[0].arrives <= now) {
            Tells(line[0].state, line[0].sentAt);
            line.pop_front();
        }
        const Vector3 before = her->Object()->Position();
        RunFrames(1);
        // The first 1.5 s aren't measured, because she starts from rest and the early packets are
        // still on their way.
        if (now < start + 1.5) continue;
        // A frame lasts 0.02 s, so the way covered in it gives the speed.
        const double speed = Vector3::Distance(before, her->Object()->Position()) / 0.02;
        slowest = std::min(slowest, speed);
        fastest = std::max(fastest, speed);
        farthest = std::max(farthest, double(way - her->Object()->Position().x));
    }
    EXPECT_GT(slowest, 5);
    EXPECT_LT(fastest, 7);
    // At 6 m/s this is 0.3 s of her way, which has to cover the delay of the line and a lost
    // packet.
    EXPECT_LT(farthest, 1.8) << "behind";
}

TEST_F(OtherPlayersTests, AreHurtOnTheirOwnMachine) {
    std::vector<std::string> heard;
    anna.client->Reaches([&](ToGame message, PacketReader& content) {
        if (message != ToGame::Called) return;
        content.Take<int32_t>();
        content.Take<int32_t>();
        PacketReader call(content.Take<std::string_view>());
        heard.push_back(call.Take<std::string>());
        // The second argument is who did it, here player 2, this machine's own.
        if (heard.back() == "GetDamage") heard.back() += " " + call.Take<std::vector<Value>>()[1].Text();
    });
    me->WeaponName("Weapon_23");
    her->Object()->GetBelow<PlayerDamageGetter>()->TakeDeflectDamage(10, Relay::LocalPlayer(), {}, "Weapon_23");
    EXPECT_THAT(heard, testing::ElementsAre("WeaponName", "GetDamage 2"));

    // She says that another one shoots him, and what only he may say.
    Run(5);
    Calls(annas, "WeaponName", {"Weapon_23"});
    // Health and armor are added up, since it doesn't matter here which of them takes the 20.
    const float before = Life::Mine().Health() + Life::Mine().Armor();
    Calls(MyView(), "GetDamage", {20, 7, "Weapon_23"});
    EXPECT_FLOAT_EQ(Life::Mine().Health() + Life::Mine().Armor(), before - 20);
    // Disarming is for the owner to say. Coming from Anna it is refused with one error, and the
    // weapon stays armed.
    Calls(MyView(), "Disarm", {});
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(me->currWeapon->IsArmed);

    heard.clear();
    // Ten blows of 20 make 200, but they aren't taken in one go: he is still alive right after
    // them and dead a second later, and then his own machine tells of the death.
    for (int i = 0; i < 10; i++) Calls(MyView(), "GetDamage", {20, 7, "Weapon_23"});
    EXPECT_FALSE(me->dead()) << "they are one after the other";
    Run(1);
    EXPECT_TRUE(me->dead());
    EXPECT_THAT(heard, testing::Contains("Death"));
}

TEST_F(OtherPlayersTests, LeaveABlastBehindAndNoBlade) {
    Run(5);
    her->Object()->SetPosition(me->Object()->Position() + Vector3::Forward);
    Calls(annas, "Death", {0, "Storm", Vector3()});
    Calls(MyView(), "GetDamage", {20, 1, ""});  // her armor bursts
    RunFrames(1);
    EXPECT_TRUE(IsHeard("body/blast"));
    EXPECT_FALSE(IsHeard("weapons/hit/blade"));
}

TEST_F(OtherPlayersTests, ShootAndBurnNoLongerThanTheyAreHeard) {
    const auto tells = [&] {
        // One state holds for the half second after it. Another second without a word puts out
        // both the shots and the fire, and the next state brings them back.
        Tells({.position = {0, 0, 5}, .effects = "\2", .isShoot = true}, Relay::Clock());
        Run(0.5);
    };
    tells();
    EXPECT_TRUE(her->isShoot && her->Object()->Child("Effect"));
    Run(1);
    EXPECT_FALSE(her->isShoot || her->Object()->Child("Effect")) << "her network is gone";
    tells();
    EXPECT_TRUE(her->Object()->Child("Effect")) << "it is back, and she still burns";
}

TEST_F(OtherPlayersTests, ShowWhatTheirOwnersDo) {
    std::string killed;
    Events::OnPlayerKill.Add([&](const auto& killer, const auto& target, const std::string&) {
        killed = killer->Id + " " + target->Nickname;
    });
    Calls(annas, "WeaponName", {"Weapon_23"});
    EXPECT_EQ(her->currWeapon->Object()->Parent(), her->playerSuit->wpn_right);
    // A weapon in a remote hand is there to be seen and isn't armed here, for her own machine does
    // the shooting.
    EXPECT_FALSE(her->currWeapon->IsArmed) << "it is not in this player's hand";
    Calls(annas, "WearClones", {"Armor_1", "None", "None", "None"});
    EXPECT_EQ(her->Object()->Get<ArmorOnPlayer>()->CurSet().setHead, "Armor_1");

    GameData::Load(R"({"Emotions":{"Emotion3":{"clip":"dance-2","around":"stars"}}})");
    Calls(annas, "StartAnimation", {"Emotion3"});
    RunFrames(2);
    EXPECT_TRUE(her->Object()->Child("emote-stars(Clone)"));
    // Her death is told by her own machine. The first argument is the killer's number, so the kill
    // is credited to player 2.
    Calls(annas, "Death", {2, "Weapon_23", Vector3(0, 0, 3)});
    EXPECT_EQ(killed, "2 Anna");
    RunFrames(2);
    EXPECT_FALSE(her->Object()->Child("emote-stars(Clone)")) << "the dead don't dance";
    EXPECT_TRUE(her->dead() && her->Object()->GetBelow<Ragdoll>()->IsLimp());
    Run(1);
    // Her place is sent before her return, as the game does it, so she gets up at 20 and not where
    // she fell.
    Calls(annas, "CorrectPosition", {Vector3(20, 0, 20), Vector3(0, 90, 0)});
    Calls(annas, "Rebirth", {false});
    RunFrames(2);
    EXPECT_FALSE(her->dead() || her->Object()->GetBelow<Ragdoll>()->IsLimp());
    EXPECT_NEAR(her->Object()->Position().x, 20, 0.1);
}

TEST_F(OtherPlayersTests, NewcomersAreToldHowHeIs) {
    me->Object()->Get<PlayerInit>()->WearArmor({"Armor_1", "None", "None", "None"});
    me->WeaponName("Weapon_1");
    // The second weapon replaces the first. Someone who joins later hears one call for each
    // matter, with its latest state, and not the whole past.
    me->WeaponName("Weapon_23");
    RoomGame cleo(lobby, "3");
    std::vector<std::string> heard;
    cleo.HearCalls(heard);
    cleo.client->JoinRoom("square");
    RunFrames(2);
    EXPECT_THAT(heard, testing::ElementsAre("CorrectPosition", "WearClones", "WeaponName")) << "the last of each";
}

TEST_F(OtherPlayersTests, ShineAgainWhenTheyComeBackRightAfterTheMapIsLoaded) {
    constexpr int cleos = 3 << 16;
    RoomGame cleo(lobby, "3");
    cleo.client->JoinRoom("square");
    cleo.client->SetMyProperties({{"Defeated", true}});
    cleo.Create(cleos, "Player", {0, 0, 9});
    // The death arrives together with her body, before a frame has run here. Her return then has
    // to undo the darkening of a body that was hardly set up.
    cleo.Call(cleos, "Death", {0, "Storm", Vector3()});
    RunFrames(5);
    cleo.Call(cleos, "Rebirth", {false});
    Run(1);
    const Ref<SceneObject> body = Scenes::Find("Player3")->Get<PlayerManager_2>()->playerSuit->Object();
    EXPECT_EQ(body->Get<::Model>()->SharedMaterial().GetFloat("_LightsOut"), 0);
}

TEST_F(OtherPlayersTests, AreWatchedByTheDeadAsLongAsTheyLike) {
    me->GetDamage(10000, Relay::LocalPlayer()->ActorNumber(), "");
    ASSERT_TRUE(me->dead());
    // More than two minutes pass without anything from him, and he has to be in the room still.
    Run(130);
    EXPECT_TRUE(Relay::Room()) << "whoever looks on isn't idle";
}
