/*
 * Follows achievements from the player's counters to his gems and to the game service. Achiever
 * plays against running services: a counter is raised and saved, a goal that is reached pays gems,
 * and the record of what was paid goes to the disk and to the services. Its tests cut off the
 * game, the services or single requests in between and then count the gems. OtherPlatforms puts a
 * service of its own into GPGManager, which answers at once or when the test lets it, to try the
 * parts that deal with signing in elsewhere.
 */
#include <gmock/gmock.h>

#include <set>

#include "AchievementController.h"
#include "ConnectionCheckForPanelsActivity.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Dal/Marrow/Common/GameService.h"
#include "DefaultSocialServicesConnection.h"
#include "Engine/Interface/Interface.h"
#include "GPGManager.h"
#include "GameCenterControllers.h"
#include "GameServiceSwitch.h"
#include "LeaderboardController.h"
#include "LoginRemoteManager.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "SocialServicesConnection.h"
#include "StartAids.h"
#include "StartedGame.h"
#include "UserStatistic.h"

// Somebody who earns gems with what he does, while this and that goes wrong.
struct Achiever : StartedGame {
    static constexpr int first = 10;  // gems of a new player

    // Both must hold: no request is waiting to be sent, and the services' copy lacks nothing.
    static bool IsAllSent() { return PostponeController::IsAllSent() && !ServerCopy::IsAnyMissing(); }
    static void Enter() {
        EnterGarage();
        // This only leaves Enter when it fails; the test that called it goes on.
        ASSERT_TRUE(RunUntil(&IsAllSent));
    }
    // The next start finds him as the disk has him.
    static void EndGame() {
        KillGame();
        // The process itself goes on, so the session in GPGManager has to be ended by hand for the
        // next start to sign in anew.
        GPGManager::SignOut();
    }
    static void Do(int& counter, int count) {
        // Sets the counter instead of adding to it, so doing the same twice gives no higher count.
        // Saving is what lets the new count be noticed.
        counter = count;
        UserStatistic::SaveData();
    }
    static void SignIn() {
        SocialServicesConnection::instance().Connect();
        ASSERT_TRUE(RunUntil([] { return GPGManager::achievementsLoaded; }));
    }
    static bool Has(int gems) {
        // The result isn't needed, because the gems are compared once more at the end. By then all
        // is sent and a few frames have passed, so a second payment that comes late is noticed as
        // well.
        RunUntil([&] { return UserData::Energy == gems; });
        RunUntil(&IsAllSent);
        RunFrames(3);
        return UserData::Energy == gems;
    }
};

TEST_F(Achiever, IsPaidOnceWhereverItIsCutOff) {
    Enter();
    // He is signed in by himself at the start, so this is needed to earn something while he isn't.
    SocialServicesConnection::instance().Disconnect();
    Do(UserStatistic::KillCounter, 20);
    Run(1);
    EXPECT_EQ(UserData::Energy, first) << "he isn't signed in";
    SignIn();
    // Ten to begin with and three for 20 kills make 13.
    int gems = first + 3;
    ASSERT_TRUE(Has(gems)) << "what was done before counts";

    // Refers to gems, so it follows the sum as it grows from moment to moment.
    const auto isPaid = [&] { return UserData::Energy == gems; };
    struct Moment {
        const char* name;
        int& counter;
        int count, gems;
        std::function<void()> pass;
    };
    const auto refuse = [&] {
        // The next three requests are refused with 500, whatever their route.
        Fault("500 * 3");
        RunFrames(20);
    };
    const auto die = [&] {
        // The game goes on for some frames without any services and finds them again afterwards.
        services.Kill();
        RunFrames(20);
        services.Start();
    };
    // The game ends later and later on the way of a payment: before the disk has it, after that,
    // while the services refuse or are down, and when everything has arrived. The moments pay 7,
    // 20, 3, 7 and 20 gems, so the sum goes from 13 to 70.
    const Moment moments[] = {
        {"at once", UserStatistic::KillCounter, 200, 7, [] {}},
        {"the disk has it", UserStatistic::KillCounter, 1000, 20, [] { RunFrames(3); }},
        {"the server refuses it", UserStatistic::Wins, 5, 3, refuse},
        {"the services die", UserStatistic::Wins, 40, 7, die},
        {"all is sent", UserStatistic::Wins, 150, 20, [&] { RunUntil(&IsAllSent); }},
    };
    for (const Moment& moment : moments) {
        SCOPED_TRACE(moment.name);
        Do(moment.counter, moment.count);
        // The sum is raised before the wait, which compares with it.
        gems += moment.gems;
        EXPECT_TRUE(RunUntil(isPaid));
        moment.pass();
        EndGame();
        Enter();
        EXPECT_TRUE(RunUntil([] { return GPGManager::userSigned; })) << "by itself";
        // If the count had reached the disk, this changes nothing, and nothing may be paid for it
        // again.
        Do(moment.counter, moment.count);  // what the disk didn't have he does again
        EXPECT_TRUE(Has(gems)) << UserData::Energy << " instead of " << gems;
    }
    // Three goals for kills, at 20, 200 and 1000, and three for wins, at 5, 40 and 150.
    EXPECT_EQ(std::ranges::count(GPGManager::achievements, true, &GameServices::Achievement::isCompleted), 6);
}

