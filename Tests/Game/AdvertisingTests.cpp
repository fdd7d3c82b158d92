/*
 * Plays through what advertisements bring and when they may show up: the garage's prize and the
 * wait after it, the offer that opens by itself, the banner, and a pack paid for by watching. The
 * settings come from the table the fixture fills, and the time from GetServerDateTime::dtm, which
 * tests move by hand. Where a test starts the viewer itself, it does so before entering the
 * garage. One test runs on a started game instead, whose services can be made to fail, to see that
 * a prize outlives the end of the game.
 */
#include "AdsBannerDisplayer.h"
#include "AdvertisingViewer.h"
#include "DateManager.h"
#include "Deeds.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Services/Advertisements.h"
#include "GarageAds.h"
#include "GarageAdsUI.h"
#include "LevelLoader.h"
#include "MenuController.h"
#include "MenuType.h"
#include "OfferwallWidget.h"
#include "PopupWindowsController.h"
#include "StartedGame.h"
#include "UserData.h"
#include "VimoAids.h"

struct Advertising : LoggedInWorld {
    Advertising() {
        // The tests count on these numbers: a garage prize is 15 coins, and the period of 60 is in
        // minutes.
        ConfigLoader::ConfigData = {
            {"GarageAdsPrizesAndroid", R"({"type":3,"count":15})"},
            {"GarageAdsPeriodAndroid", "60"},
            {"GarageAdsMultiplyCountAndroid", "1"},
            {"GarageOfferActiveAndroid", "0"},
            {"RewardedInterstitialAdsPrizesAndroid", R"({"type":4,"count":1})"},
            {"OfferWallActiveAndroid", "0"},
            {"BannerAdsEnableAndroid", "1"},
            {"DayStartShowingBanner", "7"},
            {"DaysAfterDonateToShowAds", "60"},
        };
        UserData::Name = "Anna";
        UserData::Level = 1;
        UserData::Score = 1;
        // Thirty days are well past the 7 after which banners begin, so this player is not a new
        // one.
        UserData::LastNewGame = GetServerDateTime::dtm - TimeSpan::FromDays(30);
        QBRgarageManager::SetNameEntered(true);
    }
    static void EnterGarage() {
        Scenes::Load("GaragePlayer");
        RunFrames(5);
    }
    static bool IsSeen(const std::string& name) { return Scenes::Find(name) && Scenes::Find(name)->IsActive(); }
    // Moves only the server's clock, back as well if the minutes are negative, and runs a single
    // frame. Run is the opposite: it lets the game go on while this clock stands.
    static void Later(double minutes) {
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(60 * minutes);
        RunFrames(1);
    }
};

TEST_F(Advertising, TheGaragePaysForOneNowAndThen) {
    AdvertisingViewer::StartInit();
    EnterGarage();
    // Gives the balance after the click, so a number that stays the same means that nothing was
    // paid.
    const auto watch = [] {
        Touches::Click(*Scenes::Find("advertisement"));
        RunFrames(3);
        return Currency::Coins->GetUserBalance();
    };
    EXPECT_EQ(watch(), 15);
    Touches::Click(*Scenes::Find("double"));
    RunFrames(3);
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 30);
    Run(10);
    ASSERT_FALSE(MenuController::IsAnyOpened());
    EXPECT_EQ(Scenes::Find("ad note")->Get<Label>()->Text(), Localization::Text("garage.ad.wait", "60:00"));
    EXPECT_EQ(watch(), 30) << "not yet";
    // The clock is moved by -0.5, 0.5 and 59 minutes, which makes 59, one short of the period.
    // Only the next minute completes the 60, and the balance goes from 30 to 45.
    Later(-0.5);
    EXPECT_EQ(watch(), 30) << "the clock went too fast";
    Later(0.5);
    Later(59);
    EXPECT_EQ(watch(), 30);
    Later(1);
    EXPECT_EQ(watch(), 45);

    Later(-60 * 24 * 30);
    EXPECT_TRUE(GarageAds::IsAvailable()) << "the clock was set back: he doesn't wait for a month";
}

