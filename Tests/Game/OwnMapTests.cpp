/*
 * Checks that the map a player builds survives failing services, a killed game and saves from
 * another machine. UserMaps holds it: UpdateMapData stores a save that is sent in the background
 * until AreSent, and KeepDraft holds unsaved work, which BeginToBuild prefers to the saved map.
 * Each test gives its maps different numbers of blocks, so that the number tells which one came
 * back. The usual round is to save under a fault, KillGame, MendAll and EnterGarage; mending
 * before the restart matters, as a fault outlives the game.
 */
#include <gmock/gmock.h>

#include "AccountNews.h"
#include "BuilderController.h"
#include "Currency.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "MainScreenController.h"
#include "MapSaver.h"
#include "PlayersMap.h"
#include "PostponeController.h"
#include "SlotBuilder.h"
#include "StartedGame.h"
#include "TerrainController.h"
#include "TransferController.h"
#include "UserCraftItems.h"
#include "UserData.h"
#include "UserMaps.h"

using DAL::Legacy::MapCraftAPI;

// Who builds a map, while services and game are killed.
struct OwnMap : StartedGame {
    // Blocks stand in a row 3.1 apart, so the third is at 6.2. The name carries the number too,
    // which lets a test look for "Pier 2" in the news.
    static UserMaps::Map Pier(int blocks) {
        UserMaps::Map map;
        map.mapName = "Pier " + std::to_string(blocks);
        for (int i = 0; i < blocks; i++) {
            map.products.emplace_back().id = 1;
            map.products.back().pX = 3.1f * float(i);
        }
        return map;
    }
    static void Save(int blocks) { UserMaps::UpdateMapData(1, Pier(blocks), Texture(154, 256, Color::White)); }
    // The map as UserMaps has it from saves. No map and a map without blocks both count as 0.
    static int Saved() { return UserMaps::GetMapData(1) ? int(UserMaps::GetMapData(1)->products.size()) : 0; }
    // What the builder would open with: the draft if there is one, or else a saved map. It can
    // differ from Saved() when another machine has saved.
    static int Built() { return int(UserMaps::BeginToBuild().value_or(UserMaps::Map()).products.size()); }
    // Waits until the services have answered, or the next start could still run into the old
    // faults.
    void MendAll() const {
        const Http::Request request = Http::Post(services.root + "control/clear", {});
        ASSERT_TRUE(RunUntil([&] { return request->IsDone(); }));
    }
    // The services know the player as another game that signs in after this one.
    void SaveElsewhere(int blocks) {
        // The same id signs in again and gets a token of its own, with which the map is then
        // stored. The tests call this while the game is killed, so that it learns of the other
        // save only at its next start.
        const std::string id = DAL::Settings::AccountId();
        const std::string login = R"({"DeviceUid":")" + id + R"(","AccountUid":")" + id + R"("})";
        const auto ask = [&](const std::string& path, const HttpRequest::Fields& fields,
                             const HttpRequest::Fields& notes = {}) {
            const Http::Request request = Http::Post(services.root + path, fields, {}, notes);
            EXPECT_TRUE(RunUntil([&] { return request->IsDone(); }));
            return request->Body();
        };
        Json entry;
        ASSERT_TRUE(
            Json::Parse(ask("api/Account/Authorization", {{"data", login}}, DAL::Settings::SignInNotes), entry));
        MapCraftAPI::MapInfo info;
        // The map is written as JSON text into a field of the request, which is itself written as
        // JSON afterwards.
        info.Data = Json::Write(Pier(blocks));
        ask(MapCraftAPI::Map.set,
            {{"token", entry["Token"].Text()},
                {"data", Json::Write(Marrow::Common::AloneValueRequest<MapCraftAPI::MapInfo>("", info))}});
    }
};

