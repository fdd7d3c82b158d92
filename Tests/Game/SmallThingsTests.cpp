/*
 * Checks small, separate pieces of the game: number bonuses, room properties, stored fields, a
 * cipher, cached files, timers, reminders, the web page's messages and the buttons for recording.
 * The tests don't build on one another, and each sets up the settings, configuration or panels
 * that it reads. Much of this state is static, so within a test the order of setting and reading
 * matters. Where time counts, frames are run for a given number of seconds and the result is
 * compared with that.
 */
#include "CacheSystem.h"
#include "ConfigLoader.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Drawing/CanvasSheets.h"
#include "EveryplayButtonsController.h"
#include "FadeIn.h"
#include "Fields.h"
#include "GameWorld.h"
#include "NotificationController.h"
#include "OpenUrl.h"
#include "PageAids.h"
#include "PlayerTeam.h"
#include "RC4.h"
#include "RoomValues.h"
#include "SmartFloat.h"
#include "SocialManager.h"
#include "UpgradeTimerSlot.h"
#include "UserData.h"

struct SmallThings : GameWorld {};

// Sums are added first and multipliers follow: (6 + 2) * 1.5 * 0.5 = 6, although the sum was set
// between the two multipliers.
TEST_F(SmallThings, BonusesCountInTheirOrderWhateverTheOrderOfSetting) {
    SmartFloat speed(6);
    speed.SetMultiplier("perk.boots", 1.5f);
    speed.SetSummator("perk.wind", 2);
    speed.SetMultiplier("wound", 0.5f);
    EXPECT_EQ(speed.Value(), 6);
    // The name is already known as a sum, so only its number changes: (6 + 4) * 1.5 * 0.5 = 7.5.
    speed.SetMultiplier("perk.wind", 4);
    EXPECT_EQ(speed.Value(), 7.5f) << "it stays what it was";
    // Both perks go and only the wound is left: 6 * 0.5 = 3, which is 3 below the base.
    speed.RemoveModsContains("perk");
    EXPECT_EQ(speed.GetDifference(), -3);
}

TEST_F(SmallThings, PropertiesOfRoomsReadAsWhatTheyCanBe) {
    const auto room = std::make_shared<RelayRoom>();
    room->properties = {{"Number", 7}, {"Long", int64_t(1) << 40}, {"Text", std::string("arena")}, {"Huge", 1e300}};
    EXPECT_EQ(RoomValues::GetRoomInt("Number", room), 0) << "nobody is connected";
    // Playing offline counts as being connected, so the same read that gave 0 now finds the value.
    Relay::SetOffline(true);
    EXPECT_EQ(RoomValues::GetRoomInt("Number", room), 7);
    EXPECT_EQ(RoomValues::GetRoomDouble("Number", room), 7);
    // The value is two to the power of 40, which would not survive a path through 32 bits.
    EXPECT_EQ(RoomValues::GetRoomLong("Long", room), int64_t(1) << 40);
    EXPECT_EQ(RoomValues::GetRoomInt("Text", room), 0);
    // The number is far beyond what 64 bits can hold, so it reads as 0 instead of being converted.
    EXPECT_EQ(RoomValues::GetRoomLong("Huge", room), 0);
    EXPECT_EQ(RoomValues::GetRoomString("Text", room), "arena");
    EXPECT_EQ(RoomValues::GetRoomString("Text"), "") << "the player is in none";

    const auto& me = Relay::LocalPlayer();
    PlayerTeam::Mine = 2;
    RoomValues::SetPlayerInt(me, "Team", 2);
    EXPECT_TRUE(RoomValues::IsPlayerInMyTeam(me));
    // A player without the property gives no value at all, while no player gives an empty text.
    // Callers can tell the two apart.
    EXPECT_EQ(RoomValues::GetPlayerString(me, "Missing"), std::nullopt);
    EXPECT_EQ(RoomValues::GetPlayerString({}, "Missing"), "");
}

TEST_F(SmallThings, ANamedValueIsKeptAndTravels) {
    using namespace SynchronizationDb;
    FieldLevel level("Level");
    level.value = 7;
    level.SetToPrefs();
    // Fields are stored by name, so a FieldInt reads what a FieldLevel of the same name wrote.
    // Where nothing is stored, the field keeps the value it had, here 3.
    FieldInt known("Level"), missing("Wins");
    missing.value = 3;
    for (FieldInt* const one : {&known, &missing}) one->GetFromPrefs();
    EXPECT_EQ(known.value, 7);
    EXPECT_EQ(missing.value, 3);

    FieldStr name("Name"), copy("Name");
    name.value = "Anna";
    // One field writes itself into the node under its name, and another of that name finds it
    // there. Both are handed the whole node, not the value alone.
    Json node;
    name.WriteTo(node);
    copy.SetValue(node);
    EXPECT_EQ(copy.value, "Anna");
}

