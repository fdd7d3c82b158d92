/*
 * Plays matches against bots in a simulated arena and checks what they see, how they fight and
 * die, how they come in waves and how they are named to the player. The fixture loads small weapon
 * and bot tables, sets up map, panel and player, and lends helpers to place a bot, start the match
 * or hit a bot in the player's name. Run, RunFrames and RunUntil carry the match on, so the
 * seconds in a test are part of what it claims. Configuration, mode and events are global, so a
 * test that needs other tables or another mode sets them before StartArena.
 */
#include <ranges>

#include "AdvertisingViewer.h"
#include "ArenaController.h"
#include "ArenaPanel.h"
#include "Battle.h"
#include "BattleController.h"
#include "BattleGround.h"
#include "BattleResults.h"
#include "BotDamageGetter.h"
#include "BotPanel.h"
#include "ChangeCameraNames.h"
#include "Engine/Data/Localization.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/MeshCollider.h"
#include "Events.h"
#include "FollowKiller.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Heard.h"
#include "Life.h"
#include "ModeController.h"
#include "NetworkController.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"
#include "ScoreSwitch.h"
#include "UserData.h"
#include "Waves.h"
#include "WeaponTables.h"

// The arena with its player in the middle of the sand, looking north, and bots that always hit.
struct Bots : LoggedInWorld {
    Ref<BotPanel> panel;
    Ref<PlayerManager_2> me;

    Bots() {
        // The numbers are chosen so that tests can count with them: a Spark has 50 Health, and his
        // Power of 0.5 on a Damage of 20 fits the blow of 10 in GoAsNearAsTheyMustAndAttack.
        // Whoever changes one here has to look for the expected values that rest on it.
        LoadWeapons(
            {
                {"Weapon_1", "pistol", "Damage=20,40 Rapid=0.2 AmmoClip=6 AmmoAtStart=40"},
                {"Weapon_0", "knife"},
            },
            R"("Bots":{
            "Spark":{"Health":"50","Spread":"1","Power":"0.5","StrafeSpeed":"0.05","ShootDistance":"5",
                "Weapon":"Weapon_1","Type":"gunner","Waves":"12","DM":"1","model":"stoker","Head":"Speedy"},
            "Pup":{"Health":"35","Spread":"1","Power":"0.1","StrafeSpeed":"0.2","ShootDistance":"9",
                "Weapon":"Weapon_0","Type":"melee","Waves":"3,9","DM":"4","model":"runner"},
            "Lantern":{"Health":"50","Spread":"1","Power":"0.5","ShootDistance":"38","aims":"1","Weapon":"Weapon_1",
                "Type":"gunner","Waves":"-1","DM":"0","model":"stoker"},
            "Nobody":{"Waves":"-1","DM":"0"}},
            "Armor":{"Head_Speedy":{"SetName":"Speedy","AP":"6"}},
            "Suits":{"Suits0":{"Name":"drifter"}})");
        // Max_arena_respawnsAndroid grants the two returns counted in
        // LetThePlayerComeBackUntilItIsOver, and ExpForWaveAndroid the 2 points that ComeInWaves
        // finds in TotalExp.
        ConfigLoader::ConfigData = {
            {"StartXPAndroid", "100"},
            {"CharacterSpeedCoeff", "1"},
            {"DamageHeadshotMod_Android", "2"},
            {"DamageAreaMod_Android", "1"},
            {"Max_arena_respawnsAndroid", "2"},
            {"ExpForWaveAndroid", "2"},
            {"RespawnTimeDefault_", "4"},
            {"ConnectSecondsAndroid", "75"},
        };
        Battle::Begin(GameMode::Arena);
        const Ref<SceneObject> map = Make("Map");
        map->Add<::Model>()->SetPath("arena");
        map->Add<MeshCollider>();
        map->Add<Surroundings>()->map = "arena";
        panel = Make("Battle")->Add<BotPanel>();
        panel->Object()->Add<NetworkController>();
        me = Life::Mine().body->Get<PlayerManager_2>();
        Run(3.2);  // he is protected at first
        // Distances in the tests are counted from here: a bot at z = 12 stands 4 m in front of
        // him, one at z = -8 stands 16 m behind him.
        me->Object()->SetPosition({0, 0, 8});
    }
    // Takes the new bot from the end of AllBots, so it relies on SpawnBot adding him there. The Id
    // is the kind and a fixed "#0", so two bots of one kind made here share it.
    Ref<BotController> Bot(const std::string& kind, const Vector3& place, float turn) {
        const auto record = std::make_shared<VirtualPlayer>();
        record->Id = kind + "#0";
        record->PlayerType = PlayerType::Bot;
        panel->SpawnBot(record);
        const Ref<BotController> bot = panel->AllBots().back();
        Put(bot, place, turn);
        return bot;
    }
    // The place goes to the NavigationAgent that leads him, the turn to the object itself. Tests
    // call this again after a wait, to undo the steps he took meanwhile.
    static void Put(const Ref<BotController>& bot, const Vector3& place, float turn) {
        bot->Object()->Get<NavigationAgent>()->SetNextPosition(place);
        bot->Object()->SetEulerAngles({0, turn, 0});
    }
    static float Health() { return Life::Mine().Health(); }
    // One frame is enough for the controller to start and for the first bots to appear, so tests
    // may read AllBots right after it.
    void StartArena() {
        panel->Object()->Add<BattleController>();
        RunFrames(1);
    }
    static Ref<ArenaController> Arena() { return Scenes::FindFirst<ArenaController>(); }
    static std::shared_ptr<RelayPlayer> Me() { return Relay::LocalPlayer(); }
    // The hit lands on the first BotDamageGetter below the bot and carries no hit point. It also
    // works on a dead bot while his object is still there, which SufferAndDie makes use of.
    static void Shoot(const Ref<BotController>& bot, float damage) {
        bot->Object()->GetBelow<BotDamageGetter>()->TakeDeflectDamage(damage, Me(), {}, "Weapon_1");
    }
};

