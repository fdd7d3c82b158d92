/*
 * Drives the garage scene by clicks, the escape key and direct calls, and checks what the player
 * then sees and owns. A test sets the static state first, such as the score, the level table or a
 * pending change of coins, then enters the scene and lets time pass, by frames with RunFrames or
 * by seconds with Run. That state outlives a scene, so entering again within a test stands for the
 * player's next visit. Objects are found by name through At, on which the helpers for texts,
 * visibility and clicks are built.
 */
#include "AddToPlayer.h"
#include "AdvertisingViewer.h"
#include "Engine/Data/GameData.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Options.h"
#include "ExpController.h"
#include "GameWorld.h"
#include "GroupController.h"
#include "ItemLoader.h"
#include "LevelController.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ObjectTrees.h"
#include "PanelGetPrize.h"
#include "PopupWindowsController.h"
#include "PrizeType.h"
#include "QBRgarageManager.h"
#include "QbrEnterName.h"
#include "RelayController.h"
#include "ShopNotifier.h"
#include "ShopPurchaseManager.h"
#include "Tests/RoomGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"
#include "UserEmotions.h"
#include "UserSkins.h"
#include "WeaponTables.h"

// The helpers are static, so that lambdas without a capture can call them too.
struct GarageScene : LoggedInWorld {
    // The five frames let the objects do what they do at their start. Whoever needs a moment
    // before that loads the scene himself.
    static void Enter() {
        Scenes::Load("GaragePlayer");
        RunFrames(5);
    }
    // "coins/change": what is called so below the first one that is called coins.
    static Ref<SceneObject> At(const std::string& path) {
        // Only the first slash splits, so the rest may be a path of its own. Without a slash
        // substr(0, npos) is the whole name, and the object itself is returned: npos + 1 wraps
        // round to 0, so the same name would otherwise be sought below it.
        const size_t slash = path.find('/');
        const Ref<SceneObject> first = Scenes::Find(path.substr(0, slash));
        return slash == path.npos ? first : ObjectTrees::FindTransform(first, path.substr(slash + 1));
    }
    // A missing object gives "none", so that an expectation fails with a readable text. One that
    // is found must have a Label.
    static std::string TextOf(const std::string& path) { return At(path) ? At(path)->Get<Label>()->Text() : "none"; }
    // False for an object that is missing as well as for one that is switched off, so a false
    // answer doesn't tell which.
    static bool IsSeen(const std::string& path) { return At(path) && At(path)->IsActive(); }
    // The object must exist, as it is dereferenced unchecked. That is why tests assert that a
    // window is there before they click in it.
    static void Click(const std::string& path) { Touches::Click(*At(path)); }
    // The key stays down for one frame, so that the game can notice it, and is let go so that the
    // next call is a new press. The three frames after it leave time for a window to close.
    static void PressEscape() {
        InputFeed::Press(Key::Escape);
        RunFrames(1);
        InputFeed::Release(Key::Escape);
        RunFrames(3);
    }
    // Takes the menu at index 0 as the topmost, and needs at least one to be open.
    static MenuType OnTop() { return MenuController::Instance->GetOpenedMenus().at(0)->Type(); }
};

