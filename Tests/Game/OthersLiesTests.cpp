/*
 * Tests which reports of another player this game accepts: hits, places, projectiles and deaths.
 * They go in as remote calls or packets, and the tests read what came of them, such as lost
 * health. OthersLies has her show a knife and then a rifle, since a hit is judged by what she has
 * held or thrown and by her distance. OthersPace builds on it and counts the hits that get
 * through, restoring his health after each so that long bursts don't kill him.
 */
#include <gmock/gmock.h>
#include <thread>

#include "Battle.h"
#include "BattleController.h"
#include "Events.h"
#include "GameMode.h"
#include "Life.h"
#include "OtherPlayers.h"
#include "PlayerHealth.h"
#include "Tools/Panels/PanelTables.h"
#include "WeaponTables.h"
#include "Witness.h"

// What is believed of all that they say.
struct OthersLies : OthersShots {
    OthersLies() {
        const std::string atOnce = "Rapid=0 AmmoClip=0 ";  // no hit has to wait for the one before
        LoadWeapons({
            {"Weapon_0", "knife", atOnce},
            {"Weapon_23", "rifle", atOnce + "Damage=10,12"},
            {"Weapon_25", "rifle", atOnce},
            {"Weapon_40", "launcher", atOnce},
            {"Weapon_266", "mine", atOnce + "Damage=90 LifeTime=45 throw=4"},
        });
        // The order matters: the rifle comes last and is in her hand, the knife is what she had
        // before, and Weapon_25 and Weapon_40 she never shows.
        for (const char* const weapon : {"Weapon_0", "Weapon_23"}) Calls(annas, "WeaponName", {weapon});
        Run(6);  // he can be hurt
    }
    // By this hit of hers.
    float Suffers(float damage, const std::string& weapon) {
        // Full health and no armor make the loss equal to the damage that was accepted. No time
        // passes before it is read, so a hit has to count within the call.
        Life::Mine().SetHealth(100);
        Life::Mine().SetArmor(0);
        Calls(MyView(), "GetDamage", {damage, 1, weapon});
        return 100 - Life::Mine().Health();
    }
    void SheIsAt(const Vector3& place) {
        for (int tenth = 0; tenth < 40; tenth++) {
            Tells({.position = place}, Relay::Clock());
            Run(0.1);
        }
    }
};

TEST_F(OthersLies, HurtNobody) {
    struct Hit {
        const char *what, *weapon;
        float damage;
        bool isBelieved;
    };
    // The rifle's table says 10 and 12, yet 30 counts and 1000 doesn't: the limit leaves room for
    // a hit on the head and for abilities.
    const Hit cases[] = {
        {"with what she has in her hand", "Weapon_23", 12, true},
        {"with what she had before", "Weapon_0", 40, true},
        {"on the head, by a weapon with abilities", "Weapon_23", 30, true},
        {"that no weapon does", "Weapon_23", 1000, false},
        {"that heals, with a rifle", "Weapon_23", -10, false},
        {"with what she never had", "Weapon_25", 10, false},
        {"with a rocket that nobody sent off", "Weapon_40", 90, false},
        {"with what isn't there", "Bomb", 1, false},
        {"with nothing", "", 50, false},
        {"of the storm", "Storm", 50, false},
    };
    for (const Hit& hit : cases)
        EXPECT_EQ(Suffers(hit.damage, hit.weapon), hit.isBelieved ? hit.damage : 0) << hit.what;

    // The rifle reaches 60 but not 300, the knife not even 60. Each place is reported for four
    // seconds before the hits.
    SheIsAt({0, 0, 60});
    EXPECT_EQ(Suffers(12, "Weapon_23"), 12) << "by chance, through a scope";
    EXPECT_EQ(Suffers(40, "Weapon_0"), 0) << "with a knife, from afar";
    SheIsAt({0, 0, 300});
    EXPECT_EQ(Suffers(12, "Weapon_23"), 0);

    RoomGame eve(lobby, "3");
    eve.client->JoinRoom("square");
    Life::Mine().SetHealth(100);
    eve.Call(MyView(), "GetDamage", {12, 1, "Weapon_23"});
    EXPECT_EQ(Life::Mine().Health(), 100) << "who has no figure takes no part";
}

struct OthersPace : OthersLies {
    int hits = 0;        // of hers, that hurt him
    float suffered = 0;  // by them

    OthersPace() {
        Events::onMyPlayerDamaged.Add([this](float damage) {
            hits++;
            suffered += damage;
            Life::Mine().SetHealth(100);
        });
        LoadWeapons({
            {"Weapon_35", "sniper", "Damage=5 Rapid=1 AmmoClip=4 reload=3"},
            {"Weapon_30", "shotgun", "Damage=5 Rapid=0.8 AmmoClip=6 reload=2"},
            {"Weapon_20", "submachine-gun", "Damage=5 Rapid=0.08 AmmoClip=30 reload=1.6"},
        });
    }
};