TEST_F(Bots, SeeWhoStandsBeforeThem) {
    struct Case {
        float turn, away;
        bool wall, sees;
    };
    // The player is at z = 8 and the eyes are `away` metres south of him, turned aside by `turn`.
    // At 60 degrees he is still seen and at 75 no more, so the edge of sight lies between the two.
    // The wall at z = 6 is in the way of eyes at z = 0.
    const Case cases[] = {
        {60, 8, false, true},
        {75, 8, false, false},
        {0, 8, true, false},
        {0, 12, false, true},
    };
    for (const Case& one : cases) {
        const Ref<SceneObject> eyes = Make("Eyes"), wall = Make("Wall");
        eyes->SetPosition({0, 1.6f, 8 - one.away});
        eyes->SetEulerAngles({0, one.turn, 0});
        wall->SetPosition({0, 1, 6});
        if (one.wall) wall->Add<BoxCollider>()->SetSize({4, 4, 0.2f});
        eyes->Add<BotEyes>();
        // Eyes need about a second until they know whom to look for, so asking earlier would tell
        // nothing.
        Run(1.1);
        EXPECT_EQ(eyes->Get<BotEyes>()->SelectTarget(), one.sees) << one.turn << " degrees aside, wall " << one.wall;
        if (!one.wall) continue;
        wall->SetActive(false);
        // From z = 4.5 he is 3.5 m away. Once seen from there he stays a target although the wall
        // comes back. From z = 3, which is 5 m away, the same wall hides him, so this memory
        // reaches somewhere between 3.5 and 5 m.
        eyes->SetPosition({0, 1.6f, 4.5f});
        EXPECT_TRUE(eyes->Get<BotEyes>()->SelectTarget());
        wall->SetActive(true);
        EXPECT_TRUE(eyes->Get<BotEyes>()->SelectTarget()) << "who hides close by is not forgotten";
        eyes->SetPosition({0, 1.6f, 3});
        EXPECT_FALSE(eyes->Get<BotEyes>()->SelectTarget());
        // The next case looks from z = -4 to z = 8, right through this wall, so its collider has
        // to be gone by then.
        eyes->DestroyNow();
        wall->DestroyNow();
    }
}

TEST_F(Bots, GoAsNearAsTheyMustAndAttack) {
    struct Case {
        const char* kind;
        float nearest, farthest;  // where he attacks
        int blow;
    };
    me->Object()->SetPosition({0, 0, -16});
    for (const Case& one : {Case{"Spark", 2.5f, 5.2f, 10}, {"Pup", 0.8f, 1.6f, 4}}) {
        const Ref<BotController> bot = Bot(one.kind, {8, 0, -15}, -90);
        Run(1.1);  // until he knows whom there is to fight
        // He may have moved during the wait, so he is put back. From here it is a little over 8 m
        // to the player, more than the 5.2 m allowed for a Spark's attack and the 1.6 m for a
        // Pup's, so both must walk first.
        Put(bot, {8, 0, -15}, -90);
        Run(0.3);
        EXPECT_EQ(bot->state, BotState::POINT_ON_TARGET);
        EXPECT_EQ(Health(), 100) << "first he comes nearer";
        EXPECT_TRUE(RunUntil([] { return Health() < 100; }));
        const float away = Vector3::Distance(bot->Object()->Position(), me->Object()->Position());
        EXPECT_TRUE(away > one.nearest && away < one.farthest) << one.kind << " stands " << away << " m away";
        // The loss has to be a whole number of blows, such as 10 or 20 from a Spark and 4 or 8
        // from a Pup, so it doesn't matter if more than one has landed by now.
        EXPECT_EQ(ToWhole(std::round(100 - Health())) % one.blow, 0) << Health();
        // The next kind needs an empty field and a healthy player, or the wait for Health() < 100
        // would end at once.
        panel->ClearBots();
        Life::Mine().SetHealth(100);
        Run(0.1);
    }
}