TEST_F(GarageScene, ReceivesANewPlayer) {
    Enter();
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 50);
    EXPECT_EQ(TextOf("gems/balance"), "10");
    EXPECT_TRUE(UserEmotions::Has("Emotion3"));
    ASSERT_TRUE(IsSeen("name window"));
    EXPECT_FALSE(IsSeen("battle"));
    // Opens the options, reads both the button and the field, and closes them again, so that the
    // next step finds the garage as it was.
    const auto mayRenameInTheOptions = [] {
        MenuEvents::OpenMenuEvent(MenuType::Settings);
        RunFrames(1);
        const bool may = At("rename")->Get<Button>()->IsEnabled() && At("player name")->Get<TextInput>()->IsEnabled();
        PressEscape();
        return may;
    };
    EXPECT_FALSE(mayRenameInTheOptions()) << "he would be asked again, and the free change would be gone";

    const Ref<QbrEnterName> window = Scenes::FindFirst<QbrEnterName>();
    const Ref<TextInput> field = Scenes::FindFirst<TextInput>();
    // None of these has a letter left once blanks and tags in brackets are gone: " [b] [i]" leaves
    // nothing but blanks.
    for (const std::string refused : {"", "  ", "[b]", " [b] [i]"}) {
        field->SetValue(refused);
        // Were the focus left as it is, the check below couldn't tell a field that got it back
        // from one that never lost it.
        field->SetFocus(false);  // as Enter does
        window->OnChangeNameClick();
        EXPECT_TRUE(IsSeen("name window")) << refused;
        EXPECT_TRUE(field->HasFocus()) << "he can type the next one at once";
    }
    // The blanks and the colour tag in front go, while the blank and the tab at the end stay.
    field->SetValue("  [ff0000]Anna \t");
    window->OnChangeNameClick();
    EXPECT_EQ(UserData::Name, "Anna \t");
    EXPECT_TRUE(IsSeen("battle"));
    EXPECT_TRUE(mayRenameInTheOptions());

    // On the player's next visit nothing of that comes again.
    const auto handOver = [] { return true; };
    // Spends exactly what he was given, 50 coins and 10 gems, which the code calls Energy. His
    // empty purse must not make him look like a new player who gets the gift again.
    for (const Price& all : {Price::GetPrice(50, Currency::Coins), Price::GetPrice(10, Currency::Energy)})
        ASSERT_TRUE(ShopPurchaseManager::Buy(all, CurrencyLogCategory::BUY_GOODS, "", handOver));
    Enter();
    EXPECT_FALSE(IsSeen("name window"));
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 0) << "he has spent it before his first match";
    // The stored count of purchases goes and a score of 1 comes, so the gift must stay away even
    // where this machine remembers no purchase.
    StoredSettings::Account().Delete("COINSSpendCount");  // on another machine
    UserData::Score = 1;                                  // after a wave of the arena
    Enter();
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 0);

    UserData::Name = "";  // his new account on a friend's machine
    Enter();
    EXPECT_TRUE(IsSeen("name window"));
}

// The constructor runs before a test calls Enter, so the scene opens at once with the battle
// button and not with the name window.
struct OpenGarage : GarageScene {
    OpenGarage() {
        UserData::Level = 1;
        UserData::Name = "Anna";
        QBRgarageManager::SetNameEntered(true);
    }
};

TEST_F(OpenGarage, LeadsIntoMenusAndOut) {
    Enter();
    Click("battle");
    RunFrames(1);
    EXPECT_EQ(OnTop(), MenuType::BattleRoyaleStart);
    PressEscape();
    Click("modes");
    RunFrames(1);
    EXPECT_EQ(OnTop(), MenuType::QuickBattle);
    PressEscape();
    EXPECT_TRUE(MainScreenController::AreAllWindowsClosed()) << "the key that closes a menu asks nothing";
    // With nothing open the same key brings up the quit window, and the press after it closes that
    // one again.
    PressEscape();
    EXPECT_TRUE(IsSeen("quit window"));
    PressEscape();
    EXPECT_TRUE(MainScreenController::AreAllWindowsClosed());

    // The shop hides the buttons of the garage and its panel of balances, and Instance is then
    // null. SwitchToGarage must bring back both.
    Scenes::FindFirst<MainScreenController>()->OnBattleChest();
    EXPECT_FALSE(IsSeen("battle"));
    EXPECT_FALSE(PanelUserCurrency::Instance());
    MainScreenController::SwitchToGarage();
    EXPECT_TRUE(IsSeen("battle"));
    EXPECT_TRUE(PanelUserCurrency::Instance());

    MainScreenController::SwitchToCraft();
    EXPECT_TRUE(IsSeen("start building"));
    Scenes::FindFirst<MainScreenController>()->OnBattleChest();
    EXPECT_FALSE(IsSeen("start building")) << "it would be seen through the shop";
}

TEST_F(OpenGarage, FliesToTheWorkbenchAndBack) {
    Enter();
    const Ref<SceneObject> eye = Camera::Main()->Object();
    const Vector3 room = eye->Position();
    // Starts a flight, lets the given seconds pass and returns where the camera is by then, at its
    // goal or still on the way.
    const auto fly = [&](void (*to)(), double seconds) {
        to();
        Run(seconds);
        return eye->Position();
    };
    const Vector3 before = fly(&MainScreenController::SwitchToCraft, 1);
    EXPECT_GT(Vector3::Distance(before, room), 4);
    // 0.2 seconds end in the middle of the flight, which is over after 1. So the next call turns
    // round on the way, and must still end at exactly the same place as the first flight.
    fly(&MainScreenController::SwitchToGarage, 0.2);
    EXPECT_TRUE(IsSeen("Workbench")) << "it doesn't vanish before his eyes";
    EXPECT_EQ(fly(&MainScreenController::SwitchToCraft, 1), before) << "also when he thinks better of it on the way";
    EXPECT_EQ(fly(&MainScreenController::SwitchToGarage, 1), room);
    EXPECT_FALSE(IsSeen("Workbench"));
}

