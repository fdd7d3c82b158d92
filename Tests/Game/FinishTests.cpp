/*
 * Checks what a player gets and sees after a match: experience and coins, the result panel,
 * advertisements, and the sums that reach the account. Finish works on a small fixed configuration
 * and calls the calculator, panel and advertisement classes directly, passing results through the
 * static fields of BattleResults and UserData. MatchEnds plays real offline matches instead: it
 * begins one, ends it in some way, kills the game, enters the garage again and compares the
 * account with what it held before. Because those statics outlive a match, the tables of cases
 * there compare differences, and a later case starts from what the earlier ones left.
 */
#include "AdvertisingViewer.h"
#include "AfterMatchAdsController.h"
#include "Battle.h"
#include "BattleController.h"
#include "BattleResults.h"
#include "ConfigurationValues.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Touches.h"
#include "Events.h"
#include "ExitBattlePanel.h"
#include "FinishPanelBase.h"
#include "GameMode.h"
#include "MenuType.h"
#include "ObjectTrees.h"
#include "PanelUserCurrency.h"
#include "PrivacyConsent.h"
#include "RelayController.h"
#include "RewardCalculator.h"
#include "RunningMatch.h"
#include "StartedGame.h"
#include "UserStatistic.h"
#include "Waves.h"

struct Finish : LoggedInWorld {
    Finish() {
        Battle::Begin(GameMode::Arena);
        // The assignment replaces the whole configuration, so these tests run with just these
        // keys. RewardCoefExp divides points into experience and RewardCoefCoins divides
        // experience into coins, so a coefficient below 1 raises the sum.
        ConfigLoader::ConfigData = {
            {"MinExp-2Android", "5"},
            {"MaxExp-2WinAndroid", "50"},
            {"RewardCoefExp-2WinAndroid", "2"},
            {"RewardCoefCoins-2WinAndroid", "4"},
            {"MinCoins-2Android", "3"},
            {"MinExp-2LoseAndroid", "0"},
            {"MinExpFirst-2Android", "2"},
            {"MaxExp-2LoseAndroid", "50"},
            {"RewardCoefExp-2LoseAndroid", "3"},
            {"RewardCoefCoins-2LoseAndroid", "0.5"},
            {"AfterMatchAdsEnableAndroid", "1"},
            {"SkippedAdsFrequencyAndroid", "3"},
            {"DayStartShowingAfterMatchAds", "3"},
            {"DaysAfterDonateToShowAds", "60"},
            {"SkippedAdsCount", "2"},
            {"MinExpForADS", "2"},
            {"MaxExpForADS", "20"},
            {"MinGoldForADS", "5"},
            {"MaxGoldForADS", "60"},
        };
        AdvertisingViewer::StartInit();
        RunFrames(3);
    }
};

// Coins are derived from the experience after its limits are applied, not from the points, so a
// change to the experience limits moves the coins too.
TEST_F(Finish, PointsGiveExperienceAndThatGivesCoins) {
    struct Case {
        int before;  // experience
        MatchResult result;
        int points, experience, coins;
    };
    // Both divisions round up. A win with 35 points gives 35 / 2 = 17.5, so 18 experience, and 18
    // / 4 = 4.5, so 5 coins. With 400 points the 200 is cut to 50, and 12.5 becomes 13 coins. With
    // none the minimum of 5 experience applies, and 1.25 is lifted to the minimum of 3 coins.
    // Whoever has no experience yet gets at least 2 even for a defeat, hence 2 / 0.5 = 4 coins.
    const Case cases[] = {
        {9, MatchResult::Win, 35, 18, 5},
        {9, MatchResult::Win, 0, 5, 3},
        {9, MatchResult::Win, 400, 50, 13},
        {9, MatchResult::Lose, 10, 4, 8},
        {9, MatchResult::Lose, 0, 0, 3},
        {0, MatchResult::Lose, 0, 2, 4},
        {0, MatchResult::Lose, 10, 4, 8},
    };
    for (const Case& one : cases) {
        UserData::Score = one.before;
        EXPECT_EQ(RewardCalculator::GetTotalExp(one.result, one.points), one.experience) << one.points;
        EXPECT_EQ(RewardCalculator::GetTotalCoins(one.result, one.points), one.coins) << one.points;
    }
    // ExtraFor gives only what comes on top of the reward: a factor of 1.5 on 3 experience and 10
    // coins adds 1.5, rounded up to 2, and 5.
    const MatchReward extra = MatchReward{3, 10}.ExtraFor(1.5f), none = MatchReward{3, 10}.ExtraFor(0);
    EXPECT_EQ(extra.Experience, 2);
    EXPECT_EQ(extra.Coins, 5);
    EXPECT_EQ(none.Coins, 0) << "a factor that is missing takes nothing away";
}