TEST_F(Advertising, WhoeverHasWatchedOneIsPaidWhereverHeIs) {
    AdvertisingViewer::StartInit();
    EnterGarage();
    Scenes::FindFirst<GarageAdsUI>()->ViewAds();
    // The second call comes while the first is still being watched and must not bring a second
    // prize. Leaving the garage before the end must not cost the first.
    Scenes::FindFirst<GarageAdsUI>()->ViewAds();
    Scenes::Load("KickScene");
    RunFrames(5);
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 15);

    // Ends the wait for the prize above, as otherwise none would be available below whatever the
    // network did.
    Later(60);
    Options::Read({"--set", "Network=0"});
    EnterGarage();
    Scenes::FindFirst<GarageAdsUI>()->ViewAds();
    Run(8);
    EXPECT_TRUE(GarageAds::IsAvailable()) << "without a network there was none";
    Options::Read({"--set", "Network=1"});
    // Leaving an advertisement early pays nothing, but it doesn't start the wait either.
    Options::Read({"--set", "AdsEnd=Left"});
    Scenes::FindFirst<GarageAdsUI>()->ViewAds();
    RunFrames(5);
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 15);
    EXPECT_TRUE(GarageAds::IsAvailable());
    // Put back, so that what follows sees advertisements watched to their end again.
    Options::Read({"--set", "AdsEnd=Watched"});
}

TEST_F(Advertising, PaysNothingWhereTheDiskIsFull) {
    std::filesystem::create_directories(Files::Folder() / "accounts/anna/full");  // no file can take that place
    StoredSettings::OpenAccount("anna");
    QBRgarageManager::SetNameEntered(true);
    SceneObject::Make("Changes")->Add<PostponeController>();
    AdvertisingViewer::StartInit();
    EnterGarage();
    Scenes::FindFirst<GarageAdsUI>()->ViewAds();
    RunFrames(5);
    // A prize that can't be written down isn't added to the balance, and the failure is reported
    // as an error.
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 0);
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(Advertising, AnOfferComesByItselfOnlyWhereItIsWantedAndAfterAMatch) {
    AdvertisingViewer::StartInit();
    EnterGarage();
    Run(4);
    EXPECT_FALSE(PopupWindowsController::AnyPopupOpened());

    ConfigLoader::ConfigData["GarageOfferActiveAndroid"] = ConfigLoader::ConfigData["OfferWallActiveAndroid"] = "1";
    EnterGarage();
    Run(4);
    EXPECT_FALSE(PopupWindowsController::AnyPopupOpened()) << "he has just come";
    EXPECT_TRUE(Scenes::FindFirst<OfferwallWidget>());

    // Being switched on isn't enough: the same visit to the garage brings the offer only after a
    // match has ended.
    Deeds::Tell(Deeds::MatchEnded{});
    EnterGarage();
    Run(3.2f);
    ASSERT_TRUE(PopupWindowsController::AnyPopupOpened());
    EXPECT_EQ(Scenes::Find("countdown")->Get<Label>()->Text(), Localization::Text("1343", "5"));
    // The countdown stands at 5, so six seconds run it out. The offer is then taken for him and
    // pays the single energy set in the fixture.
    Run(6);
    EXPECT_EQ(Currency::Energy->GetUserBalance(), 1) << "who doesn't answer watches it, once";
    EXPECT_EQ(MenuController::Instance->OpenedMenuCount(), 1);
}

TEST_F(Advertising, ABannerIsThereOnlyInTheChatOfAllAndBelowResults) {
    // The banner follows the menus with a delay, hence the wait. It counts as shown only if the
    // service says so and the scene has its strip as well.
    const auto isShown = [] {
        Run(1.2f);
        return Advertisements::IsBannerShown() && Scenes::Find("strip");
    };
    Make("Menus")->Add<MenuController>();
    // One plain menu stands in for all types, so only the type and its parameters decide about the
    // banner.
    Write("Test/menu.xml", "<panel><MenuBase/></panel>");
    AdvertisingViewer::StartInit();
    EXPECT_FALSE(isShown());

    MenuEvents::OpenMenuEvent(MenuType::Chat, std::make_shared<MenuParams>(), "Test/menu");
    EXPECT_TRUE(isShown());
    MenuEvents::OpenMenuEvent(MenuType::Settings, std::make_shared<MenuParams>(), "Test/menu");
    EXPECT_FALSE(isShown());
    MenuEvents::CloseMenuEvent(MenuType::Settings);
    EXPECT_TRUE(isShown());
    MenuEvents::CloseMenuEvent(MenuType::Chat);
    EXPECT_FALSE(isShown());
    MenuEvents::OpenMenuEvent(MenuType::Chat, std::make_shared<MenuParams>(std::vector<Value>{true}), "Test/menu");
    EXPECT_FALSE(isShown()) << "a private one";

    // Asked for directly, the banner comes even though the private chat is still open. It stays
    // until a level is loaded.
    AdsBannerDisplayer::ShowBanner();
    EXPECT_TRUE(isShown());
    LevelLoader::LoadLevel("KickScene");
    EXPECT_FALSE(isShown());

    AdsBannerDisplayer::ShowBanner();
    EXPECT_TRUE(isShown());
    DateManager::OnPurchaseComplete(true);
    // Looks without waiting: a purchase takes the banner away at once, and asking again doesn't
    // bring it back.
    EXPECT_FALSE(Advertisements::IsBannerShown());
    AdsBannerDisplayer::ShowBanner();
    EXPECT_FALSE(isShown()) << "he has paid";
}