// As between things that somebody has pushed together.
TEST_F(Bots, LetBeWhomTheyDontGetTo) {
    const Ref<BotController> bot = Bot("Spark", {0, 0, -8}, 0);
    // Slowed to 0 he stays 16 m away, far beyond his ShootDistance of 5. He aims at the player
    // first and has to give up by himself to reach GO_TO_NODE.
    bot->Slow(0);
    EXPECT_TRUE(RunUntil([&] { return bot->state == BotState::POINT_ON_TARGET; }));
    EXPECT_TRUE(RunUntil([&] { return bot->state == BotState::GO_TO_NODE; }));
}

// To whom no way leads, the last one of a wave would wait below until somebody finds him there.
TEST_F(Bots, DontWaitWhereTheirWayEnds) {
    constexpr double patience = 4;
    const Ref<BotController> bot = Bot("Spark", {0, 0, 12}, 180);
    bot->alwaysSeePlayer = true;
    // The box hangs 40 m up and the player stands on it, so no path on the ground ends at him,
    // while alwaysSeePlayer keeps the bot after him.
    Make("Hideout")->Add<BoxCollider>()->SetCenter({0, 40, 0});
    me->Object()->SetPosition({0, 41, 0});
    Vector3 where;
    double since = Time::Now(), longest = 0;
    for (int i = 0; i < 200; i++) {
        Run(0.1);
        // Taken before the check for movement, so that standing still until the end of the 20 s
        // counts as well. `where` changes after 0.3 m at the earliest: trembling on the spot
        // doesn't pass for walking, but slow steps add up.
        longest = std::max(longest, Time::Now() - since);
        if (Vector3::Distance(where, bot->Object()->Position()) < 0.3f) continue;
        where = bot->Object()->Position();
        since = Time::Now();
    }
    EXPECT_LT(longest, patience);
}

TEST_F(Bots, HideWhileTheyReload) {
    const Ref<BotController> bot = Bot("Spark", {0, 0, 12}, 180);
    const Ref<SceneObject> wall = Make("Wall");
    // The wall is beside the bot, from x = 1.5 to 3.5, and covers nothing at first. He has to step
    // behind it himself.
    wall->SetPosition({2.5f, 1, 12});
    wall->Add<BoxCollider>()->SetSize({2, 2, 0.4f});
    Run(1.1);
    Put(bot, {0, 0, 12}, 180);
    RunFrames(1);
    // Looks from the bot's own eyes towards the player, up to 20 m. He is hidden if the look meets
    // nothing, or something that doesn't belong to a PlayerManager_2.
    const auto isHidden = [&] {
        const std::optional<Hit> hit = bot->eyes->Look(me->Object(), 20);
        return !hit || !hit->object->GetAbove<PlayerManager_2>();
    };
    EXPECT_FALSE(isHidden());
    const Ref<BotWeapon> weapon = bot->Object()->GetBelow<BotWeapon>();
    ASSERT_TRUE(RunUntil([&] { return weapon->IsReload(); }));
    // He has 1.8 s to reach cover. Health is read after that, so the loss in the next 3 s comes
    // from new shots and not from those before the reload.
    Run(1.8);
    EXPECT_TRUE(isHidden());
    const float before = Health();
    Run(3);
    EXPECT_LT(Health(), before) << "then he comes out again";
}