TEST_F(Achiever, IsNotPaidAgainWhileNobodyCanReadWhatHeHas) {
    Enter();
    SignIn();
    Do(UserStatistic::KillCounter, 20);
    ASSERT_TRUE(Has(first + 3));
    // Puts a text in place of the record that can't be read as one. It has to be at the services
    // before the game ends, as the next start gets it from there.
    DAL::Legacy::AchieveAPI::Set("Welcome to the hotel");
    ASSERT_TRUE(RunUntil(&IsAllSent));
    EndGame();
    // Not Enter, because that also demands that everything gets sent.
    EnterGarage();
    ASSERT_TRUE(RunUntil([] { return GPGManager::achievementsLoaded; }));
    // Gives a wrong second payment the time to show.
    Run(2);
    EXPECT_EQ(UserData::Energy, first + 3);
}

// The second machine has a copy of his folder.
TEST_F(Achiever, IsPaidOnceOnTwoMachines) {
    Enter();
    SignIn();
    RunFrames(3);
    // The copy is made before anything is earned, so the second machine knows nothing of the 20
    // kills.
    const std::string second = Disk();
    // Without services the payment stays on the first machine, where its disk keeps it unsent.
    services.Kill();
    Do(UserStatistic::KillCounter, 20);
    EXPECT_TRUE(RunUntil([] { return UserData::Energy == first + 3; }));
    RunFrames(3);
    EndGame();
    const std::string offline = Disk();
    services.Start();

    SetDisk(second);
    Enter();
    // The second machine reaches the same goal and gets its payment through to the services.
    Do(UserStatistic::KillCounter, 20);
    EXPECT_TRUE(Has(first + 3));
    EndGame();
    // Back on the first machine, which still has its own payment to send. Added to the other one
    // it would make 16 gems; 13 are right.
    SetDisk(offline);
    Enter();
    EXPECT_TRUE(Has(first + 3));
    Do(UserStatistic::KillCounter, 200);
    // The next goal pays 7 more, so the sum is 20: ten from the start, three and seven.
    EXPECT_TRUE(Has(first + 10)) << "and goes on from there";
}