TEST_F(OpenGarage, ShowsEachChangeOfABalance) {
    QBRgarageManager::CoinsToVisualAdd = 40;
    Enter();
    EXPECT_EQ(TextOf("coins/change"), "+40") << "earned in the match before";
    // Hidden by hand, so that the next checks show whether a call brings it up: a change of 0 must
    // not, and one of -50 must, with its sign.
    At("coins/change")->SetActive(false);
    const Ref<PanelUserCurrency> first = PanelUserCurrency::Instance();
    EXPECT_FALSE(IsSeen("coins/change"));
    first->OnChangeCurrency(Price::GetPrice(0, Currency::Coins));
    EXPECT_FALSE(IsSeen("coins/change"));
    first->OnChangeCurrency(Price::GetPrice(-50, Currency::Coins));
    EXPECT_EQ(TextOf("coins/change"), "-50");

    // The amount still to be shown is added to the new change, 30 + 10 = 40, and then set to 0, or
    // it would be shown again with the next one.
    QBRgarageManager::EnergyToVisualAdd = 30;
    first->OnChangeCurrency(Price::GetPrice(10, Currency::Energy));
    EXPECT_EQ(TextOf("gems/change"), "+40") << "with what was earned before";
    EXPECT_EQ(QBRgarageManager::EnergyToVisualAdd, 0);
    first->Object()->SetActive(false);
    first->Object()->SetActive(true);
    EXPECT_FALSE(IsSeen("gems/change")) << "a menu was over it meanwhile, and nothing new came";

    // The newest panel is the instance. When it is destroyed the one before must take its place,
    // so the first has to be remembered meanwhile.
    const Ref<PanelUserCurrency> second = PanelUserCurrency::Add(Make(), 20);
    EXPECT_EQ(PanelUserCurrency::Instance(), second);
    second->Object()->DestroyNow();
    EXPECT_EQ(PanelUserCurrency::Instance(), first);
}

TEST_F(OpenGarage, GivesTheRewardOfALevelOnce) {
    LevelController::Load(R"([{"lvl":1,"exp":0},{"lvl":2,"exp":5,"coins":20,"gems":0},{"lvl":3,"exp":50,"coins":1}])");
    Enter();
    Currency::Coins->SetUserBalance(100);
    // 7 points reach level 2, which begins at 5, and level 3 begins at 50: 7 - 5 = 2 of 50 - 5 =
    // 45, hence "2/45".
    UserData::Score = 7;
    // Must come before RefreshLevel, so that the new level is noticed while there is no network.
    Options::Read({"--set", "Network=0"});
    ExpController::Instance->RefreshLevel();
    EXPECT_EQ(TextOf("way"), "2/45");
    RunFrames(5);
    EXPECT_FALSE(IsSeen("level window")) << "without a network it waits";

    Enter();
    Options::Read({"--set", "Network=1"});
    RunFrames(5);
    ASSERT_TRUE(IsSeen("level window"));
    EXPECT_EQ(TextOf("new level"), "2");
    EXPECT_FALSE(IsSeen("level window/gems"));
    // The 20 coins are there as soon as the window is, before he thanks. The click merely shows
    // the change, and the ten frames after it must not pay again.
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 120);
    Click("thanks");
    EXPECT_EQ(TextOf("coins/change"), "+20");
    RunFrames(10);
    EXPECT_TRUE(MainScreenController::AreAllWindowsClosed());
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 120);
}

TEST_F(OpenGarage, PaysAllLevelsThatWereGainedAtOnce) {
    // 9 points lead from level 1 to 4 in one step, with one window for all: 20 + 25 + 30 = 75
    // coins and 1 + 3 = 4 gems. Level 3 names no gems and adds none.
    LevelController::Load(
        R"([{"lvl":1,"exp":0},{"lvl":2,"exp":2,"coins":20,"gems":1},{"lvl":3,"exp":5,"coins":25},{"lvl":4,"exp":9,"coins":30,"gems":3}])");
    // These 7 are shown but not paid here: the balance ends at 100 + 75 = 175, not at 182.
    QBRgarageManager::CoinsToVisualAdd = 7;
    Currency::Coins->SetUserBalance(100);
    UserData::Score = 9;
    Enter();
    EXPECT_EQ(TextOf("coins/change"), "+7");
    EXPECT_FALSE(IsSeen("level window")) << "he sees first what he has earned";
    Run(1.5f);
    ASSERT_TRUE(IsSeen("level window"));
    EXPECT_EQ(TextOf("new level"), "4");
    Click("thanks");
    EXPECT_EQ(TextOf("coins/change"), "+75");
    EXPECT_EQ(TextOf("gems/change"), "+4");
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 175);
    Run(2);
    EXPECT_TRUE(MainScreenController::AreAllWindowsClosed());
}