TEST_F(Bots, ShowThemselvesBeforeTheyShootFromAfar) {
    const Ref<BotController> bot = Bot("Lantern", {0, 0, 0}, 0);
    Run(1.1);
    Put(bot, {0, 0, 0}, 0);
    ASSERT_TRUE(RunUntil([&] { return bot->state == BotState::POINT_ON_TARGET; }));
    // The first hit must come between 0.9 and 1.9 s after he begins to aim, which gives the player
    // time to notice him.
    Run(0.9);
    EXPECT_EQ(Health(), 100);
    Run(1);
    EXPECT_LT(Health(), 100);
    panel->ClearBots();

    Make("Stand")->Add<BoxCollider>()->SetSize({100, 60, 100});  // nothing is in the way up there
    // The box is 60 m high around the origin, so its top is at y = 30. The eyes are 34 m from the
    // player, too far for them at first but within the 38 m that SeeAsFarAs sets below.
    me->Object()->SetPosition({0, 30, 17});
    const Ref<SceneObject> eyes = Make("Eyes");
    eyes->SetPosition({0, 31.6f, -17});
    const Ref<BotEyes> sharp = eyes->Add<BotEyes>();
    Run(1.1);
    EXPECT_FALSE(sharp->SelectTarget());
    sharp->SeeAsFarAs(38);
    EXPECT_TRUE(sharp->SelectTarget());
}

TEST_F(Bots, SufferAndDie) {
    int dead = 0;
    std::shared_ptr<VirtualPlayer> killer;
    Events::OnBotDie.Add([&dead](const std::shared_ptr<VirtualPlayer>&) { dead++; });
    Events::OnPlayerKill.Add([&killer](const auto& by, const auto&, const auto&) { killer = by; });
    const Ref<BotController> bot = Bot("Spark", {0, 0, 14}, 0);
    Run(0.1);
    // Negative damage must not heal, nor change hp in any other way.
    bot->GetDamage(-20, "");
    EXPECT_EQ(bot->hp, 50);
    bot->SwitchState(BotState::FIND_LAST_TARGET);
    Shoot(bot, 10);
    EXPECT_EQ(bot->hp, 40);
    EXPECT_EQ(bot->state, BotState::LOOK_AROUND) << "he searched, and now turns to find who shot";
    // The first of these takes the remaining 40 hp. The second hits a body that is already dead,
    // and still the death may be told just once.
    Shoot(bot, 40);
    Shoot(bot, 40);
    EXPECT_EQ(dead, 1);
    ASSERT_TRUE(killer);
    EXPECT_TRUE(killer->IsMyPlayer());
    EXPECT_TRUE(panel->AllBots().empty());
    // He leaves AllBots at once, but his object stays for some seconds more. The Ref turns false
    // when the object is destroyed.
    Run(5.1);
    EXPECT_FALSE(bot);
}

TEST_F(Bots, AreKilledInWaysThatAreTold) {
    StartArena();
    Run(0.1);
    const Heard<Deeds::Killed> killed;
    // For "head" this picks the part named Head_Rotate, for another word the first part with a
    // different name. AllBots()[0] is read anew in each call, because the bot killed before has
    // left the list. The hit point lies `away` metres north of the player, which is the distance
    // expected in the deed.
    const auto shoot = [&](const char* part, float away) {
        for (const Ref<BotDamageGetter>& getter : panel->AllBots()[0]->Object()->GetAllBelow<BotDamageGetter>())
            if ((getter->Object()->Name() == "Head_Rotate") == (part == std::string("head")))
                return getter->TakeDeflectDamage(1000, Me(),
                    {.point = me->Object()->Position() + Vector3::Forward * away, .normal = -Vector3::Forward},
                    "Weapon_1");
    };
    shoot("head", 31);
    shoot("body", 4);
    const auto bot = panel->AllBots()[0]->VirtualPlayer;
    // Here the bot is the killer and the player the victim, so the list must stay at two deeds.
    Events::PlayerKill(bot, RunningMatch::RecordOf(Me()), "Weapon_1");
    ASSERT_EQ(killed.all.size(), 2u) << "what others do isn't his deed";
    EXPECT_TRUE(killed.all[0].isHeadShot && !killed.all[1].isHeadShot);
    EXPECT_NEAR(killed.all[0].distance, 31, 0.1);
    EXPECT_EQ(killed.all[0].name + killed.all[0].weapon, "SparkWeapon_1");
    EXPECT_TRUE(killed.all[0].isBot);
    EXPECT_EQ(killed.all[1].kills, 2);
}