TEST_F(Finish, ShowsWhatItsModeCounts) {
    BattleResults::Wave = 4;
    BattleResults::Kills = 12;
    BattleResults::Score = 1500;
    BattleResults::MatchResult = MatchResult::Lose;
    struct Case {
        GameMode mode;
        int best;
        const char *shown, *ofWhat;
    };
    // The best score is shown only while it is out of reach: with 2000 against a score of 1500 it
    // stands as a third number, with 1500 it is a record and the number is gone. The death match
    // shows kills alone.
    const Case cases[] = {
        {GameMode::Arena, 2000, "1 500 12 2 000 ", "arena.score"},
        {GameMode::Arena, 1500, "1 500 12 ", "finish.record"},
        {GameMode::BotDeathMatch, 2000, "12 ", "finish.kills"},
    };
    for (const auto& [mode, best, shown, ofWhat] : cases) {
        const bool isArena = mode == GameMode::Arena;
        // The panel is copied only after these fields are set, because it takes its numbers from
        // them.
        BattleResults::Best = best;
        BattleResults::IsRecord = best == BattleResults::Score;
        BattleResults::LastGameMode = mode;
        const Ref<SceneObject> result = Copy("UI/Battle/Finish/Classic");
        RunFrames(1);
        std::string numbers;
        // A label that the mode leaves out is skipped, so the joined string checks both the values
        // and which labels exist.
        for (const char* const number : {"reached", "kill count", "points"})
            if (Scenes::Find(number)) numbers += Scenes::Find(number)->Get<Label>()->Text() + " ";
        EXPECT_EQ(numbers, shown);
        EXPECT_EQ(Scenes::Find("of what")->Get<Label>()->Text(), Localization::Text(ofWhat));
        const std::string title = isArena ? Localization::Text("0604") + " 4" : Localization::Text("0565");
        EXPECT_EQ(Scenes::Find("title")->Get<Label>()->Text(), title);
        const Ref<Sprite> icon = Scenes::Find("title bar")->Child("icon")->Get<Sprite>();
        EXPECT_EQ(icon->Picture(), isArena ? "icon place" : "icon flag") << "a defeat has no cup";
        // Scenes::Find goes by name, so the panel of this case has to be gone at once, or the next
        // case could read its labels.
        result->DestroyNow();
    }
}

// After a match against others the button has to start a connection to a room; one frame after the
// click it is already under way.
TEST_F(Finish, LeadsWhoeverPlayedWithOthersToOthersAgain) {
    BattleResults::LastGameMode = GameMode::DeathMatch;
    Copy("UI/Battle/Finish/Classic");
    RunFrames(1);
    Touches::Click(*Scenes::Find("again"));
    RunFrames(1);
    EXPECT_TRUE(RelayController::IsOnTheWay());
}