TEST_F(OthersPace, IsThatOfTheirWeaponsWhateverTheySay) {
    // The shots are those that fit into 14 seconds. Weapon_35 needs 4 * 1 + 3 = 7 seconds for a
    // magazine of 4, which makes 8. Weapon_20 needs 30 * 0.08 + 1.6 = 4 seconds, so three
    // magazines and 25 more shots make 115. Weapon_30 lands 8 hits with one shot.
    for (const auto& [weapon, hitsOfShot, shots] :
        {std::tuple{"Weapon_35", 1, 8}, {"Weapon_30", 8, 14}, {"Weapon_20", 1, 115}}) {
        Calls(annas, "WeaponName", {weapon});
        Run(4);
        hits = 0;
        for (int tenth = 0; tenth < 140; tenth++) {
            // Eight reports at each tenth are 1120 in all, far more than these weapons could land;
            // at the first tenth just one shot's worth may count.
            for (int i = 0; i < 8; i++) Calls(MyView(), "GetDamage", {5, 1, weapon});
            if (tenth == 0) EXPECT_EQ(hits, hitsOfShot) << weapon << " at once";
            Run(0.1);
        }
        EXPECT_NEAR(hits, shots * hitsOfShot, std::max(1, shots / 10) * hitsOfShot) << weapon;
    }
}

// Each seventh shot is lost at first, and those behind it wait. Of so many none is lost for good.
TEST_F(OthersPace, IsBelievedOverABadLine) {
    for (const auto& [weapon, hitsOfShot] : {std::pair{"Weapon_35", 1}, {"Weapon_30", 8}, {"Weapon_20", 1}}) {
        Calls(annas, "WeaponName", {weapon});
        Run(4);
        std::deque<double> arrivals;
        double shot = 0;
        hits = 0;
        for (int i = 1; shot < 15; i++) {
            // Shot times follow Rapid and reload, and no report overtakes the one before. With
            // Weapon_20 shot 3 leaves at 0.16 and arrives at 0.66, and shots 4 to 7 wait behind
            // it, so five come together and all must still count.
            const double delay = i % 7 == 3 ? 0.5 : 0.1 + 0.01 * (i % 3);
            arrivals.push_back(std::max(arrivals.empty() ? 0 : arrivals.back(), shot + delay));
            shot += double(GameData::Number(weapon, "Rapid"));
            if (i % GameData::Whole(weapon, "AmmoClip") == 0) shot += double(GameData::Number(weapon, "reload"));
        }
        const int all = int(arrivals.size()) * hitsOfShot;
        for (double time = 0; !arrivals.empty(); time += 0.02) {
            for (; !arrivals.empty() && arrivals.front() <= time; arrivals.pop_front())
                for (int i = 0; i < hitsOfShot; i++) Calls(MyView(), "GetDamage", {5, 1, weapon});
            RunFrames(1);
        }
        Run(0.6);
        EXPECT_EQ(hits, all) << weapon;
    }
}

// Anna shoots at the player for ten seconds in which his network is gone. Of
// that he suffers a magazine, and nobody takes the rest for a lie.
TEST_F(OthersPace, IsBelievedForSomeSecondsAfterAGapInTheNetwork) {
    Calls(annas, "WeaponName", {"Weapon_20"});
    SheIsAt({0, 0, 5});
    hits = 0;
    mine.LoseNetwork();
    for (int tenth = 0; tenth < 100; tenth++) {
        Calls(MyView(), "GetDamage", {5, 1, "Weapon_20"});
        Run(0.1);
    }
    std::vector<std::string> doubts;
    const int listening = Log::Listen([&](Log::Kind, const std::string& line) {
        if (line.find("isn't believed") != std::string::npos) doubts.push_back(line);
    });
    mine.FindNetwork();
    // One hit has counted by now. The others follow at the weapon's pace, 30 * 0.08 = 2.4 seconds
    // for the magazine, so the four seconds below are enough for all of it.
    EXPECT_EQ(hits, 1);
    Run(4);
    // The listener refers to doubts, so it must go before that vector does.
    Log::StopListening(listening);
    EXPECT_EQ(hits, GameData::Whole("Weapon_20", "AmmoClip"));
    EXPECT_THAT(doubts, testing::IsEmpty());
}