TEST_F(Bots, ComeInWaves) {
    StartArena();
    Run(0.1);
    EXPECT_EQ(panel->AllBots().size(), 5);
    EXPECT_EQ(BotPanel::GetBotsByWave(2), std::vector<std::string>{"Spark"}) << "the wave's digits in the text";
    EXPECT_EQ(BotPanel::GetBotsByWave(9), std::vector<std::string>{"Pup"});
    // Levels don't go by the Waves text: the Spark's is "12", and yet level 12 brings the Pup.
    EXPECT_EQ(BotPanel::GetBotsByLevel(12), std::vector<std::string>{"Pup"});
    Shoot(panel->AllBots()[0], 100);
    EXPECT_EQ(BattleResults::Score, 120);
    while (!panel->AllBots().empty()) Shoot(panel->AllBots()[0], 100);
    // The first wave has fifteen bots: the 5 who stood there at the start and these 10.
    EXPECT_EQ(Scenes::FindFirst<Waves>()->EnemiesLeft(), 10);
    Run(0.1);
    EXPECT_EQ(Scenes::FindFirst<Waves>()->Current(), 1) << "the others are still to come";
    ASSERT_EQ(panel->AllBots().size(), 3) << "nobody waits for an opponent";
    EXPECT_TRUE(panel->AllBots()[0]->alwaysSeePlayer) << "nor has to look for him";
    // Up there he is out of the bots' reach and lives through the next 40 s.
    Make("Hideout")->Add<BoxCollider>()->SetCenter({0, 40, 0});
    me->Object()->SetPosition({0, 41, 0});
    // Three are here already. One more at about 5, 10, 15 and 20 s makes 7, and the next 18 s
    // bring the last three. With the 5 who fell first that is the whole wave of fifteen, so the
    // number stops at 10.
    Run(22);
    EXPECT_EQ(panel->AllBots().size(), 7) << "one each 5 s";
    Run(18);
    EXPECT_EQ(panel->AllBots().size(), 10);
    while (panel->AllBots().size() > 1) Shoot(panel->AllBots()[0], 100);
    EXPECT_TRUE(panel->AllBots()[0]->alwaysSeePlayer) << "nobody has to look for the last one";
    Shoot(panel->AllBots()[0], 100);
    EXPECT_EQ(Arena()->TotalExp, 2) << "for the wave, not for kills";
    EXPECT_EQ(BattleController::GetPlayerList(true)[0]->Kills, 15);
    Run(5.1);
    EXPECT_EQ(Scenes::FindFirst<Waves>()->Current(), 2);
    Shoot(panel->AllBots()[0], 100);
    // Fifteen kills in wave 1 at 120 each, and one in wave 2 at 140.
    EXPECT_EQ(BattleResults::Score, 15 * 120 + 140);
}

TEST_F(Bots, BringALittleToWhoeverHasBeatenHalfOfTheFirstWave) {
    // The end of the match loads this scene, so it has to exist.
    Write("Scenes/FinishBattle.xml", "<scene/>");
    StartArena();
    // Five bots come first, so eight can't fall in one go. The outer loop lets a second pass after
    // each round until more have come. Eight is the smallest number above half of fifteen.
    for (int fallen = 0; fallen < 8; Run(1))
        for (; fallen < 8 && !panel->AllBots().empty(); fallen++) Shoot(panel->AllBots()[0], 100);
    // Nothing is credited while the wave is still going on. The 1 point appears when the match is
    // ended early, against 2 for a wave that was beaten.
    EXPECT_EQ(Arena()->TotalExp, 0);
    Arena()->ForceCompleteMatch();
    EXPECT_EQ(BattleResults::TotalExp, 1);
}

TEST_F(Bots, ComeAsTheirPlanSays) {
    Battle::Begin(GameMode::Tutorial);  // a match without waves of its own
    StartArena();
    // Whoever came with the controller is removed, so that the numbers below count the bots of the
    // plan alone.
    panel->ClearBots();
    const Ref<Waves> waves = BattleController::GetController()->Object()->Add<Waves>();
    std::string told;
    // This has to be added before Begin, or the first "1 " would be missing from the text.
    Waves::onWave.Add([&told](int wave) { told += std::to_string(wave) + " "; });
    waves->onCleared.Add([&told](int wave) { told += "over " + std::to_string(wave) + " "; });
    // Two Sparks, then three Pups, with two of a wave placed at its start. The checks below show
    // the rest: another bot comes after 1 s (`between`), and 2 s pass from the last death to the
    // next wave (`rest`).
    waves->Begin({
        .waves = {{{"Spark"}, 2}, {{"Pup"}, 3}},
        .atOnce = 2,
        .between = 1,
        .rest = 2,
        .hunters = 1,
        .from = "Patrol",
    });
    const auto nodes = panel->Nodes();
    for (const Ref<BotController>& bot : panel->AllBots())
        EXPECT_TRUE(std::ranges::any_of(
            nodes, [&](const Vector3& node) { return Vector3::Distance(node, bot->Object()->Position()) < 1; }));
    const auto kill = [&] {
        while (!panel->AllBots().empty()) Shoot(panel->AllBots()[0], 1000);
    };
    ASSERT_EQ(panel->AllBots().size(), 2);
    kill();
    // Counted from the last death: nobody at 1.9 s, two Pups at 2.1 s and the third at 3.1 s.
    Run(1.9);
    EXPECT_EQ(panel->AllBots().size(), 0);
    Run(0.2);
    EXPECT_EQ(panel->AllBots().size(), 2);
    Run(1);
    EXPECT_EQ(panel->AllBots().size(), 3);
    EXPECT_EQ(panel->AllBots()[0]->botKey, "Pup");
    kill();
    Run(2.1);
    EXPECT_EQ(panel->AllBots()[0]->botKey, "Pup") << "later waves are like the last one";
    Run(8);
    EXPECT_EQ(panel->AllBots().size(), 3) << "the dead don't come back";
    // The third wave has begun but isn't beaten, so the text ends without an "over 3".
    EXPECT_EQ(told, "1 over 1 2 over 2 3 ");
}

