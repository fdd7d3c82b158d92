/*
 * Changes, downloads, the server's time and the check of the network run against Answers, a small
 * server that gives prepared replies in order and keeps what it was asked. TransferController
 * sends the changes, and PostponeController keeps what has not arrived in the stored settings,
 * from where SendAll takes it up again. The number and order of requests is therefore as much a
 * result as what is stored at the end. Since the connection is real, the tests wait with RunUntil
 * for a condition and not for a fixed time.
 */
#include <gmock/gmock.h>

#include "AccountController.h"
#include "Dal/DAL/Settings.h"
#include "Dal/DAL/Transport/WebController.h"
#include "DownloadGameData.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Program/MachineSleep.h"
#include "Engine/Routines/LastingWork.h"
#include "Events.h"
#include "GameWorld.h"
#include "LocalizationDownloader.h"
#include "ObjectTrees.h"
#include "PingController.h"
#include "PostponeController.h"
#include "ServersDisk.h"
#include "Tests/Answers.h"
#include "TransferController.h"

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

// Requests over a real connection, while the game's time runs many times as fast.
struct Transfer : GameWorld {
    // The condition keeps a Routine of its own, because the one passed in may be a temporary.
    static std::function<bool()> Over(const Routine& routine) {
        return [routine] { return !routine.IsRunning(); };
    }
    // A request is only a Routine until something runs it; LastingWork does so without an object
    // in the scene.
    static Routine Host(Routine routine) { return LastingWork::Start(std::move(routine)); }
};

static constexpr const char* done = R"({"Error":0})";

TEST_F(Transfer, WhatCanWaitIsSentInOrderUntilItArrives) {
    // The first reply is a failure, so the first change has to go twice before the second may
    // follow: 1, 1, 2.
    Answers server({Answers::With("", "500 Broken"), Answers::With(done), Answers::With(done)});
    TransferController::Instance().EnqueueTask({{{"val", "1"}}, server.url});
    TransferController::Instance().EnqueueTask({{{"val", "2"}}, server.url});
    PostponeController::Instance();
    // Both changes must be stored after two frames, long before they are confirmed.
    RunFrames(2);
    EXPECT_THAT(StoredSettings::Account().Get("TaskList", ""),
        testing::AllOf(HasSubstr(R"("val":"1")"), HasSubstr(R"("val":"2")")))
        << "the game may end at any time";
    ASSERT_TRUE(RunUntil([&] { return server.asked.size() == 3; }));
    EXPECT_THAT(server.asked, ElementsAre(EndsWith("val=1"), EndsWith("val=1"), EndsWith("val=2")));
    // The third request has reached the server, but its reply may still be on the way. Each round
    // gives the connection a real millisecond and the game 0.05 seconds, 2.5 in all.
    for (int i = 0; i < 50; i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Frame::Run(0.05);
    }
    EXPECT_FALSE(PostponeController::NeedUpdate());
    EXPECT_FALSE(StoredSettings::Account().Has("TaskList"));
}

// Whoever reads a player's log finds there why something of his didn't arrive.
TEST_F(Transfer, TheLogSaysWhichChangeFailsAndWhy) {
    DAL::InnerLogger::Init(std::make_shared<TransferController::EngineInnerLogger>());
    std::vector<std::string> lines;
    const int listener = Log::Listen([&](Log::Kind, const std::string& line) {
        // The rest of a line from the bracket on is cut off, so that only the address's end and
        // the outcome are compared.
        if (line.find("hats: ") != line.npos) lines.push_back(line.substr(0, line.find(" (")));
    });
    Answers server({Answers::With("", "500 Broken"), Answers::With("", "500 Broken"), Answers::With(done),
        Answers::With("", "503 Busy"), Answers::With(done)});
    // The first change needs three requests, two of them failures, and the second needs two, which
    // makes five. IsAllSent is asked too, since a request that was counted may not have its reply
    // yet.
    for (const size_t asked : {3, 5}) {
        TransferController::Instance().EnqueueTask({{{"val", "1"}}, server.url + "hats"});
        ASSERT_TRUE(RunUntil([&] { return server.asked.size() == asked && PostponeController::IsAllSent(); }));
    }
    // The listener writes to a local vector and must be gone before that is.
    Log::StopListening(listener);
    const std::string arrived = std::string("hats: ") + done;
    // Only the first failure in a row is a warning, the next a plain line. Once something has
    // arrived, a new failure warns again.
    EXPECT_THAT(lines,
        ElementsAre("warning: hats: HTTP status 500", "hats: HTTP status 500", arrived,
            "warning: hats: HTTP status 503", arrived));
}