TEST_F(Finish, GoingHomeIsToldOnce) {
    PrivacyConsent::Set(true);
    Copy("UI/Battle/Finish/Classic");
    RunFrames(1);
    // Deleted after the panel has opened, so that the log holds only what the two calls below
    // write.
    Files::Delete("analytics.log");
    for (int i = 0; i < 2; i++) Scenes::FindFirst<FinishPanelBase>()->OnLeaveClick();
    const std::string told = Files::Read("analytics.log").value_or("");
    EXPECT_NE(told.find("BattleExit"), told.npos);
    // One line for two calls: the second press on the way home must not be counted as another
    // exit.
    EXPECT_EQ(std::ranges::count(told, '\n'), 1);
}

TEST_F(Finish, AdvertisementsLeaveNewPlayersAndBuyersInPeace) {
    std::string seen;
    // Records one leave as a character: a dot when the callback ran inside Show, an A when
    // something came first. The callback writes to a local of this lambda, so the three frames
    // have to pass before it returns, and by then the player must have been let go in either case.
    const auto leave = [&] {
        bool goesOn = false;
        AfterMatchAdsController::Show([&] { goesOn = true; });
        seen += goesOn ? '.' : 'A';
        RunFrames(3);
        EXPECT_TRUE(goesOn);
    };
    // Two days are less than DayStartShowingAfterMatchAds, which is 3, so the first three leaves
    // give dots. From the third day on two leaves pass freely and the next one shows an
    // advertisement, which makes the six others "..A..A".
    UserData::LastNewGame = GetServerDateTime::dtm - TimeSpan::FromDays(2);
    for (int i = 0; i < 3; i++) leave();
    UserData::LastNewGame = GetServerDateTime::dtm - TimeSpan::FromDays(3);
    for (int i = 0; i < 6; i++) leave();
    EXPECT_EQ(seen, ".....A..A");
    // However the advertisement ends, the game has to go on exactly once: no call would leave the
    // player stuck, and two would lead him on twice.
    for (const char* const end : {"Clicked", "Broken", "Left"}) {
        Options::Read({"--set", std::string("AdsEnd=") + end});
        int times = 0;
        AdvertisingViewer::ShowSkipping([&] { times++; });
        RunFrames(3);
        EXPECT_EQ(times, 1) << end;
    }
}

TEST_F(Finish, WhoeverPressesTwiceWatchesOneAdvertisement) {
    int watched = 0, over = 0;
    // The second request comes while the first is still pending. It must not earn a second reward,
    // but its closing callback still has to run, or whoever asked would wait forever: one watched,
    // two over.
    for (int i = 0; i < 2; i++)
        AdvertisingViewer::PrepareToShow(
            AdViewCategory::ARENA_RESPAWN, [&] { watched++; }, [&] { over++; });
    Run(2);
    EXPECT_EQ(watched, 1);
    EXPECT_EQ(over, 2);
    // An exception from a reward callback must not leave the viewer busy. The request after it
    // proves this by raising the count from 1 to 2.
    AdvertisingViewer::PrepareToShow(
        AdViewCategory::ARENA_RESPAWN, [] { throw std::runtime_error("a panel fails to show what came of it"); });
    Run(2);
    AdvertisingViewer::PrepareToShow(AdViewCategory::ARENA_RESPAWN, [&] { watched++; });
    Run(2);
    EXPECT_EQ(watched, 2) << "there is a next one all the same";
}