TEST_F(Bots, BurnToDeathForWhoeverSetThemOnFire) {
    GameData::Load(R"({"PlayerGuns":{"Torch":{"Perk":"3"}},"ItemPerks":{"ItemPerk_3":{"Value":"45","Time":"3"}},
        "Bots":{"Spark":{"Health":"50","Waves":"1","Type":"gunner","model":"stoker"}}})");
    StartArena();
    const Ref<BotController> bot = panel->AllBots()[0];
    // The hit itself leaves 40 of 50 hp. After 1.1 s half of the perk's 45 has burnt away, 22.5,
    // which leaves 17.5. The other half is more than that, so he dies before the 3 s are over.
    bot->Object()->GetBelow<BotDamageGetter>()->TakeDeflectDamage(10, Me(), {}, "Torch");
    me->GetDamage(1000, 0, "");
    Run(1.1);
    EXPECT_FLOAT_EQ(bot->hp, 17.5f);
    Run(2);
    EXPECT_EQ(Arena()->MyKills, 1) << "also when he is dead himself by then";
    EXPECT_EQ(BattleResults::Score, 120);
}

TEST_F(Bots, AppearWhereThePlayerDoesNotSeeThem) {
    me->Object()->SetPosition({0, 0, -10});
    Make("Curtain")->Add<BoxCollider>()->SetSize({200, 100, 0.5f});  // before half of the places
    for (int i = 0; i < 8; i++) {
        // The ray goes from the player's eyes to 1.3 m above the bot's position and ends there, so
        // whatever it hits lies between them. One try could succeed by luck, so there are eight,
        // each on an emptied field.
        const Vector3 way = Bot("Spark", {}, 0)->Object()->Position() + Vector3::Up * 1.3f - me->EyePosition();
        EXPECT_TRUE(Physics::Ray(me->EyePosition(), way.Normalized(), way.Length(), Value("Default").As<LayerMask>()))
            << PrintText(way);
        panel->ClearBots();
        RunFrames(1);
    }
}

TEST_F(Bots, LetThePlayerComeBackUntilItIsOver) {
    Write("Scenes/FinishBattle.xml", "<scene/>");
    StartArena();
    // Two returns make three deaths: `left` runs through 2, 1 and 0, and after the last one nobody
    // comes back.
    for (int left = 2; left >= 0; left--) {
        EXPECT_TRUE(BattleController::IsBattleActive());
        me->GetDamage(1000, 0, "");
        Run(1.5);
        EXPECT_EQ(me->dead(), true);
        EXPECT_TRUE(Me()->Properties().Get<bool>("Defeated").value());
        // Long enough for his return and for the protection after it, during which the next blow
        // wouldn't kill him.
        if (left > 0) Run(5.6 + 3);
        if (left > 0) EXPECT_FALSE(me->dead());
    }
    // About 3 s after the last death the match is lost, and a few frames later the scene has
    // changed.
    Run(1.6);
    EXPECT_FALSE(BattleController::IsBattleActive());
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Lose);
    EXPECT_FALSE(ModeController::IsInBattle);
    RunFrames(5);
    EXPECT_EQ(Scenes::Active().Name(), "FinishBattle");
}