TEST_F(OpenGarage, PaysALevelWhoseWindowNobodyHasSeenOnTheNextVisit) {
    LevelController::Load(R"([{"lvl":1,"exp":0},{"lvl":2,"exp":5,"coins":20}])");
    Currency::Coins->SetUserBalance(100);
    UserData::Score = 7;
    Scenes::Load("GaragePlayer");
    // Stops at the moment the window is queued but not yet open, which the frames of Enter would
    // run past. The controller is checked first, as it may not exist yet in the first rounds.
    EXPECT_TRUE(RunUntil([] {
        return PopupWindowsController::Instance && PopupWindowsController::Instance->CheckQueue(PopupWindow::NewLevel);
    }));
    MenuEvents::OpenMenuEvent(MenuType::QuickBattle);  // in that moment, and from there into a match
    RunFrames(3);
    EXPECT_FALSE(IsSeen("level window"));
    Enter();
    EXPECT_TRUE(IsSeen("level window"));
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 120);
}

// It waits for a network, and comes while he looks at his level.
TEST_F(OpenGarage, ShowsTheExperienceOfAMatchThatWasPlayedWithoutANetwork) {
    LevelController::Load(R"([{"lvl":1,"exp":0},{"lvl":2,"exp":5,"coins":20},{"lvl":3,"exp":15}])");
    Options::Read({"--set", "Network=0"});
    RunFrames(1);
    // Without a network the points are held back, so the garage still shows level 1. Once they
    // count, 7 - 5 = 2 of 15 - 5 = 10 are done on the way to level 3.
    AddToPlayer::AddScore(7);
    Enter();
    EXPECT_EQ(TextOf("level"), "1");
    Options::Read({"--set", "Network=1"});
    Run(1);
    EXPECT_EQ(UserData::Score, 7);
    EXPECT_EQ(TextOf("level"), "2");
    EXPECT_EQ(TextOf("way"), "2/10");
    EXPECT_TRUE(IsSeen("level window"));
}

TEST_F(OpenGarage, GivesNoLevelToWhoeverIsTakenAlongAtOnce) {
    LevelController::Load(R"([{"lvl":1,"exp":0},{"lvl":2,"exp":5,"coins":20}])");
    Currency::Coins->SetUserBalance(100);
    UserData::Score = 7;
    Lobby lobby{[] { return Time::Real(); }};
    const RoomGame mine{lobby, "42", RoomGame::OfThisMachine};
    Scenes::Load("GaragePlayer");
    RelayController::InvokeOnConnect([] {});
    // Longer than a level window needs elsewhere, so its absence means that it is held back and
    // not just late. It comes once he stays in the lobby.
    Run(3);
    EXPECT_FALSE(IsSeen("level window"));
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 100);
    RelayController::StayInLobby();
    Run(1);
    EXPECT_TRUE(IsSeen("level window"));
    // Done while the lobby and the room still exist, as both are locals of this test.
    Relay::SetOffline(true);
}

TEST_F(OpenGarage, LeadsToWhatALevelHasOpened) {
    LoadWeapons(
        {
            {"Weapon_5", "rifle", "LevelToOpen=2 Price=90 Currency=COINS"},
            {"Weapon_6", "rifle", "LevelToOpen=2 Price=50 Currency=COINS"},
            {"Weapon_7", "rifle", "LevelToOpen=3 Price=95 Currency=COINS"},
        },
        R"("ShopPages":{"rifles":{"category":"Guns","page":"3","table":"PlayerGuns","field":"Slot"}})");
    LevelController::Load(R"([{"lvl":1,"exp":0},{"lvl":2,"exp":5,"coins":20,"gems":1}])");
    // 7 points open level 2 but not 3, so Weapon_7 stays out. Of the two rifles of level 2 the
    // dearer one, for 90, gets the slot.
    UserData::Score = 7;
    Enter();
    RunFrames(5);
    ASSERT_TRUE(IsSeen("opened slots/Weapon_5"));
    EXPECT_EQ(At("opened slots")->ChildCount(), 1) << "the best of each kind";
    Click("opened slots/Weapon_5");
    RunFrames(3);
    EXPECT_FALSE(IsSeen("level window"));
    EXPECT_EQ(OnTop(), MenuType::Shop);
}