TEST_F(Finish, ARewardIsRaisedAFewTimesADay) {
    // BeginResult starts a new result, which clears the mark that the previous one was multiplied.
    // What remains between two calls is the count for the day.
    const auto isOffered = [](const MatchReward& reward) {
        AfterMatchAdsController::BeginResult(reward);
        return AfterMatchAdsController::MayMultiply();
    };
    // One experience is below the minimum of 2, and 61 coins are above the maximum of 60. The
    // reward of 20 and 5 used further down sits on a limit with both numbers, so the limits
    // themselves are allowed.
    EXPECT_FALSE(isOffered({1, 5}));
    EXPECT_FALSE(isOffered({20, 61}));
    // Two raises use up the day. Within one result the offer ends as soon as it has been taken,
    // whatever is left of the day.
    for (int i = 0; i < 2; i++) {
        ASSERT_TRUE(isOffered({20, 5}));
        AfterMatchAdsController::SetMultiplied();
        EXPECT_FALSE(AfterMatchAdsController::MayMultiply());
    }
    EXPECT_FALSE(isOffered({20, 5}));
    // The wait is a full 24 hours and not the next calendar date: 0.9 of a day is too little, and
    // the further 0.1 completes it.
    GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromDays(0.9);
    EXPECT_FALSE(isOffered({20, 5})) << "a date is not a day";
    GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromDays(0.1);
    EXPECT_TRUE(isOffered({20, 5}));
    // Uses up the new day as well, so that the clock is set back while the offer is closed.
    for (int i = 0; i < 2; i++) AfterMatchAdsController::SetMultiplied();
    EXPECT_FALSE(isOffered({20, 5}));
    GetServerDateTime::dtm = GetServerDateTime::dtm - TimeSpan::FromDays(30);
    EXPECT_TRUE(isOffered({20, 5})) << "the clock was set back: he doesn't wait for a month";
}

// Whatever ends a match, and whenever the game is killed: the account has what the player was promised, once.
struct MatchEnds : StartedGame {
    // Returns once the battle is active. The points are written straight into the controller
    // afterwards, so a case needs no kills to earn them.
    static void Begin(int points) {
        RelayController::StartOfflineGame(int(GameMode::Arena));
        ASSERT_TRUE(RunUntil(&BattleController::IsBattleActive));
        BattleController::GetController()->TotalExp = points;
    }
    // Insists that the button is visible, since a click on a hidden one would prove nothing about
    // what a player can do.
    static void Click(const std::string& name) {
        ASSERT_TRUE(IsShown(name)) << name;
        Touches::Click(*Scenes::Find(name));
    }
};

TEST_F(MatchEnds, SoundLikeIt) {
    EnterGarage();
    // Both matches are ended by the same call, so the points alone decide the tune: none sound
    // like a defeat, 8 like a victory.
    for (const auto& [points, tune] : {std::pair{0, "defeat"}, {8, "victory"}}) {
        Begin(points);
        BattleController::GetController()->ForceCompleteMatch();
        ASSERT_TRUE(Arrives("FinishBattle"));
        EXPECT_TRUE(RunUntil([&] { return IsHeard(std::string("interface/") + tune); })) << points;
        EXPECT_TRUE(RunUntil([&] { return IsHeard(std::string("music/") + tune); })) << points;
    }
}

// Coins fly into the purse, and what an advertisement adds may overtake the others.
TEST_F(MatchEnds, LeaveThePurseAsFullAsItIs) {
    EnterGarage();
    Begin(8);
    BattleController::GetController()->ForceCompleteMatch();
    ASSERT_TRUE(Arrives("FinishBattle"));
    RunFrames(5);
    // Read after a few frames on the result, so that the later difference comes from the
    // advertisement and not from the match.
    const int before = UserData::Coins;
    Click("more");
    // Long enough for the advertisement and for the coins on their way; only then must the label
    // agree with the account.
    Run(4);
    EXPECT_GT(UserData::Coins, before);
    const Ref<SceneObject> balance = ObjectTrees::FindTransform(Scenes::Find("purse"), "balance");
    EXPECT_EQ(balance->Get<Label>()->Text(), std::to_string(UserData::Coins));
    EXPECT_FALSE(PanelUserCurrency::CoinsToShow) << "the garage would show them once more";
}