TEST_F(Achiever, HearsWhenTheServiceIsAway) {
    Enter();
    EXPECT_TRUE(RunUntil([] { return GPGManager::userSigned; })) << "nobody has to press anything";
    SocialServicesConnection::instance().Disconnect();
    int failures = 0;
    SocialServicesConnection::onConnectFailed.Add([&] { failures++; });
    Fault("500 api/GameService/SignIn 1");
    SocialServicesConnection::instance().Connect();
    // The second call comes while the first is still under way and must not count as a failure of
    // its own, which is checked below.
    SocialServicesConnection::instance().Connect();
    EXPECT_TRUE(RunUntil([&] { return failures > 0; }));
    EXPECT_FALSE(SocialServicesConnection::isInstanceConnected());
    SignIn();
    EXPECT_EQ(failures, 1);

    // The outer optional says whether an answer has come, the inner one whether the service had a
    // table to give.
    std::optional<std::optional<std::vector<GameServices::Score>>> scores;
    const auto load = [&] {
        scores.reset();
        GPGManager::Service->LoadScores("Arena", [&](const auto& best) { scores = best; });
        RunUntil([&] { return bool(scores); });
        // No answer and a failed one both come out as nothing here.
        return scores.value_or(std::nullopt);
    };
    DAL::Legacy::UserAPI::SetName("Anna");
    ASSERT_TRUE(RunUntil(&IsAllSent));
    Do(UserStatistic::MaxScoreArena, 740);
    const auto table = load();
    ASSERT_TRUE(table && table->size() == 1);
    EXPECT_EQ((*table)[0].points, 740);
    EXPECT_TRUE((*table)[0].isOwn);
    Fault("500 api/GameService/Scores 1");
    EXPECT_FALSE(load());

    // The new best score is lost on the way, and nothing tells the player.
    Fault("500 api/GameService/Score 1");
    Do(UserStatistic::MaxScoreArena, 900);
    Run(1);
    MenuEvents::OpenMenuEvent(MenuType::Stats);
    RunFrames(2);
    // The table is asked for when this tab opens, so the lost score has to get there before the
    // table does.
    Scenes::Find("leaders tab")->Get<Button>()->Click();
    const auto points = [] {
        // The row appears only when the scores have come; until then there is no such object.
        const Ref<SceneObject> label = Scenes::Find("points");
        return label ? label->Get<Label>()->ShownText() : "";
    };
    EXPECT_TRUE(RunUntil([&] { return !points().empty(); }));
    EXPECT_EQ(points(), "900") << "what got lost on the way goes once more";

    EndGame();
    Fault("500 api/GameService/SignIn 1");
    Enter();
    EXPECT_TRUE(RunUntil([] { return GPGManager::userSigned; })) << "it is tried again after a while";

    // This is the player's own wish, so unlike a failure it has to last beyond the next start.
    SocialServicesConnection::instance().Disconnect();
    EndGame();
    Enter();
    Run(1);
    EXPECT_FALSE(GPGManager::userSigned) << "he has signed out";
}

// The services refuse a name that they don't know.
TEST_F(Achiever, FindsEachGoalInTheServicesAndInBothLanguages) {
    Enter();
    const std::set<std::string> known(
        std::begin(Marrow::Common::GameService::Achievements), std::end(Marrow::Common::GameService::Achievements));
    for (const AchievementGroup& group : AchievementController::GetAchievementGroups())
        for (const std::string& id : group.ids) {
            // A goal that pays by a name missing in this table would be refused, so the name has
            // to be added there together with the goal.
            EXPECT_TRUE(known.contains(id))
                << id << " is missing at the end of Achievements in Dal/Marrow/Common/GameService.h";
            for (const std::string& text : {id + "Title", id + "Description"}) {
                Localization::SetLanguage("English");
                const std::string english = Localization::Text(text);
                Localization::SetLanguage("Русский");
                EXPECT_NE(Localization::Text(text), english) << text;  // a missing one is its key
            }
        }
}

TEST(Achievements, ReadTheRecordOfWhatWasPaid) {
    using Progress = AchievementController::Progress;
    // Each entry is a name, an underscore and True or False, ended by a semicolon. A name with an
    // underscore of its own makes three parts and is dropped, and of two entries with the same
    // name the last one counts.
    const std::pair<const char*, Progress> cases[] = {
        {"", {}},
        {"a_True;b_False;", {{"a", true}, {"b", false}}},
        {"a_b_True;", {}},
        {"a_True;a_False;", {{"a", false}}},
    };
    for (const auto& [text, progress] : cases) {
        UserData::AchievementsProgress = text;
        EXPECT_EQ(AchievementController::GetProgress(), progress) << text;
    }
    // The record is static and would reach the next test.
    UserData::AchievementsProgress.clear();
}