TEST_F(OpenGarage, MarksTheShopAsSoonAsSomethingIsNewThereAndNoLonger) {
    LoadWeapons({{"Weapon_5", "rifle", "LevelToOpen=1 Price=90 Currency=COINS"}},
        R"("ShopPages":{"rifles":{"category":"Guns","page":"3","table":"PlayerGuns","field":"Slot"}})");
    Currency::Coins->SetUserBalance(20);
    Enter();
    EXPECT_FALSE(IsSeen("new goods"));
    // The mark is looked at after a window has closed. The 0.6 seconds are needed because a prize
    // can't be closed right after it has opened.
    const auto isMarkedAfterAWindow = [] {
        MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::GOLD, 80});
        Run(0.6);
        PressEscape();
        return IsSeen("new goods");
    };
    // 20 + 80 = 100, enough for the price of 90. The balance is set by hand, as the window
    // presents a prize without paying it.
    Currency::Coins->SetUserBalance(100);
    EXPECT_TRUE(isMarkedAfterAWindow()) << "the gift of the day has paid for it";
    ShopNotifier::Watch(ItemLoader::GetItemList("Guns"));
    EXPECT_FALSE(isMarkedAfterAWindow()) << "he has seen it, as blueprints in the bank";
}

TEST_F(OpenGarage, PresentsAPrize) {
    AdvertisingViewer::StartInit();
    Enter();
    const int coins = Currency::Coins->GetUserBalance();
    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::GOLD, 50, {}, {}, {}, 1});
    const Ref<PanelGetPrize> panel = Scenes::FindFirst<PanelGetPrize>();
    EXPECT_TRUE(IsSeen("double"));
    panel->Close();
    RunFrames(3);
    ASSERT_TRUE(panel) << "one has to look at it first";
    EXPECT_FALSE(PanelGetPrize::PanelClick);

    // Two clicks count as one: the title goes from 50 to 100, and the balance grows by the second
    // 50 alone.
    Click("double");
    Click("double");
    RunFrames(3);
    EXPECT_EQ(Currency::Coins->GetUserBalance(), coins + 50) << "whoever opens the window has given the first ones";
    EXPECT_TRUE(TextOf("title").starts_with("100 ")) << TextOf("title");
    EXPECT_FALSE(IsSeen("double"));
    Run(6.1);
    EXPECT_FALSE(panel) << "nothing is left to do there";

    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::GOLD, 5, {}, {}, {}, 1});
    Click("double");
    RunFrames(3);
    // Comes while the window of the doubled coins is about to close by itself. That countdown must
    // not take the new prize with it.
    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::GEM, 7});
    Run(6.1);
    EXPECT_TRUE(Scenes::FindFirst<PanelGetPrize>()) << "he hasn't looked at the next prize yet";

    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::GOLD, 5, {}, {}, {}, 1});
    Scenes::FindFirst<PanelGetPrize>()->OnADSButtonClick();
    // Takes over the window while the advertisement still runs. Its reward must go to the 5 coins,
    // which makes 50 + 5 + 5 = 60, and the title must stay at 80 gems.
    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::GEM, 80});
    EXPECT_FALSE(IsSeen("double")) << "he has paid for these, and they come late";
    RunFrames(3);
    EXPECT_EQ(Currency::Coins->GetUserBalance(), coins + 60) << "the advertisement was for the coins";
    EXPECT_TRUE(TextOf("title").starts_with("80 ")) << TextOf("title");

    GameData::Load(R"({"Skins":{"skin20":{}}})");
    // He must own the skin before he can put it on. Wearing it also closes the window.
    UserSkins::Add("skin20");
    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::SKIN, 1, "skin20"});
    EXPECT_EQ(Scenes::FindFirst<FigureWidget>()->Figure()->Get<Model>()->Path(), "skin20");
    Run(0.6);
    Click("wear");
    RunFrames(3);
    EXPECT_TRUE(UserSkins::IsWorn("skin20"));
    EXPECT_FALSE(Scenes::FindFirst<PanelGetPrize>());
}

TEST_F(OpenGarage, IsWavedAtByWhoeverComesIntoTheSquadAlsoTheNextTime) {
    LoadPanelTables();
    SignInNowhere(42);
    Enter();
    // The second round admits the same player directly after he has left, with no frame between,
    // and he must wave again. His animator is looked up anew, as he may have a new figure.
    for (const bool isBack : {false, true}) {
        GroupController::Admit("7", {.userId = "7", .nickName = "Ben", .skin = "skin1", .weapon = "rifle"});
        RunFrames(1);
        const Ref<Animator> ben = At("Squad")->GetBelow<Animator>();
        ASSERT_TRUE(ben);
        EXPECT_EQ(ben->State(ben->LayerOf("Emotions")), "wave") << isBack;
        Run(5);
        GroupController::Leave("");
    }
}