TEST_F(MatchEnds, PayOnceWhateverHappens) {
    EnterGarage();
    struct Case {
        const char* way;
        // The number of times is a factor on the plain reward: 0 when nothing is due, 1 for a
        // match that ended, 2 when an advertisement doubled it.
        int points, times;  // that he is paid for them
        std::function<void()> end;
    };
    const auto quit = [] {
        ExitBattlePanel::ExitBattle();
        EXPECT_TRUE(Arrives("GaragePlayer"));
    };
    const auto lose = [] {
        BattleController::GetController()->ForceCompleteMatch();
        EXPECT_TRUE(Arrives("FinishBattle"));
        RunFrames(5);
    };
    // The second click must change nothing: the case expects twice the reward, not three times.
    const auto raise = [lose] {
        lose();
        Click("more");
        Click("more");
        RunFrames(5);
    };
    // The second match gets no points and is left at once, so the total must stay at the double
    // reward of the first.
    const auto playAgain = [=] {
        raise();
        Click("again");
        ASSERT_TRUE(RunUntil(&BattleController::IsBattleActive));
        quit();
    };
    const auto goHome = [lose] {
        lose();
        Click("leave");
        EXPECT_TRUE(Arrives("GaragePlayer"));
    };
    // The match ends while the network is off, and it is switched on again before the game is
    // killed, so the sum has to survive until it can be sent.
    const auto loseWithoutNetwork = [lose] {
        Options::Read({"--set", "Network=0"});
        lose();
        Options::Read({"--set", "Network=-1"});
    };
    // Leaving by the menu goes through the result, while ExitBattle goes straight to the garage.
    // Here too a double press on yes pays once.
    const auto quitByPause = [] {
        MenuEvents::OpenMenuEvent(MenuType::ExitBattle);
        RunFrames(2);
        Click("yes");
        Click("yes");
        EXPECT_TRUE(Arrives("FinishBattle"));
    };
    const Case cases[] = {
        {"killed in the middle of it", 8, 0, [] {}},
        {"left", 8, 1, quit},
        {"left by the pause", 8, 1, quitByPause},
        {"the first one, lost at once", 0, 1, lose},
        {"lost at once", 0, 1, lose},
        {"lost later", 8, 1, lose},
        {"lost without a network", 8, 1, loseWithoutNetwork},
        {"killed when it was over", 8, 1, [] { BattleController::GetController()->ForceCompleteMatch(); }},
        {"raised", 8, 2, raise},
        {"raised, then played again and left", 8, 2, playAgain},
        {"went home", 8, 1, goHome},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.way);
        Begin(one.points);
        // The expected sums are computed before the match ends, because the reward depends on the
        // experience held at that moment: a player with none has another minimum. Computed
        // afterwards they could differ from what was paid.
        const int coins = UserData::Coins, experience = UserData::Score;
        const int forCoins = RewardCalculator::GetTotalCoins(MatchResult::Lose, one.points);
        const int forExperience = RewardCalculator::GetTotalExp(MatchResult::Lose, one.points);
        one.end();
        KillGame();
        EnterGarage();
        // Waits until the sums are right, but its outcome isn't checked here. The five frames
        // after it give a surplus payment time to arrive, and the comparisons then catch too
        // little as well as too much.
        RunUntil([&] {
            return UserData::Coins - coins == one.times * forCoins &&
                UserData::Score - experience == one.times * forExperience;
        });
        RunFrames(5);
        EXPECT_EQ(UserData::Coins - coins, one.times * forCoins);
        EXPECT_EQ(UserData::Score - experience, one.times * forExperience);
    }
}

