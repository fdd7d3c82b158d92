/*
 * Buys and chooses blocks in the started game, partly by calling BlockShop and partly by clicking
 * through the windows. Every test begins in the garage with 100 modules, after the data of the
 * services has arrived. Checked are prices and amounts, also after a restart, then what the
 * shelves offer, which block comes first in a battle and which balances are on the screen.
 */
#include <gmock/gmock.h>

#include <set>

#include "BalanceLabel.h"
#include "Battle.h"
#include "BlockShop.h"
#include "BuildInGameController.h"
#include "Engine/Interface/Touches.h"
#include "GameMode.h"
#include "MainScreenController.h"
#include "MapCraftPanel.h"
#include "MenuController.h"
#include "PanelUserCurrency.h"
#include "StartedGame.h"
#include "UserCraftItems.h"

// Who buys blocks. A set of the stone ones costs 8 modules each, and less together.
struct BlocksForSale : StartedGame {
    static const BlocksParamsItem& Block(int id) { return *BlocksParamsData::GetItem(id); }
    static int Modules() { return Currency::Modules->GetUserBalance(); }
    // A missing button ends only this function, not the test that called it. The three frames let
    // windows open or close before the next step.
    static void Click(const std::string& name) {
        ASSERT_TRUE(IsShown(name)) << name;
        Touches::Click(*Scenes::Find(name));
        RunFrames(3);
    }
    void SetUp() override {
        EnterGarage();
        ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
        Currency::Modules->SetUserBalance(100);
    }
};

TEST_F(BlocksForSale, AreBoughtOnceForBattlesAndAnyNumberOfTimesForMaps) {
    const int wall = 6, house = 17, ofStart = 1;
    // Five blocks at 8 modules make 40, and 25 percent off leaves 30. Once the wall is bought for
    // 8, four blocks cost 32, and 20 percent off gives 25.6, paid as 25. So the balance goes from
    // 100 to 92 and then to 67.
    const BlockShop::Blocks set = BlockShop::SetOf(Block(wall));
    EXPECT_EQ(BlockShop::PriceOf(set).Value, 30) << "25 percent less than 40";
    EXPECT_TRUE(BlockShop::Buy(Block(wall), 1));
    EXPECT_FALSE(BlockShop::Buy(Block(wall), 1)) << "the button was pressed twice";
    EXPECT_EQ(Modules(), 92);
    EXPECT_EQ(BlockShop::PercentOff(set), 20);
    EXPECT_TRUE(BlockShop::Buy(set));
    EXPECT_FALSE(BlockShop::Buy(set));
    EXPECT_EQ(Modules(), 67) << "80 percent of 32";
    // The price left out the wall he already had, yet the set adds one of it too: 1 + 1 = 2.
    EXPECT_EQ(UserCraftItems::GetCount(wall), 2) << "a set is whole";
    EXPECT_FALSE(BlockShop::Buy(Block(11), 1)) << "his level is too low for steel";

    // Coins for five houses: three are bought, and the price of two is too little for three more.
    Currency::Coins->SetUserBalance(5 * Block(house).price.Value);
    EXPECT_TRUE(BlockShop::Buy(Block(house), 3));
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 2 * Block(house).price.Value);
    EXPECT_FALSE(BlockShop::Buy(Block(house), 3));
    UserCraftItems::ChangeAmount(Block(ofStart).key, 4);
    // Gives the changed amount time to be kept before the game is killed; the counts below are
    // those of a new start.
    RunFrames(2);
    KillGame();
    EnterGarage();
    ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
    EXPECT_EQ(UserCraftItems::GetCount(house), 3);
    EXPECT_EQ(UserCraftItems::GetCount(ofStart), 5) << "what everybody has takes nothing away";
    EXPECT_EQ(UserCraftItems::GetCount(2), 1);
    // He has 3, so adding Most would go past the limit.
    EXPECT_FALSE(UserCraftItems::ChangeAmount(Block(house).key, UserCraftItems::Most)) << "the services keep no more";
}