TEST_F(SmallThings, TheCipherIsTheKnownOne) {
    // RC4 moves along its key stream as it works, so decoding starts with a second cipher made
    // from the same key.
    SynchronizationDb::RC4 cipher("Key"), other("Key");
    const std::string secret = cipher.Encode("Plaintext", 9);
    // A widely published pair of key and text, so this holds the cipher to the standard and not
    // only to its own inverse.
    EXPECT_EQ(Bytes::ToBase64(secret), "u/MW6NlArwrT");
    EXPECT_EQ(other.Decode(secret, 9), "Plaintext");
    // A negative length gives an empty text instead of reading past the end.
    EXPECT_EQ(other.Encode("x", -1), "");
}

TEST_F(SmallThings, APageInThePlayersLanguageIsTakenWhereThereIsOne) {
    ConfigLoader::ConfigData = {{"News", "news"}, {"NewsRussian", "news-ru"}, {"Store", "store"}};
    EXPECT_EQ(OpenUrl::AddressOf("News"), "news");
    // The address is first sought under the name with the language added, as in NewsRussian. Store
    // has no such entry, so the plain one is used.
    Localization::SetLanguage("Русский");
    EXPECT_EQ(OpenUrl::AddressOf("News"), "news-ru");
    EXPECT_EQ(OpenUrl::AddressOf("Store"), "store");
}

TEST_F(SmallThings, CachedTextsComeBackWithOtherLineEnds) {
    CacheSystem::CacheString("one\ntwo\n", "lines");
    // The text is put together again from its lines, with a carriage return between them and no
    // end after the last. Comparing a cached text with its source has to allow for that.
    EXPECT_EQ(CacheSystem::LoadStringFromCache("lines"), "one\r\ntwo");
    // An empty file doesn't count as existing, yet loading it still gives a result, so the two
    // calls can't stand in for each other.
    CacheSystem::CacheFile("", "empty", "bin");
    EXPECT_FALSE(CacheSystem::FileExistInCache("empty", "bin"));
    EXPECT_TRUE(CacheSystem::LoadFileFromCache("empty", "bin"));
    EXPECT_FALSE(CacheSystem::LoadTextureFromCache("lines"));
}

TEST_F(SmallThings, ASceneComesUpOutOfTheDark) {
    const Ref<FadeIn> fade = Make("Camera")->Add<FadeIn>();
    // Reads how opaque the first sheet with anything on it is, from 0 to 255. When nothing is
    // drawn it gives 0, the same as a fade that is over.
    const auto darkness = [] {
        const auto filled =
            std::ranges::find_if(CanvasSheets::All(), [](const CanvasSheet* one) { return !one->Corners().empty(); });
        return filled == CanvasSheets::All().end() ? 0 : int((*filled)->Corners()[0].color[3]);
    };
    // This long frame must not count towards the fade, which is half done after 0.14 seconds and
    // would otherwise be over before anybody saw it.
    Frame::Run(0.3);  // the frame in which it was made takes long
    EXPECT_EQ(darkness(), 255);
    Run(0.14);
    EXPECT_NEAR(darkness(), 128, 30);
    Run(0.2);
    EXPECT_EQ(darkness(), 0);
    // The fade removes itself when it is done, and the reference to it becomes empty.
    EXPECT_FALSE(fade);
}