TEST_F(OthersPace, LeavesTheNextLifeAlone) {
    Calls(annas, "WeaponName", {"Weapon_35"});
    // At one shot a second, one of the three counts at once and two wait. The rebirth must drop
    // them: 2.5 seconds would be time enough for both to show.
    for (int i = 0; i < 3; i++) Calls(MyView(), "GetDamage", {5, 1, "Weapon_35"});
    me->Rebirth(false);
    hits = 0;
    for (int tenth = 0; tenth < 25; tenth++) {
        me->isShoot = true;  // so that he can be hurt
        Run(0.1);
    }
    EXPECT_EQ(hits, 0);
    TakeErrors();  // the small world lacks places to begin at
}

// It stands still most of all when it has just come into its first battle: then others are at once where they say.
TEST_F(OtherPlayersTests, AreBelievedWhenThisGameStoodStillAsItCame) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2100));
    Frame::Run(6);
    const Vector3 far{0, 0, 90};
    Tells({.position = far}, Relay::Clock());
    EXPECT_LT(Vector3::Distance(Witness::Of(her->Owner())->Place(), far), 1);
}

// Some weapons need no rounds after a kill, also after that of this player.
TEST_F(OthersLies, AreNoneAfterAKillThatLoadsTheirWeapon) {
    LoadPanelTables();
    LoadWeapons({{"Weapon_35", "sniper", "Damage=5 Rapid=0.1 AmmoClip=4 reload=4 Perk=19"}});
    Calls(annas, "WeaponName", {"Weapon_35"});
    Run(6);  // the tables have held up this game
    Life::Mine().SetHealth(1);
    Life::Mine().SetArmor(0);
    Calls(MyView(), "GetDamage", {5, 1, "Weapon_35"});
    ASSERT_TRUE(Life::Mine().isOver);
    // No time is given between these ten, though a magazine holds 4. Witness is asked directly,
    // since he is dead and his health can show nothing more.
    for (int i = 0; i < 10; i++)
        EXPECT_TRUE(Witness::Of(her->Owner())->HitsIn(*me->Object()->Get<Witness>(), 5, "Weapon_35")) << i;
}

// What somebody can do at most in ten seconds who says all that he can, at each moment, with the best of the island.
// The seconds are his own: they go on while this game is slow.
TEST_F(OthersPace, LetsNobodyDoMoreThanTheBestShot) {
    LoadPanelTables();
    const auto secondsOf = [](const std::function<void()>& deed) {
        const auto begun = std::chrono::steady_clock::now();
        deed();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
    };
    // The number beside each weapon is the damage allowed in ten seconds. It grows with the time
    // measured: after 12 seconds 4500 becomes 5400.
    for (const auto& [weapon, most] : {std::pair{"BR_Weapon_35", 4500}, {"BR_Weapon_45", 3200}, {"BR_Weapon_15", 1600},
             {"BR_Weapon_25", 6200}, {"BR_Weapon_52", 1300}}) {
        Calls(annas, "WeaponName", {weapon});
        Run(4);
        suffered = 0;
        double seconds = 0;
        for (int tenth = 0; tenth < 100; tenth++) {
            seconds += secondsOf([&, weapon = weapon] {
                // From 400 down in steps of a tenth, 42 claims each time, the greatest first:
                // wherever the limit for one hit lies in that range, some claim comes close below
                // it.
                for (float damage = 400; damage > 5; damage *= 0.9f) Calls(MyView(), "GetDamage", {damage, 1, weapon});
            });
            seconds += std::max(0.1, secondsOf([] { Run(0.1); }));
        }
        EXPECT_LT(suffered, most * seconds / 10) << weapon;
    }
}

TEST_F(OthersLies, AreNoneWhenThisGameHasStoodStill) {
    SheIsAt({0, 0, 100});
    Tells({.position = {0, 0, 2}}, Relay::Clock());
    EXPECT_EQ(Suffers(40, "Weapon_0"), 0) << "nobody comes so far within a moment";
    // No new report comes and no frame runs, yet the same hit counts afterwards: when the whole
    // game has paused, her way from 100 to 2 may have taken as long as the pause.
    std::this_thread::sleep_for(std::chrono::milliseconds(2100));
    EXPECT_EQ(Suffers(40, "Weapon_0"), 40);
}

TEST_F(OthersLies, LeaveTheDeadOnlyWhatTheyHadThrown) {
    SheSends(1, "MineGrenade", "Weapon_266", {0, 1, 4}, {0, 0, -10});
    SheSends(2, "Rocket", "Weapon_40", {0, 1, 200}, {0, 0, -10});
    Calls(annas, "Death", {0, "Storm", Vector3()});
    EXPECT_EQ(Suffers(12, "Weapon_23"), 0);
    EXPECT_EQ(Suffers(90, "Weapon_40"), 0) << "she wasn't where it came from";
    EXPECT_EQ(Suffers(50, ""), 50) << "her armor bursts";
    EXPECT_EQ(Suffers(50, ""), 0);
    Run(20);
    EXPECT_EQ(Suffers(90, "Weapon_266"), 90);
    // The hit above is the first. Each accepted one adds 1 and the first refusal ends the loop, so
    // hits is the number accepted; 100 only keeps the loop from running forever.
    int hits = 1;
    for (; hits < 100 && Suffers(90, "Weapon_266") > 0; hits++) continue;
    EXPECT_LT(hits, 5) << "of one mine";
}