// --- Other platforms

namespace {
    struct ServiceOfTheTest : GameServices {
        bool isOpen = true, isSlow = false;
        std::function<void(bool)> answerLater;
        // One goal of ours and one that our groups don't know.
        std::vector<Achievement> known{{"idKill20"}, {"idOfAnotherGame"}};

        void Configure() override {}
        void SignIn(const std::function<void(bool)>& answer) override {
            // A slow service keeps the answer until the test calls it; otherwise it comes before
            // SignIn returns, which callers have to bear.
            isSlow ? void(answerLater = answer) : answer(isOpen);
        }
        void SignOut() override {}
        std::string PlayerId() const override { return "7"; }
        std::string PlayerName() const override { return "Ann"; }
        void LoadAchievements(const Achievements& answer) override { answer(known); }
        void Unlock(const std::string&) override {}
        void SendScore(const std::string&, int, const std::function<void(bool)>&) override {}
        void LoadScores(const std::string&, const Scores& answer) override { answer({}); }
    };
}
struct OtherPlatforms : LoggedInWorld {
    // Kept here as well as in GPGManager, so a test can change how the service behaves after it
    // was handed over.
    const std::shared_ptr<ServiceOfTheTest> service = std::make_shared<ServiceOfTheTest>();
    OtherPlatforms() { GPGManager::Service = service; }
};

TEST_F(OtherPlatforms, SignInForAPageAroundTheGame) {
    const Ref<LoginRemoteManager> login = SceneObject::Make("Login")->Add<LoginRemoteManager>();
    std::string ends;
    const auto tryIt = [&] { login->TryAuth([&](bool isOk) { ends += isOk ? "yes " : "no "; }); };
    service->isOpen = false;
    tryIt();
    service->isOpen = true;
    tryIt();
    // Each try is answered exactly once and in order, and a refusal doesn't stand in the way of
    // the next try.
    EXPECT_EQ(ends, "no yes ");
    EXPECT_EQ(login->GetUserId() + login->GetUserDisplayName(), "7Ann");
    EXPECT_EQ(GPGManager::achievements.size(), 1u) << "those of other games are none of ours";
    login->TrySignOut();
    EXPECT_EQ(login->GetUserId(), "");
}

TEST_F(OtherPlatforms, LeaveWhoeverThinksBetterOfItBeforeTheyAnswer) {
    const Ref<SceneObject> there = Make("Switch");
    const Ref<CheckBox> box = there->Add<CheckBox>();
    there->Add<GameServiceSwitch>();
    service->isSlow = true;
    for (const bool isWanted : {false, true}) {
        box->SetValue(true);
        // He changes his mind while the service still thinks, so its late yes must neither sign
        // him in nor tick the box again.
        if (!isWanted) box->SetValue(false);
        service->answerLater(true);
        EXPECT_EQ(box->Value(), isWanted);
        EXPECT_EQ(GPGManager::userSigned, isWanted);
    }
}

TEST_F(OtherPlatforms, LinkThePlayerUnlessHeRefuses) {
    GameCenterSocialServiceConnection connection;
    connection.OnAuthenticationFinished(false, 2);
    // After a refusal it isn't tried by itself any more. Connect is his own wish and lifts the
    // refusal.
    connection.AutoConnect();
    EXPECT_FALSE(connection.isConnected());
    connection.Connect();
    connection.OnAuthenticationFinished(true, 0);
    EXPECT_TRUE(connection.isConnected());
    // The default is true, so this holds only if false has really been stored.
    EXPECT_FALSE(StoredSettings::Protected().Get(GameCenterSocialServiceConnection::prefConnectDeny, true));
}