TEST_F(Advertising, NewPlayersSeeNoBanner) {
    // Half a day past the 7 of the settings there is still no banner, while the 30 days of the
    // fixture are enough.
    UserData::LastNewGame = GetServerDateTime::dtm - TimeSpan::FromDays(7.5);
    const auto hasBanner = [] {
        // Runs at each call, so that what has changed in UserData since the last one is taken into
        // account.
        AdsBannerDisplayer::Init();
        AdsBannerDisplayer::ShowBanner();
        Run(1.2f);
        return Advertisements::IsBannerShown();
    };
    Advertisements::LoadBanner("", 320, {});
    EXPECT_FALSE(hasBanner());
    UserData::Rogue = true;
    EXPECT_TRUE(hasBanner());
}

struct AdvertisingAtHome : StartedGame {};

TEST_F(AdvertisingAtHome, APrizeComesOnceAlsoWhenTheServicesAreAwayAndTheGameEnds) {
    EnterGarage();
    const int before = Currency::Coins->GetUserBalance();
    ASSERT_GT(before, 0);
    // Everything has to be sent before the services fail, so that the prize is the only thing left
    // to deliver.
    ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent));
    Fault("500 * 1000000");
    AdvertisingViewer::PrepareToShow(AdViewCategory::FREE_CURRENCY, &GarageAds::ViewsDone);
    RunFrames(5);
    // The game ends while the services still fail, so the prize can only come from what was kept
    // on disk.
    KillGame();

    const Http::Request clear = Http::Post(services.root + "control/clear", {});
    ASSERT_TRUE(RunUntil([&] { return clear->IsDone(); }));
    // The first start delivers the prize and the second shows that it isn't delivered again: both
    // must find 15 more than before. The wait for the next advertisement has to outlast the end of
    // the game as well.
    for (int start = 0; start < 2; start++) {
        EnterGarage();
        EXPECT_EQ(Currency::Coins->GetUserBalance(), before + 15);
        EXPECT_FALSE(GarageAds::IsAvailable());
        ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent));
    }
}

TEST_F(Advertising, ThePortalsPackIsPaidWithAdvertisements) {
    ConfigLoader::ConfigData["IAPList_Vimo"] =
        R"([{"itemId":"few","rewardCount":40,"defaultViews":2,"currencyType":0,"vipPoints":5}])";
    AdvertisingViewer::StartInit();
    EnterGarage();
    const Ref<Label> count = Make("Count")->Add<Label>();
    Write("Tests/pack.xml", R"(<panel><BankItemVimo _views="views"/><label name="views"/></panel>)");
    const Ref<BankItemVimo> pack = Copy("Tests/pack")->Get<BankItemVimo>();
    pack->Setup("few", count);
    EXPECT_EQ(count->Text(), "40");
    // The pack costs 2 views. The first click leaves 1 and pays nothing, the second pays 40 coins
    // and sets the count back to 2, and the third begins the next round.
    for (const auto& [coins, left] : {std::pair{0, "1"}, {40, "2"}, {40, "1"}}) {
        pack->OnButtonClick();
        RunFrames(3);
        EXPECT_EQ(Currency::Coins->GetUserBalance(), coins);
        EXPECT_EQ(pack->Object()->GetBelow<Label>()->Text(), left);
    }
}