TEST_F(SmallThings, AnUpgradeCountsDownAndCostsLessAndLess) {
    Write("Test/Upgrade.xml",
        R"(<panel><UpgradeTimerSlot type="Upgrade" timeUpgrade="1 h" timer="time" priceForceCoins="price" upgradeButton="begin" timerButton="finish"/>
        <label name="time"/><label name="price"/><box name="begin"/><box name="finish"/></panel>)");
    const Ref<SceneObject> panel = Copy("Test/Upgrade");
    const Ref<UpgradeTimerSlot> slot = panel->Get<UpgradeTimerSlot>();
    struct Case {
        const char *kept, *time;
        int price;
        bool isRunning;
    };
    // The clock stands at twelve on the day of the first case. The first three prices fit one coin
    // for five minutes with halves going to the even number: 2.5 gives 2 and 3.5 gives 4. In the
    // fourth, 30 hours are left, and the label leaves out the whole day. A time that has passed
    // shows zeros, while a text without the mark in front or without a readable time shows the
    // full duration. The price doesn't fall below 1.
    const Case cases[] = {
        {"x_05.03.2024 12:30:00", "00:30:00", 6, true},
        {"x_05.03.2024 12:12:30", "00:12:30", 2, true},
        {"x_05.03.2024 12:17:30", "00:17:30", 4, true},
        {"x_06.03.2024 18:00:00", "06:00:00", 301, true},
        {"x_05.03.2024 11:00:00", "00:00:00", 1, false},
        {"05.03.2024 12:30:00", "1 h", 1, false},
        {"x_soon", "1 h", 1, false},
        {"", "1 h", 1, false},
    };
    for (const Case& one : cases) {
        // The slot looks under its name with Up added, and it does so in Init, so the setting has
        // to be there first.
        StoredSettings::Account().Set("CraneUp", one.kept);
        slot->Init("Crane");
        RunFrames(1);
        EXPECT_EQ(panel->Child("time")->Get<Label>()->Text(), one.time) << one.kept;
        EXPECT_EQ(slot->priceInt, one.price) << one.kept;
        EXPECT_EQ(panel->Child("finish")->IsActive(), one.isRunning) << one.kept;
        EXPECT_EQ(panel->Child("begin")->IsActive(), !one.isRunning) << one.kept;
    }
}

TEST_F(SmallThings, RemindersCountFromTheLastVisit) {
    using enum NotificationController::NotificationType;
    auto& all = NotificationController::Notifications;
    NotificationController::AddNotificationData(VipDayLost, "VIP", "ends", 100);
    // A negative time is ignored and doesn't replace the reminder set before it, so the text is
    // still that of the first call.
    NotificationController::AddNotificationData(VipDayLost, "VIP", "never", -1);
    NotificationController::AddNotificationData(VipHourLost, "VIP", "ended", 0);
    EXPECT_EQ(all[VipDayLost].text, "ends");
    // Puts the reminder a second into the past, so the update drops it. The one for VipDayLost
    // stays, and three more make up the four, among them the one 24 hours from now.
    all[VipHourLost].date = DateTime::Local() - TimeSpan::FromSeconds(1);
    NotificationController::UpdateAllNotifications();
    EXPECT_EQ(all.size(), 4u) << "what is over is forgotten";
    EXPECT_NEAR((all[Hour24AfterEnter].date - DateTime::Local()).TotalHours(), 24, 0.01);

    all.clear();
    // The list in memory was emptied, so these four come from what the update had stored.
    NotificationController::RegisterChannel();
    EXPECT_EQ(all.size(), 4u);
    EXPECT_EQ(all[VipDayLost].id, 1004);
    // This is not complete JSON. The reminders already in memory must stay, and the failure is
    // reported once.
    StoredSettings::Protected().Set(NotificationController::CHANNEL_ID, "{");
    NotificationController::RegisterChannel();
    EXPECT_EQ(all.size(), 4u);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

// A page can say anything, and whoever built its address too.
TEST_F(SmallThings, AWebPageAroundTheGameIsNotTrusted) {
    std::string logged;
    // The listener writes into a local string, so it has to be stopped before the test ends.
    const int listener = Log::Listen([&](auto, const std::string& text) { logged += text; });
    const Ref<SocialManager> page = SocialManager::Instance();
    // An empty address, one without parameters and one with empty names or a name without a value
    // all leave the user unknown.
    for (const char* const broken : {"", "http://page", "http://page?", "?&&=&viewer_id"}) page->RecvParams(broken);
    EXPECT_EQ(page->UserId, "");
    // The last auth_key has no value and must not upset the pairs before it. The protocol is
    // whatever stands before the colon.
    page->RecvParams("https://page?viewer_id=12&auth_key=secret&auth_key");
    EXPECT_EQ(page->UserId + " " + page->Protocol, "12 https");
    // An answer needs four parts and a real id: the last one here has three parts, and the one of
    // commas alone has only empty ones.
    for (const char* const broken : {"", ",,,", "12,Ann,Lee"}) page->OnGetPlayer(broken);
    EXPECT_TRUE(page->Known.empty());
    page->OnGetPlayer("12,Анна,Ли-Александровская,photo.png");
    // The full name has 23 characters and is cut to 17 and three dots, 20 in all. They are counted
    // as letters, since each Cyrillic letter takes two bytes in UTF-8.
    EXPECT_EQ(page->Known["12"].FormatName(), "Анна Ли-Александр...");
    EXPECT_EQ(SocialManager::StringDictionaryToJSON({{"a\"", "b\"}\\\n"}}), R"({"a\"":"b\"}\\\n"})");
    EXPECT_EQ(SocialManager::StringDictionaryToJSON({}), "{}");
    EXPECT_FALSE(SocialManager::PostToWall("hello") || SocialManager::InviteFriends() || SocialManager::Order());
    Make("Shop")->Add<Orders>()->TestOrder();
    // Shows that the listener does hear what is logged, without which not finding the key below
    // would prove nothing.
    EXPECT_NE(logged.find("small_coins"), logged.npos);
    Log::StopListening(listener);
    EXPECT_EQ(logged.find("secret"), logged.npos);
}

