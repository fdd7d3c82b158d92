/*
 * Starts the whole game against running services and checks where the player ends up when
 * something is broken on the way: an answer, a file, the disk, the server or the network. The
 * tests load Scenes/App, themselves or through EnterGarage, and wait for the scene that follows:
 * PrivacyPolicy until the notice is accepted, GaragePlayer afterwards. Answers take an unknown
 * number of frames, so the tests wait with RunUntil for a state and don't count frames. Loading
 * Scenes/App again serves as the next start of the game.
 */
#include <gmock/gmock.h>

#include "AddToPlayer.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/Files.h"
#include "Engine/Input/InputFeed.h"
#include "GameStartController.h"
#include "Lumo.Client.Mediator/SessionApi.h"
#include "PostponeController.h"
#include "QBRgarageManager.h"
#include "StartedGame.h"
#include "UserData.h"
#include "UserDeletionRequester.h"

using Start = StartedGame;

TEST_F(Start, ANewPlayerSeesThePrivacyNoticeAndLaterOnlyTheGarage) {
    Scenes::Load("Scenes/App");
    ASSERT_TRUE(Arrives("PrivacyPolicy"));
    EXPECT_EQ(UserData::Coins, 50);
    const int64_t user = DAL::Settings::UserId();

    QBRgarageManager::SetPrivacyAccepted(true);
    Scenes::Load("Scenes/App");
    ASSERT_TRUE(Arrives("App") && Arrives("GaragePlayer"));
    EXPECT_EQ(DAL::Settings::UserId(), user);
    const UserDeletionRequester deletion;
    // The link is empty at first and has to be waited for before it is read.
    ASSERT_TRUE(RunUntil([&] { return deletion.GetRequestLink().has_value(); }));
    EXPECT_EQ(*deletion.GetRequestLink(),
        services.root + "pages/account?game=7&ad=" + std::to_string(user) + "&guid=" + deletion.GetDeletionGuid());
    EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(Start, NothingThatGoesWrongOnceStopsIt) {
    // Five faults on five routes make 25 starts. Each fault is ordered before its start, and as
    // the notice is never accepted here, each start has to end at PrivacyPolicy.
    for (const char* const fault : {"500", "blank", "nonsense", "cut", "404"}) {
        for (const char* const route : {"config_1.0.0.xml", "api/time", "gamedata_1.0.0.zip",
                 "api/Account/Authorization", "api/UserData/Profile/Get"}) {
            SCOPED_TRACE(std::string(fault) + " " + route);
            Fault(std::string(fault) + " " + route);
            Scenes::Load("Scenes/App");
            ASSERT_TRUE(Arrives("App"));
            ASSERT_TRUE(Arrives("PrivacyPolicy"));
        }
    }
}

TEST_F(Start, AnAccountSurvivesItsDamagedFile) {
    EnterGarage();
    const int64_t user = DAL::Settings::UserId();
    const std::string whole = Files::Read("player-id").value();
    // Same length but surely different: a leading 0 becomes 1, anything else becomes 0.
    const std::string ofAnother = (whole[0] == '0' ? '1' : '0') + whole.substr(1);
    for (const std::string& damaged : {std::string(), ofAnother}) {
        Files::Write("player-id", damaged);
        EnterGarage();
        EXPECT_EQ(DAL::Settings::UserId(), user);
    }
    // Only the first line is left. The start has to accept it and write the file back in full,
    // which the comparison with whole checks.
    Files::WriteTwice("player-id", whole.substr(0, whole.find('\n')));  // as games before this one did
    EnterGarage();
    EXPECT_EQ(DAL::Settings::UserId(), user);
    EXPECT_EQ(Files::Read("player-id"), whole);

    // With both files empty there is nothing to restore the account from, so the game has to say
    // so and wait for BeginAnew. The notice was accepted earlier, so the new account goes straight
    // to the garage.
    for (const char* const file : {"player-id", "player-id.copy"}) Files::Write(file, "");
    Scenes::Load("Scenes/App");
    ASSERT_TRUE(RunUntil([] { return IsShown("lost"); }));
    Scenes::FindFirst<GameStartController>()->BeginAnew();
    ASSERT_TRUE(Arrives("GaragePlayer"));
    EXPECT_NE(DAL::Settings::UserId(), user);
    EXPECT_TRUE(Files::Exists("player-id.old")) << "it may still be mended";
}

TEST_F(Start, AFirstNameIsNoChangeOfName) {
    const auto comeBackAs = [](const std::string& name) {
        DAL::Legacy::UserAPI::SetName(name);
        // The name must have left the queue before the next start, or that start could load the
        // old one.
        ASSERT_TRUE(RunUntil([] { return PostponeController::Unsent(DAL::Legacy::UserAPI::Name).empty(); }));
        EnterGarage();
        EXPECT_EQ(UserData::Name, name);
    };
    EnterGarage();
    comeBackAs("Juniper");
    EXPECT_EQ(UserData::NameChanged, 0) << "the first change is free";
    comeBackAs("Hazel");
    EXPECT_EQ(UserData::NameChanged, 1);
}

// In the garage, with a line to the session server and a network that can go away.
struct OpenSession : StartedGame {
    using ConnectStatus = Lumo::Client::Mediator::ConnectStatus;

    // The host is set before the garage is entered, so that the start already finds a network.
    // EXPECT is used because ASSERT returns, which a constructor doesn't allow.
    OpenSession() {
        Options::Read({"--set", "ReachabilityHost=localhost"});
        EnterGarage();
        EXPECT_TRUE(Becomes(ConnectStatus::ReceivingMessages));
    }
    // Options outlive the fixture, so the host is emptied for the tests that follow.
    ~OpenSession() override { Options::Read({"--set", "ReachabilityHost="}); }

    // True at once if the status is already there, so a test waits for NotConnect before it waits
    // for the connection to return.
    static bool Becomes(ConnectStatus status) {
        return RunUntil([=] { return Lumo::Client::Mediator::SessionApi::CurrentConnectStatus() == status; });
    }
};

TEST_F(OpenSession, ASessionServerThatRestartsIsFoundAgain) {
    services.Kill();
    ASSERT_TRUE(Becomes(ConnectStatus::NotConnect));
    // Long enough that one quick retry won't do; the game must still be trying after half a
    // minute.
    Run(30);
    services.Start();
    EXPECT_TRUE(Becomes(ConnectStatus::ReceivingMessages));
}

// A battle that the player had asked for takes him away from the window, and the network comes back meanwhile.
TEST_F(OpenSession, TheSessionGoesOnAfterABattleThatBeganWithoutANetwork) {
    // Names under .invalid are reserved and never resolve, so this host can't be reached on any
    // machine.
    Options::Read({"--set", "ReachabilityHost=nowhere.invalid"});
    ASSERT_TRUE(Becomes(ConnectStatus::NotConnect));
    Scenes::Load("Playground");
    ASSERT_TRUE(Arrives("Playground"));
    Options::Read({"--set", "ReachabilityHost=localhost"});
    Scenes::Load("GaragePlayer");
    ASSERT_TRUE(Arrives("GaragePlayer"));
    EXPECT_TRUE(Becomes(ConnectStatus::ReceivingMessages));
    TakeErrors();  // of the lost connection
}

TEST_F(Start, APlayerWhoHasToWaitIsToldAndGoesOnByHimself) {
    services.Kill();
    Scenes::Load("Scenes/App");
    ASSERT_TRUE(RunUntil([] { return IsShown("slow"); }));
    // Nothing is pressed or loaded after this; the start that was waiting has to finish by itself.
    services.Start();
    ASSERT_TRUE(Arrives("PrivacyPolicy"));
}

TEST_F(Start, AFullDiskOfTheServerIsToldAndNothingIsLost) {
    Scenes::Load("Scenes/App");
    ASSERT_TRUE(Arrives("PrivacyPolicy"));
    // The first start made the account while there was room, so this one meets the full disk as a
    // known player.
    services.FillDisk();
    Scenes::Load("Scenes/App");
    ASSERT_TRUE(RunUntil([] { return IsShown("server full"); }));
    EXPECT_FALSE(IsShown("slow")) << "one reason is enough";
    services.FillDisk(false);
    EnterGarage();

    services.FillDisk();
    AddToPlayer::AddCoins(7);
    ASSERT_TRUE(RunUntil([] { return IsShown("toast frame"); }));
    EXPECT_EQ(Scenes::Find("toast text")->Get<Label>()->Text(), Localization::Text("notice.disk.unsaved"))
        << "it is his own";
    // The coins stay in the queue while the server can't store them, and go out once there is
    // room.
    EXPECT_FALSE(PostponeController::IsAllSent());
    services.FillDisk(false);
    ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent));
    EnterGarage();
    // The 50 of a new account and the 7 added while the disk was full, read after a fresh start.
    EXPECT_EQ(UserData::Coins, 57);
}

TEST_F(Start, WhoIsNotYetInTheGarageCanLeaveToo) {
    // The key is held for one frame so that the game sees it go down; two more let the window open
    // or close.
    const auto press = [](Key key) {
        InputFeed::Press(key);
        RunFrames(1);
        InputFeed::Release(key);
        RunFrames(2);
    };
    const auto comesAndGoes = [&] {
        press(Key::Escape);
        EXPECT_TRUE(IsShown("quit window"));
        press(Key::Escape);
        EXPECT_FALSE(IsShown("quit window"));
    };
    Options::Read({"--set", "ReachabilityHost=nowhere.invalid"});
    Scenes::Load("Scenes/App");
    ASSERT_TRUE(RunUntil([] { return IsShown("no internet"); }));
    comesAndGoes();
    // Lets the waiting start go on without another Load, and leaves the option empty for later
    // tests.
    Options::Read({"--set", "ReachabilityHost="});
    ASSERT_TRUE(Arrives("PrivacyPolicy"));
    // Arrives is true as soon as the scene is the active one; its objects get two frames before a
    // key is pressed.
    RunFrames(2);
    comesAndGoes();
}