TEST_F(OwnMap, IsNeverLost) {
    EnterGarage();
    EXPECT_TRUE(UserMaps::IsKnown());
    EXPECT_FALSE(UserMaps::GetMapData(1));
    Save(1);
    EXPECT_FALSE(UserMaps::AreSent());
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    for (const char* const fault : {"500 * 1000", "nonsense * 1000", "cut * 1000"}) {
        SCOPED_TRACE(fault);
        // The maps grow from 2 to 4 blocks over the three faults, hence the 4 that is expected
        // further down.
        const int blocks = Saved() + 1;
        Fault(fault);
        Save(blocks);
        RunFrames(20);
        EXPECT_FALSE(UserMaps::AreSent());
        // The save is still unsent here, so the next start has to find it on this machine and send
        // it.
        KillGame();
        MendAll();
        EnterGarage();
        EXPECT_EQ(Saved(), blocks);
        EXPECT_EQ(UserMaps::GetMapPreview(1).Height(), 256);
        ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    }
    UserMaps::BeginToBuild();
    // A draft must not count as saved: after the restart Saved() is still 4 while the builder
    // opens with 40. Dropping the draft brings the 4 back.
    UserMaps::KeepDraft(Pier(40));
    KillGame();
    EnterGarage();
    EXPECT_EQ(Saved(), 4);
    EXPECT_EQ(Built(), 40);
    EXPECT_FALSE(UserMaps::IsOtherNewer());
    UserMaps::DropDraft();
    EXPECT_EQ(Built(), 4);
}

TEST_F(OwnMap, SaysFromWhichLevelOnOthersMayCome) {
    EnterGarage();
    UserMaps::Map map = Pier(1);
    map.SetFinished(true);
    UserMaps::UpdateMapData(1, map, Texture(154, 256, Color::White));
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    // The limit is level 4 itself: level 1 reads which level is needed, level 4 already reads that
    // the map is finished.
    for (const auto& [level, text] :
        {std::pair{1, Localization::Text("rooms.ownMapLevel", 4)}, {4, Localization::Text("builder.finished")}}) {
        UserData::Level = level;
        MainScreenController::SwitchToCraft();
        EXPECT_TRUE(RunUntil([&] {
            return Scenes::Find("map state") && Scenes::Find("map state")->Get<Label>()->Text() == text;
        })) << level;
    }
}

TEST_F(OwnMap, ThatWasNeverSavedHasToBeBeforeOthersCanCome) {
    EnterGarage();
    // The reason changes with what there is: no map at all, then only a draft, then a saved map.
    const auto why = [] { return PlayersMap::Now->WhyNoneToPlay(); };
    EXPECT_EQ(why(), Localization::Text("map.none"));
    UserMaps::BeginToBuild();
    UserMaps::KeepDraft(Pier(40));
    EXPECT_EQ(why(), Localization::Text("map.unsaved"));
    Save(1);
    RunFrames(2);
    EXPECT_EQ(why(), Localization::Text("0876"));
}

