/*
 * Plays an arena match in steps of 0.04 s and holds the game against a tally of its own. The
 * constructor starts the battle and hooks handlers to the events, which count kills, falls and
 * offers to come back. Look compares these counts with the game before each step and calls
 * BeginWave when the wave number has changed. The test at the end answers the offers and compares
 * the totals.
 */
#include "ArenaController.h"
#include "Battle.h"
#include "BattleKeys.h"
#include "BattleResults.h"
#include "Benchmarks/Matches/AveragePlayer.h"
#include "BotPanel.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Life.h"
#include "Tools/Panels/PanelTables.h"
#include "Waves.h"

// Somebody plays on the harbor, with the tables and settings of the
// game, until his last life is over. All the while the rules hold.
struct Match : LoggedInWorld {
    static constexpr int inAWave = 15;
    Ref<ArenaController> arena;
    Ref<Waves> waves;
    int wave = 0, kills = 0, score = 0, fallen = 0, framesWithFew = 0;
    std::set<std::shared_ptr<VirtualPlayer>> came;  // in this wave
    double begun = 0, lastDeath = 0;
    std::vector<int> offers;
    bool mayComeBack = false, wasDead = false;

    Match() {
        LoadPanelTables();
        Random::Seed(1);
        Battle::Begin(GameMode::Arena);
        Scenes::Load("ClashTavrin");
        RunFrames(2);
        Scenes::Find("UI Root")->DestroyNow();
        Scenes::FindFirst<BattleKeys>()->Destroy();
        Life::Mine().body->Add<AveragePlayer>();
        arena = Scenes::FindFirst<ArenaController>();
        waves = arena->Object()->Get<Waves>();
        ArenaController::onRespawnOffer.Add([this](int left, int) {
            offers.push_back(left);
            mayComeBack = true;
        });
        Events::OnPlayerKill.Add([this](const std::shared_ptr<VirtualPlayer>& killer, const auto&, const auto&) {
            if (killer->IsMyPlayer()) {
                kills++;
                // A kill in wave 3 brings 100 + 20 * 3 = 160 points.
                score += 100 + 20 * wave;
            }
        });
        Events::OnBotDie.Add([this](const auto&) {
            fallen++;
            lastDeath = Time::Now();
        });
    }

    void Look() {
        if (waves->Current() != wave) BeginWave();
        const double time = Time::Now() - begun;
        // The exchange hands back the former value and stores the new one, so this is true when he
        // was dead at the last look and still is. The bots thus have one step to turn away from
        // him.
        const bool nobodyFights = std::exchange(wasDead, Life::Mine().isOver) && wasDead;
        const std::vector<std::string> kinds = BotPanel::GetBotsByWave(std::min(wave, 9));
        const std::vector<Ref<BotController>>& bots = BotPanel::Instance->AllBots();
        for (const Ref<BotController>& bot : bots) {
            // The set holds on to the fallen too, so its size is the number that have come in this
            // wave, not the number alive.
            came.insert(bot->VirtualPlayer);
            EXPECT_TRUE(std::ranges::count(kinds, bot->botKey)) << bot->botKey;
            if (nobodyFights) EXPECT_EQ(bot->state, BotState::GO_TO_NODE);
            if (int(came.size()) == inAWave && bots.size() <= 3) EXPECT_TRUE(bot->alwaysSeePlayer);
        }
        // Within 0.2 s of a multiple of five the next bot may or may not be there, so nothing is
        // asked then. At 12 s at least 5 + 2 = 7 must have come.
        if (std::abs(std::remainder(time, 5.)) > 0.2)
            EXPECT_GE(came.size(), std::min(inAWave, 5 + int(time / 5))) << "five at once, then one each 5 s";
        framesWithFew = bots.size() < 3 && came.size() < inAWave ? framesWithFew + 1 : 0;
        EXPECT_LE(framesWithFew, 2) << "and besides, whenever fewer than three live";
        EXPECT_EQ(waves->EnemiesLeft(), inAWave - fallen);
        EXPECT_EQ(BattleResults::Score, score);
        EXPECT_EQ(arena->MyKills, kills);
        // The five points for a wave come with its last death: in wave 3 the total is 10 until
        // fifteen have fallen, then 15.
        EXPECT_EQ(arena->TotalExp, 5 * (wave - (fallen < inAWave)));
    }
    void BeginWave() {
        if (wave > 0) {
            EXPECT_EQ(fallen, inAWave);
            EXPECT_NEAR(Time::Now() - lastDeath, 5, 0.1);
        }
        // Raising the own number by one also proves that no wave is skipped.
        EXPECT_EQ(waves->Current(), ++wave);
        came.clear();
        fallen = 0;
        begun = Time::Now();
    }
};

TEST_F(Match, KeepsItsRulesToTheLastLife) {
    // The reference is tested before it is used, as the arena can go with its scene.
    for (double time = 0; time < 1200 && arena && arena->IsActive && !HasFailure(); time += 0.04) {
        Look();
        Frame::Run(0.04);
        if (std::exchange(mayComeBack, false)) {
            Events::BroadcastString("Replay");
            EXPECT_EQ(Life::Mine().Health(), 100);
        }
    }
    // The last death brings no offer.
    EXPECT_EQ(offers, (std::vector<int>{2, 1}));
    EXPECT_GT(wave, 2);
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Lose);
    EXPECT_EQ(BattleResults::Kills, kills);
    RunFrames(5);
    EXPECT_EQ(Scenes::Active().Name(), "FinishBattle");
}