TEST_F(Bots, AreNamedToWhomTheyKilled) {
    Copy("UI/Battle/Respawn");
    const Ref<BotController> bot = Bot("Spark", {0, 0, 12}, 180);
    // A name other than the kind shows that the label is filled from the bot's record.
    bot->VirtualPlayer->Nickname = "Ember";
    RunFrames(1);
    me->GetDamage(1000, bot->nameId, bot->weapon);
    RunFrames(2);
    ASSERT_TRUE(Scenes::Find("killer name"));
    EXPECT_TRUE(Scenes::Find("killer name")->Get<Label>()->Text().ends_with("Ember"));
    // The 6 is the AP of Head_Speedy, which the Spark wears through his Head entry. He has no
    // entry for a body, so no picture of one may appear.
    EXPECT_TRUE(Scenes::Find("killer armor")->Get<Label>()->Text().ends_with(" 6"));
    EXPECT_TRUE(Scenes::Find("killer head"));
    EXPECT_FALSE(Scenes::Find("killer body"));
    EXPECT_TRUE(Scenes::Find("next player")) << "he still looks at himself";
    Run(3.2);
    EXPECT_FALSE(Scenes::Find("next player")) << "no other bot is left";
    Events::BroadcastString("Replay");
    EXPECT_FALSE(Scenes::Find("killer name"));

    // Called directly, without a death, so the panel has to fill itself from the one who is
    // followed.
    FollowKiller::onBegin(Bot("Pup", {0, 0, 12}, 180)->Object());
    EXPECT_EQ(Scenes::Find("killer weapon")->Get<TextureWidget>()->Texture(), Texture::Load("bite"))
        << "it has no knife";

    UserData::Name = "Juniper";
    StartArena();
    me->WeaponName("Weapon_1");
    FollowKiller::onBegin(me->Object());  // as if he were another one
    EXPECT_EQ(Scenes::Find("killer name")->Get<Label>()->Text(), "Juniper");
}

TEST_F(Bots, AreNamedInTheLanguageThatOneReads) {
    const Ref<SceneObject> names = Make("Names");
    names->Add<ChangeCameraNames>();
    StartArena();
    Run(0.1);
    Shoot(panel->AllBots()[0], 100);
    Copy("UI/Menu/Panel_Pause");  // he comes back to it from the options
    const auto read = [&] {
        return Scenes::Find("player")->Get<Label>()->Text() + ", " + panel->AllBots().back()->VirtualPlayer->Nickname +
            ", " + names->Children().back()->GetBelow<Label>()->Text();
    };
    EXPECT_EQ(read(), "Spark, Spark, Spark");
    // No frame passes between this and the next read, so all three texts have to change at once.
    Localization::SetLanguage("Русский");
    EXPECT_EQ(read(), "Искра, Искра, Искра") << "in the table, whoever kills him next, and over their heads";
}

TEST_F(Bots, AreWatchedAlsoByWhoHasBlownHimselfUp) {
    Copy("UI/Battle/Respawn");
    const Ref<BotController> bot = Bot("Spark", {0, 0, 12}, 180);
    // Lets the player kill himself and come back, and returns whom the view went to, or null if
    // "next player" wasn't offered. The followed object is read before "Replay", because returning
    // turns the view back to the player. Without the last wait his protection would spoil a second
    // call.
    const auto seen = [&] {
        me->GetDamage(1000, Me()->ActorNumber(), "Weapon_260");
        RunFrames(2);
        const bool mayGoOn = bool(Scenes::Find("next player"));
        EXPECT_FALSE(Scenes::Find("killer name"));
        Run(3.2);
        const Ref<SceneObject> followed = PlayerEyes::followed;
        Events::BroadcastString("Replay");
        RunFrames(1);
        EXPECT_FALSE(Scenes::Find("next player"));
        Run(3.2);  // he is protected at first
        return mayGoOn ? followed : nullptr;
    };
    EXPECT_EQ(seen(), bot->Object());
    // The bot is still there, so the null comes from the mode and not from a lack of somebody to
    // watch.
    Battle::Begin(GameMode::HamsterInvasion);
    EXPECT_FALSE(seen()) << "the story goes its own way";
}

TEST_F(Bots, LeaveThePlayerAirWhenHeComesBack) {
    StartArena();
    me->GetDamage(1000, panel->AllBots()[0]->nameId, "");
    Run(3.5);
    EXPECT_EQ(PlayerEyes::followed, panel->AllBots()[0]->Object());
    // Gathered in one spot first, they must all be more than 17 m from him after his return,
    // wherever he appears.
    for (const Ref<BotController>& bot : panel->AllBots()) Put(bot, {0, 0, -15}, 0);
    RunFrames(1);
    Events::BroadcastString("Replay");
    RunFrames(1);
    // With an empty list the loop below would pass without checking anything.
    EXPECT_GE(panel->AllBots().size(), 4);
    for (const Ref<BotController>& bot : panel->AllBots())
        EXPECT_GT(Vector3::Distance(bot->Object()->Position(), me->Object()->Position()), 17);
    EXPECT_EQ(PlayerEyes::followed, me->Object()) << "the map shows where he is";
}