TEST_F(BlocksForSale, LieAllOnAShelf) {
    MenuEvents::OpenMenuEvent(MenuType::Craft, std::vector<Value>{0});
    RunFrames(3);
    std::set<std::string> missing;
    // Starts with every key and strikes out those found in the scene while a tab is open. What
    // remains is on no shelf, and a failure names it.
    for (const BlocksParamsItem& block : BlocksParamsData::Items()) missing.insert(block.key);
    for (const Ref<SceneObject>& tab : Scenes::Find("tabs")->Children()) {
        Touches::Click(*tab);
        RunFrames(3);
        std::erase_if(missing, [](const std::string& key) { return bool(Scenes::Find(key)); });
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST_F(BlocksForSale, GoIntoBattleAsThePlayerChooses) {
    const auto first = [] { return BuildInGameController::GetElements()[0].id; };
    Battle::Begin(GameMode::TeamBattle);
    MainScreenController::SwitchToCraft();
    RunFrames(1);
    EXPECT_FALSE(IsShown("battle"));
    EXPECT_EQ(first(), 1);
    Click("battle blocks");
    Click("BuildElement_6");
    Click("buy one");
    EXPECT_TRUE(UserCraftItems::Has("BuildElement_6"));
    MenuEvents::CloseMenuEvent(MenuType::GetPrize);
    RunFrames(3);
    // Buying is not choosing: block 1 stays first until the block he now owns is clicked once
    // more.
    EXPECT_EQ(first(), 1);
    Click("BuildElement_6");
    EXPECT_EQ(first(), 6);
    Battle::Begin(GameMode::BattleRoyale);
    EXPECT_EQ(first(), 1) << "there all build with wood";
    MenuController::Instance->CloseAll();
    RunFrames(3);
    Click("to garage");
    EXPECT_TRUE(IsShown("battle"));
}

TEST_F(BlocksForSale, ShowWhatTheBuyerHasAndNothingElse) {
    Currency::Coins->SetUserBalance(70);
    MenuEvents::OpenMenuEvent(MenuType::Shop);
    RunFrames(3);
    // Kept for the last check: the shop has to get this same panel back after the craft windows
    // are closed.
    const Ref<PanelUserCurrency> ofShop = PanelUserCurrency::Instance();
    ASSERT_TRUE(ofShop);
    const auto seen = [] {
        std::vector<std::string> balances;
        for (const Ref<BalanceLabel>& label : Scenes::FindAll<BalanceLabel>()) balances.push_back(label->Text());
        return balances;
    };
    // Goes back from the menu opened last, so windows have to be closed in the reverse of the
    // order they were opened in.
    const auto close = [] {
        MenuController::Instance->GetOpenedMenus().back()->Back();
        RunFrames(3);
    };
    MenuEvents::OpenMenuEvent(MenuType::Craft, std::vector<Value>{0});
    RunFrames(3);
    EXPECT_THAT(seen(), testing::UnorderedElementsAre("70", "100"));
    EXPECT_FALSE(PanelUserCurrency::Instance()) << "those of the shop would show through";
    Click("BuildElement_6");
    EXPECT_THAT(seen(), testing::ElementsAre("100")) << "it costs modules";
    close();
    // Four blocks at 8 modules bring the balance from 100 to 68 and leave block 10 as the only one
    // of its set still to buy.
    for (const int block : {6, 7, 8, 9}) EXPECT_TRUE(BlockShop::Buy(Block(block), 1));
    RunFrames(3);
    Click("BuildElement_10");
    EXPECT_THAT(seen(), testing::ElementsAre("68")) << "the last one of its set is asked for in another window";
    close();
    Scenes::FindFirst<MapCraftPanel>()->OnTabClick(1);
    RunFrames(3);
    Click("BuildElement_17");
    EXPECT_THAT(seen(), testing::ElementsAre("70")) << "it costs coins";
    close();
    // The first call closed the window of the block, this one closes the craft menu, and the shop
    // is left.
    close();
    EXPECT_EQ(PanelUserCurrency::Instance(), ofShop);
}