TEST_F(OtherPlatforms, AskTheRecordWhatHeHasAchieved) {
    AchievementController::instance = std::make_shared<GameCenterAchievementController>();
    EXPECT_TRUE(GPGManager::userSigned) << "nobody has to press anything";
    // The service and the record disagree on purpose: the service has the goal of 20, the record
    // that of 200. The list goes by the record, so the first is locked and the second open.
    GPGManager::achievements = {{"idKill20", "Twenty", "", true}};
    AchievementController::SetProgress("idKill200", true);
    const AchievementController::Achievements kills = AchievementController::instance->GetAchievements("kill");
    ASSERT_EQ(kills.size(), 3u);
    EXPECT_FALSE(kills[0]->isUnlocked());
    EXPECT_TRUE(kills[1]->isUnlocked());
}

TEST_F(OtherPlatforms, ShowWhatTheServiceHasOnlyToItsPlayers) {
    const Ref<SceneObject> top = SceneObject::Make("Top");
    const Ref<SceneObject> leaders = SceneObject::Make("LeadersTop", top);
    const Ref<SceneObject> sign = SceneObject::Make("GoogleNotConnect", top);
    const Ref<ConnectionCheckForPanelsActivity> check = top->Add<ConnectionCheckForPanelsActivity>();
    // The check needs frames to start before it switches the two objects.
    RunFrames(2);
    EXPECT_FALSE(leaders->IsActive());
    EXPECT_TRUE(sign->IsActive());
    // The service answers at once, so both objects have changed places when this returns.
    check->Connect();
    EXPECT_TRUE(leaders->IsActive());
    EXPECT_FALSE(sign->IsActive());
}

TEST_F(OtherPlatforms, WithoutAServiceGiveEverybodyAName) {
    UserData::Name = "some name";
    const DefaultSocialServicesConnection connection;
    // The first call replaces the name and stores it in UserData; the second has to find it there
    // instead of making another.
    const std::string name = connection.GetName();
    EXPECT_NE(name, "some name");
    EXPECT_EQ(connection.GetName(), name);
    EXPECT_EQ(UserData::Name, name);
}

TEST_F(Achiever, CanBeAskedForAtTheStart) {
    Enter();
    SocialServicesConnection::instance().Disconnect();
    const auto state = [](GameStep& step) {
        // Begins the step and waits until it is no longer in progress. If it never ends, the state
        // stays IN_PROGRESS and the comparison fails.
        step.ProcessStep();
        RunUntil([&] { return step.State != GameStep::StartStepState::IN_PROGRESS; });
        return step.State;
    };
    using enum GameStep::StartStepState;
    FacebookLoginStep login(1);
    EXPECT_EQ(state(login), SUCCESS);
    // Ends the session of the step before, so the next one has to sign in itself.
    GPGManager::SignOut();
    SocialServiceConnectStep connect(1);
    EXPECT_EQ(state(connect), SUCCESS);
    MapLoadStep map(1);
    EXPECT_EQ(state(map), SUCCESS);
    Write("GameData.json", "{}");
    const Ref<SceneObject> update = Make("Update");
    // The first hash is taken for that of the file just written, the second isn't. Only a mismatch
    // may show the object that asks for an update.
    for (const auto& [hash, end] : {std::pair{"99914B932BD37A50B983C5E7C90AE93B", SUCCESS}, {"0", FAILED}}) {
        GameDataHashCheckStep check(1, hash, {}, update);
        EXPECT_EQ(state(check), end);
        EXPECT_EQ(update->OwnActive(), end == FAILED);
    }
    std::string told;
    PartnerAdsRewardStep reward(1, {.partner = "12345"}, [&](const PartnerAdsRewardStep::Deed& deed) {
        told = deed.partner + " " + deed.action;
        // The partner's side says no here, and the start has to go on all the same.
        return false;
    });
    EXPECT_EQ(state(reward), SUCCESS) << "nobody waits for a partner";
    EXPECT_EQ(told, "12345 install");
}