TEST_F(Transfer, WhatNeverArrivesIsKeptOverARestart) {
    PostponeController::Instance();
    {
        // Five failures use up the attempts, and then the change is put aside. The server lives
        // only in this block, so nothing more can be delivered afterwards.
        Answers server(std::vector<std::string>(5, Answers::With("", "503 Busy")));
        TransferController::Instance().EnqueueTask(
            {{{"val", "7"}, {"type", "2"}, {"token", "old"}}, server.url + "coins"});
        ASSERT_TRUE(RunUntil(&PostponeController::NeedUpdate));
    }
    RunFrames(2);
    const std::string stored = StoredSettings::Account().Get("TaskList", "");
    EXPECT_TRUE(stored.starts_with(R"([{"Parameters":{"val":"7","type":"2","token":"old"},"Address":"http://)"))
        << stored;

    // The type and the address decide what is the same thing, not the value. The address is read
    // from the kept task because the server is already gone.
    PostponeController::ForgetOlder({{{"type", "2"}}, PostponeController::GetTasksToSync()[0].Address});
    EXPECT_FALSE(PostponeController::NeedUpdate()) << "a later change of the same thing makes it pointless";
}

TEST_F(Transfer, WhatWasKeptIsSentWhenThePlayerIsBack) {
    // Type 2 arrives at once. Type 3 meets a missing page, a foreign page and a reply without an
    // Error field; none of them confirms it, so it stays until the fourth round.
    Answers server({Answers::With(done), Answers::With("", "404 Gone"),
        Answers::With("<html>Welcome to the hotel</html>"), Answers::With("{}"), Answers::With(done)});
    DAL::Settings::SetWebHost(server.url);
    // Neither the old address nor the old token may be used again: the requests go to the web host
    // set above, with the token of now.
    for (const char* const type : {"2", "3"})
        PostponeController::AddToTaskToSync({{{"type", type}, {"token", "old"}}, "http://moved.example/"});
    for (int i = 0; i < 4; i++) {
        TransferController::Instance().SendAll();
        ASSERT_TRUE(RunUntil([] { return TransferController::Instance().Waiting().empty(); }));
        EXPECT_EQ(PostponeController::NeedUpdate(), i < 3) << "what has not arrived is tried again";
    }
    EXPECT_THAT(server.asked,
        ElementsAre(EndsWith("type=2&token="), EndsWith("type=3&token="), EndsWith("type=3&token="),
            EndsWith("type=3&token="), EndsWith("type=3&token=")));
}

// What is left out of a whole is lost alone; of a whole that is refused with its last form nothing was made.
TEST_F(Transfer, OnlyAFormThatIsRefusedIsLost) {
    // Type 3 is lost in both cases. With LeftOut the server has made the rest, so nothing is left;
    // without it type 2 was not made either and stays for another time.
    for (const auto& [refusal, left] : {std::pair(R"({"Error":6110,"LeftOut":[2]})", 0u), {R"({"Error":6110})", 1u}}) {
        Answers server({Answers::With(R"({"Error":1012})"), Answers::With(refusal)});
        DAL::Settings::SetWebHost(server.url);
        for (const char* const type : {"2", "3"}) PostponeController::AddToTaskToSync({{{"type", type}}, server.url});
        TransferController::Instance().SendAll();
        // Waiting() empties when the attempt is over, whether or not it succeeded. IsAllSent would
        // not do here, as one case leaves a change behind.
        ASSERT_TRUE(RunUntil([] { return TransferController::Instance().Waiting().empty(); }));
        const PostponeController::Tasks waiting = PostponeController::GetTasksToSync();
        ASSERT_EQ(waiting.size(), left) << refusal;
        if (left) EXPECT_EQ(waiting[0].Field("type"), "2");
    }
}

// The server has made the whole, so it no longer has the first part when the last one comes again.
TEST_F(Transfer, OnlyAChangeThatIsLostIsToldAsRefused) {
    const std::string waits = Answers::With(R"({"Error":1012})"), misses = Answers::With(R"({"Error":6001})");
    const struct {
        std::string answer;  // to the last part, when it comes again
        bool isLost;
    } cases[] = {
        {done, false},
        {R"({"Error":0,"LeftOut":[1]})", true},
        {R"({"Error":1011})", true},
    };
    for (const auto& [answer, isLost] : cases) {
        // The first part is accepted and the last gets an empty reply. Sent again, the last part
        // is told that the first is missing, so both go once more. These are the five requests,
        // and the final reply decides.
        Answers server({waits, "", misses, waits, Answers::With(answer)});
        DAL::Settings::SetWebHost(server.url);
        for (const char* const type : {"2", "3"}) PostponeController::AddToTaskToSync({{{"type", type}}, server.url});
        TransferController::Instance().SendAll();
        ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent)) << answer;
        EXPECT_EQ(server.asked.size(), 5u) << "it is sent again at once";
        const std::vector<std::string> errors = TakeErrors();
        // In all three cases nothing is left to send, so only the log tells a loss from a success:
        // one error if a change was refused, otherwise none.
        ASSERT_EQ(errors.size(), size_t(isLost)) << answer;
        if (isLost) EXPECT_THAT(errors[0], HasSubstr("refuses")) << answer;
    }
}