TEST_F(SmallThings, WhereNothingRecordsTheButtonsForItAreHidden) {
    const Ref<SceneObject> buttons = Make();
    buttons->Add<EveryplayButtonsController>();
    RunFrames(1);
    EXPECT_FALSE(buttons->IsActive());
}
struct Recording : LoggedInWorld {
    Recording() { StoredSettings::OpenAccount("anna"); }
};
TEST_F(Recording, AVideoOfHalfAMinuteIsPaidThreeTimesADay) {
    // Notes each call as a word in one text, so both the calls and their order can be compared at
    // once.
    struct Camera : ScreenRecorder {
        std::string told;
        void Record() override { told += "record "; }
        void Pause() override { told += "pause "; }
        void Stop() override { told += "stop "; }
        void Share() override { told += "share "; }
    };
    const auto camera = std::make_shared<Camera>();
    // The recorder and the setting are in place before the panel is made, so that its buttons are
    // shown from the start.
    EveryplayButtonsController::Recorder = camera;
    ConfigLoader::ConfigData["EveryplayActiveAndroid"] = "1";
    Write("Test/recorder.xml",
        R"(<panel><EveryplayButtonsController recordButton="record" pauseButton="pause" stopButton="stop" shareButton="share" recLabel="hint"
            reward="reward" timerLabel="time" rewardLabel="reward"/>
        <box name="record"/><box name="pause"/><box name="stop"/><box name="share"/><box name="hint"/><label name="time"/><label name="reward"/></panel>)");
    Ref<EveryplayButtonsController> buttons = Copy("Test/recorder")->Get<EveryplayButtonsController>();
    const auto seen = [&] {
        std::string names;
        for (const Ref<SceneObject>& one : buttons->Object()->Children())
            if (one->OwnActive()) names += one->Name() + " ";
        return names;
    };
    EXPECT_EQ(seen(), "record hint reward ");
    // The numbers are what he owns after each pass. The fourth video is as long as the others but
    // brings nothing, because three were already paid that day.
    for (const int gems : {1, 2, 3, 3}) {
        buttons->Record();
        Run(20);
        // The reward is shown only while there is still one to be had. In the third pass he owns 2
        // and sees it; in the fourth he already owns 3 and doesn't.
        EXPECT_EQ(seen(), gems == 3 && UserData::Energy == 3 ? "pause stop time " : "pause stop time reward ");
        buttons->Pause();
        Run(20);
        // The recording has to outlive its buttons: the new ones continue it with the 20 seconds
        // already counted.
        buttons->Object()->DestroyNow();  // another scene has buttons of its own
        buttons = Copy("Test/recorder")->Get<EveryplayButtonsController>();
        buttons->Record();
        Run(11.5);
        // 20 and 11.5 seconds are 31.5, shown as whole seconds. The 20 seconds of the pause aren't
        // in it.
        EXPECT_EQ(buttons->Object()->Child("time")->Get<Label>()->Text(), "00:31");
        buttons->Stop();
        buttons->OnShareBtnClick();
        buttons->OnUploadStart();
        EXPECT_EQ(UserData::Energy, gems);
    }
    EXPECT_EQ(camera->told.substr(0, 37), "record pause record stop share record");
    buttons->Record();
    Run(29);
    buttons->Stop();
    // A day later the limit of three no longer applies, so only the length of 29 seconds can be
    // what keeps the reward back.
    GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(86400);
    buttons->OnUploadStart();
    EXPECT_EQ(UserData::Energy, 3) << "too short";
}