TEST_F(Bots, LetThePlayerGoOnForAnAdvertisement) {
    AdvertisingViewer::StartInit();
    Write("Scenes/FinishBattle.xml", "<scene/>");
    Copy("Interface/battle");
    StartArena();
    const auto die = [&] {
        me->GetDamage(1000, 0, "");
        Run(4);
    };
    EXPECT_FALSE(bool(Scenes::Find("offer")));
    // The score is opened beforehand to see that his death puts it away.
    Scenes::FindFirst<ScoreSwitch>()->Switch();
    die();
    ASSERT_TRUE(bool(Scenes::Find("offer")));
    EXPECT_FALSE(Scenes::Find("match score")) << "the question would lie behind it";
    Shoot(panel->AllBots()[0], 100);  // by what he had thrown
    // Raised by hand, as if the second wave began while the question is open.
    Waves::onWave(2);
    RunFrames(1);
    EXPECT_FALSE(Scenes::Find("kill banner") || Scenes::Find("wave banner")) << "they would cover the question";
    // Accepting brings him back, and the wave banner that was held back must show within three
    // frames.
    Scenes::FindFirst<ArenaPanel>()->OnADSButton();
    RunFrames(3);
    EXPECT_FALSE(me->dead());
    EXPECT_TRUE(Scenes::Find("wave banner")) << "now he reads which one it is";
    EXPECT_FALSE(bool(Scenes::Find("offer")));
    Run(3.2);  // he is protected at first
    // This time he refuses, and that ends the battle.
    die();
    Scenes::FindFirst<ArenaPanel>()->OnADSOfferClose();
    EXPECT_FALSE(BattleController::IsBattleActive());
}

TEST_F(Bots, StayWithThePlayerOnTheGroundOfTheBattle) {
    Scenes::Find("Map")->Add<BattleGround>();
    Make("Stand")->Add<BoxCollider>()->SetSize({100, 60, 100});  // the arena's own walls lie below it
    me->Object()->SetPosition({0, 30, -15});
    // He walks south from z = -15 and is held after 5.2 m. The ray below starts at the same z, is
    // 20 m long and so crosses that border, where it must meet nothing.
    for (int i = 0; i < 150; i++) {
        me->SetMoveDirection({0, 0, -1});
        RunFrames(1);
    }
    EXPECT_NEAR(me->Object()->Position().z, -20.2, 0.1);
    EXPECT_FALSE(Physics::Ray({0, 31, -15}, {0, 0, -1}, 20, Weapon::LayersOfOthers())) << "shots pass";
}

TEST_F(Bots, AimWithTheirBarrels) {
    Write("Test/turret.xml",
        R"(<object><AimingTurret pointerStartPos="0 0 5"><turretStuff value="Barrel"/></AimingTurret><object name="Barrel"/></object>)");
    const Ref<SceneObject> turret = Copy("Test/turret");
    turret->SetPosition({0, 20, 0});
    const Ref<AimingTurret> aiming = turret->Get<AimingTurret>();
    // An angle may be given as 270 instead of -90, and the remainder brings it between -180 and
    // 180. Upwards is negative here.
    const auto pitch = [&] { return std::remainder(turret->Child("Barrel")->LocalEulerAngles().x, 360.f); };
    Run(0.1);
    EXPECT_NEAR(pitch(), 0, 0.1);
    // The turret is at y = 20. A target 5 m straight above needs -90, one 5 m up and 5 m aside
    // needs -45, and one at its own height needs 0. The last two lie towards x, which is why it
    // ends turned by 90.
    for (const auto& [place, angle] :
        {std::pair{Vector3{0, 25, 0}, -90}, {Vector3{5, 25, 0}, -45}, {Vector3{5, 20, 0}, 0}}) {
        aiming->target = place;
        Run(3);
        EXPECT_NEAR(pitch(), angle, 2.5);
    }
    EXPECT_NEAR(turret->EulerAngles().y, 90, 1);
    // This one tilts about z, and its pointer starts 5 m up and 5 m ahead, which makes 45 degrees.
    // Two frames are enough, so it begins in that pose and doesn't have to swing there.
    Write("Test/crane.xml",
        R"(<object><AimingTurret gunAxis="z" pointerStartPos="0 5 5"><turretStuff value="Boom"/></AimingTurret><object name="Boom"/></object>)");
    const Ref<SceneObject> crane = Copy("Test/crane");
    RunFrames(2);
    EXPECT_NEAR(std::remainder(crane->Child("Boom")->LocalEulerAngles().z, 360.f), -45, 0.1);
    // Without a target the pointer belongs 5 m ahead of the turret, as in pointerStartPos. From
    // (0, 20, 0), looking along x, that is (5, 20, 0).
    aiming->target = {};
    Run(3);
    EXPECT_LT(Vector3::Distance(aiming->Pointer(), {5, 20, 0}), 0.2f) << "straight ahead";
}