TEST_F(Transfer, OnlyTheServicesThemselvesSpeakOfDamage) {
    const std::string noRoom = Answers::With("", "429 Too Many Requests");
    Answers server({noRoom, noRoom, Answers::With("here"), Answers::With("", "503 Busy"),
        Answers::With(R"({"Error":1016})", "503 Service Unavailable")});
    const auto ask = [&] {
        std::string got;
        const auto take = [&](const std::string& text) { got = text; };
        // The same function takes success and failure, so ask() also returns the text of a failed
        // request.
        DAL::WebController::RequestToServerAsync({{}, server.url}, take, take);
        EXPECT_TRUE(RunUntil([&] { return !got.empty(); }));
        return got;
    };
    // This one call uses up three replies: being told twice that there were too many requests is
    // waited out, not reported.
    EXPECT_EQ(ask(), "here") << "it has gone again without a word";
    // The status alone proves nothing, since anything on the way may send it. Only the error code
    // in the text of the next reply counts as damage.
    EXPECT_FALSE(ServersDisk::IsDamaged(ask()));
    EXPECT_TRUE(ServersDisk::IsDamaged(ask()));
}

TEST_F(Transfer, ADownloadThatIsNotThereEndsOnlyIfSomebodyIsTold) {
    Answers server({Answers::With("", "404 Not Found"), Answers::With("late"), Answers::With("", "404 Not Found")});
    std::string got;
    // Without a last argument nobody would hear of a missing file, so the request is repeated
    // until it gets one. With it, the first 404 ends the routine.
    ASSERT_TRUE(RunUntil(Over(Host(TransferController::RequestGet(
        server.url, [&](const std::string& text) { got = text; }, {}, 3)))));
    EXPECT_EQ(got, "late");
    bool missing = false;
    ASSERT_TRUE(RunUntil(Over(Host(TransferController::RequestGet(server.url, {}, {}, 3, [&] { missing = true; })))));
    EXPECT_TRUE(missing);
    // Each of the two missing files has left one error.
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(Transfer, TheClockFollowsTheServer) {
    Answers server({Answers::With("<html>Sign in</html>"), Answers::With("2030-01-02 03:04:05")});
    DAL::Settings::SetWebHost(server.url);
    int told = 0;
    Events::waitServerTime.Add({GetServerDateTime::Instance().Get(), [&] { told++; }});
    GetServerDateTime::Instance()->ForceServerTime();
    ASSERT_TRUE(RunUntil([&] { return server.asked.size() == 1; }));
    // The sign-in page is no time, so nobody may be told even after some frames. Coming back to
    // the game asks the server again.
    RunFrames(20);
    EXPECT_EQ(told, 0);
    App::Focus(true);
    ASSERT_TRUE(RunUntil([&] { return told == 1; }));
    EXPECT_EQ(GetServerDateTime::DateForSQL(), "2030-01-02 03:04:05");
    // Between two answers the clock runs on by itself.
    Run(2.5);
    EXPECT_GT(GetServerDateTime::dtm - *DateTime::Of(2030, 1, 2, 3, 4, 5), TimeSpan::FromSeconds(2));

    bool isNewDay = false;
    GetServerDateTime::onNewDay.Add([&] { isNewDay = true; });
    // It is a little after three, and 22 hours of sleep lead past one o'clock of the next day. The
    // date changes although the game ran no frame in that time.
    MachineSleep::onWake(22 * 3600);
    RunFrames(2);
    EXPECT_TRUE(isNewDay);
    EXPECT_EQ(GetServerDateTime::dtm.Date(), *DateTime::Of(2030, 1, 3));
}

TEST_F(Transfer, TablesComePacked) {
    const std::string packed = Bytes::ToBase64(Bytes::Compress(R"({"Maps":{"Arena1":{"Height":-4}}})"));
    Answers server({Answers::With(packed), Answers::With("SGVsbG8=")});
    // The address is only the beginning of what is asked for: load adds something after an
    // underscore.
    ConfigLoader::ConfigData["PathBlocksParamsAndroid"] = server.url + "gamedata";
    int good = 0, bad = 0;
    // Each load reports to exactly one of the two counters here, so waiting for that counter also
    // says how it ended.
    const auto load = [&] { DownloadGameData::LoadGameData([&] { good++; }, [&] { bad++; }); };
    load();
    ASSERT_TRUE(RunUntil([&] { return good == 1; }));
    load();
    ASSERT_TRUE(RunUntil([&] { return bad == 1; }));
    EXPECT_EQ(GameData::Whole("Arena1", "Height"), -4) << "what can't be read replaces nothing";
    EXPECT_TRUE(server.asked[0].starts_with("GET /gamedata_")) << server.asked[0];
}

TEST_F(Transfer, TextsAreLoadedOnceAndMustBeTexts) {
    // Without stored texts the first Init has to ask the server.
    Files::Delete("Localization");
    Answers server({Answers::With("<html>Welcome to the hotel</html>"), Answers::With("key,English\ntest,Hello"),
        Answers::With("key,English\ntest,Hello again")});
    ConfigLoader::ConfigData["LocalizationPath"] = server.url + "texts_7.csv";
    int complete = 0;
    LocalizationDownloader::Complete.Add([&] { complete++; });
    LocalizationDownloader::Init();
    // Complete comes after a failure too; isFail tells the difference. The foreign page must not
    // be stored, or it would be read as texts the next time.
    ASSERT_TRUE(RunUntil([&] { return complete == 1; }));
    EXPECT_TRUE(LocalizationDownloader::isFail);
    EXPECT_TRUE(Files::List("Localization").empty());
    // The first round fetches the texts and stores them, the second finds the file. Had it asked
    // again, it would read the third reply.
    for (int i = 2; i < 4; i++) {
        LocalizationDownloader::Init();
        ASSERT_TRUE(RunUntil([&] { return complete == i; }));
        EXPECT_EQ(Localization::Text("test"), "Hello");
    }
    EXPECT_THAT(Files::List("Localization"), ElementsAre("texts_7.csv"));
    // The file breaks off in the middle of a key. This time the third reply is used.
    Files::Write("Localization/texts_7.csv", "key,English\ntes");
    LocalizationDownloader::Init();
    ASSERT_TRUE(RunUntil([&] { return complete == 4; }));
    EXPECT_EQ(Localization::Text("test"), "Hello again") << "a damaged file is fetched anew";
}

TEST_F(Transfer, WhoLosesTheNetworkIsToldUntilItIsBack) {
    const auto window = [] { return Scenes::Find("NoInternetMenu(Clone)"); };
    // A name ending in invalid is never resolved, so the check fails on every machine.
    Options::Read({"--set", "ReachabilityHost=nowhere.invalid"});
    Make("UI Root")->Add<PingController>();
    ASSERT_TRUE(RunUntil([&] { return bool(window()); }));
    const Ref<Label> dots = ObjectTrees::FindTransform(window(), "Label_dot")->Get<Label>();
    // The dots grow to three and start again from none; seeing both shows that the window is
    // moving.
    EXPECT_TRUE(RunUntil([&] { return dots->Text() == "..."; }));
    EXPECT_TRUE(RunUntil([&] { return dots->Text().empty(); }));
    Options::Read({"--set", "ReachabilityHost=localhost"});
    EXPECT_TRUE(RunUntil([&] { return !window(); }));
    // The options outlast the test, so the host is taken back.
    Options::Read({"--set", "ReachabilityHost="});
    TakeErrors();  // of the lost connection
}

TEST_F(Transfer, AGuestReadsWhetherHisNetworkOrHisHostIsSilent) {
    const auto reads = [](const char* text) {
        const Ref<SceneObject> window = Scenes::Find("NoInternetMenu(Clone)");
        // The window may not be there yet, and then the answer is no, before anything is looked
        // for in it.
        return window &&
            ObjectTrees::FindTransform(window, "Label_why")->Get<Label>()->Text() == Localization::Text(text);
    };
    // This host is ready from the start, but nobody asks it until ConfigurationRoot names it
    // further down.
    Answers host({"", "", "", ""});
    AccountController::HostId = 9;
    // Neither the network nor the host can be reached, and then the network gets the blame. When
    // this machine answers and the host still doesn't, the fault is his friend's. The window goes
    // when both answer.
    Options::Read({"--set", "ReachabilityHost=255.255.255.255", "--set", "ConfigurationRoot=http://127.0.0.1:1/"});
    Make("UI Root")->Add<PingController>();
    EXPECT_TRUE(RunUntil([&] { return reads("rooms.noNetwork"); }));
    Options::Read({"--set", "ReachabilityHost=127.0.0.1"});
    EXPECT_TRUE(RunUntil([&] { return reads("rooms.friendSilent"); }));
    Options::Read({"--set", "ConfigurationRoot=" + host.url});
    EXPECT_TRUE(RunUntil([] { return !Scenes::Find("NoInternetMenu(Clone)"); }));
    Options::Read({"--set", "ReachabilityHost=", "--set", "ConfigurationRoot="});
    TakeErrors();  // of the lost connection
}