// Of the arena each wave is paid when it is cleared.
TEST_F(MatchEnds, TakeNoClearedWaveFromHim) {
    EnterGarage();
    // Stands in for playing a wave: it adds 1800 to the score first and then raises the event, so
    // whoever listens already sees the new score.
    const auto clear = [] {
        BattleResults::Score += 1800;
        Scenes::FindFirst<Waves>()->onCleared(1);
    };
    // The returned function keeps its own copy of the seconds, since it runs long after this call
    // is over.
    const auto wait = [](double seconds) { return [=] { Run(seconds); }; };
    const auto loseNetwork = [] { Options::Read({"--set", "Network=0"}); };
    const auto findNetwork = [] { Options::Read({"--set", "Network=-1"}); };
    const auto lose = [] {
        BattleController::GetController()->ForceCompleteMatch();
        EXPECT_TRUE(Arrives("FinishBattle"));
    };
    const auto clearFour = [=] {
        for (int wave = 0; wave < 4; wave++) {
            clear();
            Run(0.4);
        }
    };
    const auto isRecord = [] { EXPECT_TRUE(BattleResults::IsRecord); };
    const auto allIsSent = [] {
        ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent));
        RunFrames(5);
    };
    // Marks the waiting requests as made under another sign-in, waits until they are refused, and
    // then until the account has been fetched anew. The wave cleared before it must still be paid.
    const auto anotherGameChangesTheAccount = [] {
        PostponeController::SetMadeUnder("an earlier sign-in");
        ASSERT_TRUE(RunUntil([] { return !PostponeController::Refused().empty(); }));
        ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
    };
    const struct {
        const char* way;
        int waves;
        std::vector<std::function<void()>> steps;
    } cases[] = {
        {"killed at once", 1, {clear}},
        {"killed in the third", 2, {clear, wait(0.4), clear, wait(3)}},
        {"without a network", 2, {loseNetwork, clear, wait(1), clear, findNetwork}},
        {"another game", 3, {clear, allIsSent, clear, anotherGameChangesTheAccount, clear}},
        {"lost in the third", 2, {clear, wait(0.4), clear, lose}},
        {"further than ever", 4, {clearFour, lose, isRecord}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.way);
        Begin(0);
        const int coins = UserData::Coins;
        const int experience = UserData::Score;
        // The reward is computed once from the points of all waves together. Since the calculator
        // rounds up and has minimums, adding up separately computed waves could give more.
        const int points = one.waves * ConfigurationValues::GetConfigIntByPlatform("ExpForWave");
        const int forCoins = RewardCalculator::GetTotalCoins(MatchResult::Lose, points);
        const int forExperience = RewardCalculator::GetTotalExp(MatchResult::Lose, points);
        for (const auto& step : one.steps) step();
        EXPECT_EQ(BattleResults::Reward.Coins, forCoins) << "the result shows the whole sum";
        KillGame();
        EnterGarage();
        // The best score is compared with at least, because it never falls: after the case with
        // 5400 a match of two waves, 3600, leaves it higher.
        RunUntil(
            [&] { return UserData::Coins == coins + forCoins && UserStatistic::MaxScoreArena >= one.waves * 1800; });
        RunFrames(5);
        EXPECT_EQ(UserData::Coins - coins, forCoins);
        EXPECT_EQ(UserData::Score - experience, forExperience);
        EXPECT_GE(UserStatistic::MaxScoreArena, one.waves * 1800);
    }
}

TEST_F(MatchEnds, KeepHisKillsAndHisBestScore) {
    EnterGarage();
    int kills = 0;
    for (const bool hasNetwork : {true, false}) {
        Begin(0);
        const Ref<BaseMatchController> match = BattleController::GetController();
        const auto victim = match->ActivePlayerList().back();
        // The count runs on over both matches, so the account must show 2 after the first and 4
        // after the second, while the best score is 240 both times, from two kills in a match.
        for (int i = 0; i < 2; i++, kills++)
            Events::PlayerKill(RunningMatch::RecordOf(Relay::LocalPlayer()), victim, "Weapon_1");
        EXPECT_EQ(victim->Deaths, 2) << "each kill is somebody's death";
        if (!hasNetwork) Options::Read({"--set", "Network=0"});
        ExitBattlePanel::ExitBattle();
        RunFrames(1);
        KillGame();
        Options::Read({"--set", "Network=-1"});
        // Clears the values in memory, so that what is compared below can only have come back with
        // the account.
        UserStatistic::KillCounter = UserStatistic::MaxScoreArena = 0;
        EnterGarage();
        EXPECT_TRUE(RunUntil([&] { return UserStatistic::KillCounter == kills; })) << UserStatistic::KillCounter;
        EXPECT_EQ(UserStatistic::MaxScoreArena, 240);
    }
}