TEST_F(OwnMap, ThatTheServicesCannotTakeIsNotLostInSilence) {
    EnterGarage();
    Save(3);
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    std::vector<std::string> impossible;
    TransferController::onImpossible.Add(
        [&](const DAL::DataTransportTask& change) { impossible.push_back(change.Route()); });
    // The services don't take a map of this size. AreSent still becomes true, as it says that
    // nothing waits any more, not that all was accepted; the loss is told through onImpossible.
    Save(20'000);
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    EXPECT_THAT(impossible, testing::ElementsAre(MapCraftAPI::Map.set));
    Save(20'001);
    // Changing the coins as well puts the map into one sending with another change.
    Currency::Coins->SetUserBalance(UserData::Coins + 7);
    ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent));
    EXPECT_THAT(impossible, testing::ElementsAre(MapCraftAPI::Map.set, MapCraftAPI::Map.set))
        << "also when it went together with others";
    KillGame();
    EnterGarage();
    EXPECT_EQ(Saved(), 3);
    EXPECT_EQ(Built(), 20'001) << "he can make it smaller";
}

TEST_F(OwnMap, ReplacesNothingWhileNobodyKnowsWhatThereIs) {
    EnterGarage();
    Save(7);
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    KillGame();
    // Only reading the map fails. The game therefore can't know whether another machine has saved,
    // and a save made now has to wait until that is known.
    Fault(std::string("500 ") + MapCraftAPI::Map.get + " 1000000");
    EnterGarage();
    EXPECT_FALSE(UserMaps::IsKnown());
    EXPECT_EQ(Built(), 7) << "this machine has it still";
    Save(9);
    MendAll();
    ASSERT_TRUE(RunUntil(&UserMaps::IsKnown));
    EXPECT_EQ(Saved(), 9) << "nobody else has saved since";
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    KillGame();
    SaveElsewhere(7);
    EnterGarage();
    // Both maps are kept apart: Saved() follows the services with 7, while the builder still opens
    // with the 9 of this machine.
    EXPECT_TRUE(RunUntil([] { return Saved() == 7; })) << "another machine may take something back";
    EXPECT_EQ(Built(), 9) << "or the services have lost it";
    EXPECT_TRUE(UserMaps::IsOtherNewer());
}

TEST_F(OwnMap, IsSavedLaterAsItWasWhenHeSavedIt) {
    EnterGarage();
    Fault(std::string("500 ") + MapCraftAPI::Map.get + " 1000000");
    KillGame();
    EnterGarage();
    Scenes::Load("Builder");
    RunFrames(3);
    ASSERT_FALSE(UserMaps::IsKnown());
    // Sky_2 is saved and Sky_3 isn't. The save waits until the services answer, so it has to keep
    // the map as it was at that moment and not read the builder when it is sent.
    TerrainController::instance->ChangeSky("Sky_2");
    MapSaver::instance->Save();
    TerrainController::instance->ChangeSky("Sky_3");
    MendAll();
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    RunFrames(20);
    EXPECT_EQ(UserMaps::GetMapData(1)->sky, 2) << "he may leave without saving the rest";
    EXPECT_EQ(TerrainController::instance->currentSky, "Sky_3");
}

TEST_F(OwnMap, OfAnotherMachineIsNotReplacedUnseen) {
    EnterGarage();
    Save(1);
    ASSERT_TRUE(RunUntil(&UserMaps::AreSent));
    // Only storing fails, so the map with 2 blocks stays on this machine. The restart then has to
    // choose between it, the dropped draft of 5 and the 30 from elsewhere.
    Fault(std::string("500 ") + MapCraftAPI::Map.set + " 1000");
    Save(2);
    UserMaps::BeginToBuild();
    UserMaps::KeepDraft(Pier(5));
    UserMaps::DropDraft();  // he leaves without saving that
    RunFrames(5);
    KillGame();
    MendAll();
    SaveElsewhere(30);
    EnterGarage();
    ASSERT_TRUE(RunUntil([] { return Saved() == 30; }));
    EXPECT_EQ(Built(), 2);
    EXPECT_TRUE(UserMaps::IsOtherNewer());
    const auto isTold = [](const Ref<Label>& label) { return label->Text().find("map “Pier 2”") != std::string::npos; };
    ASSERT_TRUE(RunUntil(&AccountNews::IsThere));
    AccountNews::Show();
    RunFrames(3);
    EXPECT_TRUE(std::ranges::any_of(Scenes::FindAll<Label>(), isTold));
    // Saving again, now that he has been told, settles it in favour of this machine.
    Save(3);
    EXPECT_FALSE(UserMaps::IsOtherNewer());
}

TEST_F(OwnMap, IsBuiltWithBlocksThatCameLate) {
    Fault(std::string("500 ") + MapCraftAPI::Blocks.get + " 1000000");
    EnterGarage();
    Scenes::Load("Builder");
    RunFrames(3);
    EXPECT_TRUE(Scenes::FindAll<SlotBuilder>().empty());
    // The builder is not loaded again: its slots have to appear as soon as the list of blocks is
    // there.
    MendAll();
    ASSERT_TRUE(RunUntil([] { return UserCraftItems::Copy.MayWrite(); }));
    RunFrames(3);
    EXPECT_FALSE(Scenes::FindAll<SlotBuilder>().empty());
}

TEST_F(OwnMap, ThatComesWhileHeWalksIsThereAfterwards) {
    EnterGarage();
    KillGame();
    SaveElsewhere(4);
    Fault(std::string("500 ") + MapCraftAPI::Map.get + " 1000000");
    EnterGarage();
    Scenes::Load("Builder");
    RunFrames(3);
    BuilderController::Instance->StartTest();
    RunFrames(3);
    ASSERT_FALSE(UserMaps::IsKnown());
    MendAll();
    ASSERT_TRUE(RunUntil(&UserMaps::IsKnown));
    // The map has arrived during the test walk. Ending the walk must show its 4 blocks and not the
    // state from before.
    Run(6);  // he is still asking
    BuilderController::Instance->StopTest();
    RunFrames(3);
    EXPECT_EQ(BuilderController::Instance->Map().products.size(), 4u);
}