TEST_F(OthersLies, LeaveTheDeadTheKillsOfWhatTheyHadThrown) {
    std::string killer;
    PlayerHealth::onDeath.Add([&](const PlayerHealth::Participant& by, const auto&, const std::string&) {
        killer = by ? by->Nickname : "nobody";
    });
    SheSends(1, "MineGrenade", "Weapon_266", {0, 1, 4}, {0, 0, -10});
    Calls(annas, "Death", {0, "Storm", Vector3()});
    her->Object()->SetActive(false);  // as on the island, after a while
    Life::Mine().SetHealth(1);
    Life::Mine().SetArmor(0);
    Calls(MyView(), "GetDamage", {90, 1, "Weapon_266"});
    EXPECT_EQ(killer, "Anna");
}

TEST_F(OthersLies, ShootFromNowhereElseWhenNobodyKnowsWhereSheIs) {
    for (int i = 0; i < 3; i++) SheIsAt({0, 0, 300});
    Run(10);
    SheSends(2, "Rocket", "Weapon_40", {0, 1, 4}, {0, 0, -5});
    EXPECT_EQ(Suffers(90, "Weapon_40"), 0);
}

TEST_F(OthersLies, CoverNobodysEyes) {
    LoadWeapons({{"Weapon_265", "mine", "projectile=CannonGrenade splinters=14 LifeTime=2"}});
    const auto flying = [] { return Scenes::FindAll<Whizzbang>().size(); };
    const Ref<Whizzbang> arrow = SheSends(1, "Arrow", "Weapon_37", {0, 1, 4}, {0, 0, -1});
    Calls(annas + 1, "StickTo", {Vector3(0, 0, 0.8f), Vector3(), 2, "Eyes"});
    EXPECT_FALSE(arrow->Object()->IsBelow(*me->Object())) << "nothing can hit them";
    SheSends(2, "CannonGrenade", "Weapon_265", {0, 1, 4}, {});
    // At most 16 may fly: the arrow, the grenade and 14 splinters. Twenty bursts taken at their
    // word would make 280 splinters.
    for (int i = 0; i < 20; i++) Calls(annas + 2, "Scatter", {Vector3(0, 30, 0), Vector3::Up});
    EXPECT_LE(flying(), 16u) << "it bursts once";
    Run(30);
    EXPECT_EQ(flying(), 0u) << "she never says how they end";
    TakeErrors();
}

TEST_F(OthersLies, LetHimSayNoMoreThanHeMay) {
    Battle::Begin(GameMode::BattleRoyale);
    Make("Match")->Add<BattleController>();
    RunFrames(3);
    BattleRoyaleController::instance->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
    for (int i = 0; i < 1000; i++) {  // what the rooms refuse of his game fails this test
        Life::Mine().SetHealth(100);
        Calls(MyView(), "GetDamage", {1, 1, "Weapon_23"});
        Calls(annas, "Death", {2, "Weapon_23", Vector3()});
        Calls(annas, "Rebirth", {false});
        RunFrames(1);
    }
    // These show that the kills and the health did get into his properties, so the test can't pass
    // by his game keeping silent.
    EXPECT_GT(Relay::LocalPlayer()->Properties().Get<int>("Kills"), 1);
    EXPECT_TRUE(Relay::LocalPlayer()->Properties().Get<int>("HP"));
    TakeErrors();
}

// Whoever runs the rooms may say anything too.
TEST_F(OthersLies, TakeNobodyHisOwnFigure) {
    const auto say = [&](const std::string& packet) { mine.client->Receive(packet); };
    // The packets go straight into his client, as if the rooms had sent them: his figure
    // destroyed, another created in the name of player 2, and 1000 damage from 2 and 99.
    say(Packed(ToGame::Destroyed, int32_t(MyView())));
    say(Packed(ToGame::Created, int32_t(2), int32_t(MyView() + 1), false,
        std::string_view(Packed(std::string("Player"), Vector3(), Quaternion(), std::vector<Value>()))));
    for (const int nobody : {2, 99})
        say(Packed(ToGame::Called, int32_t(nobody), int32_t(MyView()),
            std::string_view(Packed("GetDamage", std::vector<Value>{1000, 1, ""}))));
    RunFrames(3);
    ASSERT_TRUE(me);
    EXPECT_FALSE(me->dead());
    EXPECT_EQ(Life::Mine().body, me->Object());
    TakeErrors();
}
