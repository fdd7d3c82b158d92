#include <gmock/gmock.h>

#include "AchievementController.h"
#include "GPGManager.h"
#include "LeaderboardController.h"
#include "SocialServicesConnection.h"
#include "StartedGame.h"
#include "UserStatistic.h"

// Somebody who earns gems with what he does, while this and that goes wrong.
struct Achiever : StartedGame {
    static constexpr int first = 10;  // gems of a new player

    static bool IsAllSent() { return PostponeController::IsAllSent() && !ServerCopy::IsAnyMissing(); }
    static void Enter() {
        EnterGarage();
        ASSERT_TRUE(RunUntil(&IsAllSent));
    }
    // The next start finds him as the disk has him.
    static void EndGame() {
        KillGame();
        GPGManager::SignOut();
    }
    static void Do(int& counter, int count) {
        counter = count;
        UserStatistic::SaveData();
    }
    static void SignIn() {
        SocialServicesConnection::instance().Connect();
        ASSERT_TRUE(RunUntil([] { return GPGManager::achievementsLoaded; }));
    }
    static bool Has(int gems) {
        RunUntil([&] { return UserData::Energy == gems; });
        RunUntil(&IsAllSent);
        RunFrames(3);
        return UserData::Energy == gems;
    }
};

TEST_F(Achiever, IsPaidOnceWhereverItIsCutOff) {
    Enter();
    Do(UserStatistic::KillCounter, 20);
    Run(1);
    EXPECT_EQ(UserData::Energy, first) << "nobody is signed in";
    SignIn();
    int gems = first + 3;
    ASSERT_TRUE(Has(gems)) << "what was done before counts";

    const auto isPaid = [&] { return UserData::Energy == gems; };
    struct Moment {
        const char* name;
        int& counter;
        int count, gems;
        std::function<void()> pass;
    };
    const Moment moments[] = {
        {"at once", UserStatistic::KillCounter, 200, 7, [] {}},
        {"the disk has it", UserStatistic::KillCounter, 1000, 20, [] { RunFrames(3); }},
        {"the server refuses it", UserStatistic::Wins, 5, 3, [&] { Fault("500 * 3"), RunFrames(20); }},
        {"the services die", UserStatistic::Wins, 40, 7, [&] { services.Kill(), RunFrames(20), services.Start(); }},
        {"all is sent", UserStatistic::Wins, 150, 20, [&] { RunUntil(&IsAllSent); }},
    };
    for (const Moment& moment : moments) {
        SCOPED_TRACE(moment.name);
        Do(moment.counter, moment.count);
        gems += moment.gems;
        EXPECT_TRUE(RunUntil(isPaid));
        moment.pass();
        EndGame();
        Enter();
        EXPECT_TRUE(RunUntil([] { return GPGManager::userSigned; })) << "he has signed in once";
        Do(moment.counter, moment.count);  // what the disk didn't have he does again
        EXPECT_TRUE(Has(gems)) << UserData::Energy << " instead of " << gems;
    }
    EXPECT_EQ(std::ranges::count(GPGManager::achievements, true, &GameServices::Achievement::isCompleted), 6);
}

// The second machine has a copy of his folder.
TEST_F(Achiever, IsPaidOnceOnTwoMachines) {
    Enter();
    SignIn();
    RunFrames(3);
    const std::string second = Disk();
    services.Kill();
    Do(UserStatistic::KillCounter, 20);
    EXPECT_TRUE(RunUntil([] { return UserData::Energy == first + 3; }));
    RunFrames(3);
    EndGame();
    const std::string offline = Disk();
    services.Start();

    SetDisk(second);
    Enter();
    Do(UserStatistic::KillCounter, 20);
    EXPECT_TRUE(Has(first + 3));
    EndGame();
    SetDisk(offline);
    Enter();
    EXPECT_TRUE(Has(first + 3));
    Do(UserStatistic::KillCounter, 200);
    EXPECT_TRUE(Has(first + 10)) << "and goes on from there";
}

TEST_F(Achiever, HearsWhenTheServiceIsAway) {
    Enter();
    int failures = 0;
    SocialServicesConnection::onConnectFailed.Add([&] { failures++; });
    Fault("500 api/GameService/SignIn 1");
    SocialServicesConnection::instance().Connect();
    SocialServicesConnection::instance().Connect();
    EXPECT_TRUE(RunUntil([&] { return failures > 0; }));
    EXPECT_FALSE(SocialServicesConnection::isInstanceConnected());
    SignIn();
    EXPECT_EQ(failures, 1);

    std::optional<std::optional<std::vector<GameServices::Score>>> scores;
    const auto load = [&] {
        scores.reset();
        GPGManager::Service->LoadScores("Arena", [&](const auto& best) { scores = best; });
        RunUntil([&] { return bool(scores); });
        return scores.value_or(std::nullopt);
    };
    Do(UserStatistic::MaxScoreArena, 740);
    const auto table = load();
    ASSERT_TRUE(table && table->size() == 1);
    EXPECT_EQ((*table)[0].points, 740);
    EXPECT_TRUE((*table)[0].isOwn);
    Fault("500 api/GameService/Scores 1");
    EXPECT_FALSE(load());

    SocialServicesConnection::instance().Disconnect();
    EndGame();
    Enter();
    Run(1);
    EXPECT_FALSE(GPGManager::userSigned) << "he has signed out";
}

TEST(Achievements, ReadTheRecordOfWhatWasPaid) {
    using Progress = AchievementController::Progress;
    const std::pair<const char*, Progress> cases[] = {{"", {}}, {"a_True;b_False;", {{"a", true}, {"b", false}}}, {"a_b_True;", {}}, {"a_True;a_False;", {{"a", false}}}};
    for (const auto& [text, progress] : cases) {
        UserData::AchievementsProgress = text;
        EXPECT_EQ(AchievementController::GetProgress(), progress) << text;
    }
    UserData::AchievementsProgress.clear();
}
