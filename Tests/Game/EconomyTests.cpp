/*
 * Money, levels, prizes and the tables of goods are tested against the game's shared static state.
 * A test usually loads its own small tables, sets the purse or the score, makes one purchase or
 * copies one panel, and then reads the same statics back. Purchases go through one function that
 * takes either a callback or a prize to hand over, and a refused one must leave the coins as they
 * were. The last tests run over the tables of the panels instead of made-up rows.
 */
#include <gmock/gmock.h>

#include "AddToPlayer.h"
#include "ArmorController.h"
#include "Benchmarks/Duels/Upgrades.h"
#include "Engine/Data/GameData.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"
#include "ExpController.h"
#include "GameDataValues.h"
#include "GameWorld.h"
#include "Heard.h"
#include "ItemKind.h"
#include "LevelAids.h"
#include "LevelController.h"
#include "Messages.h"
#include "PrizeType.h"
#include "ShopPurchaseManager.h"
#include "TestParams.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"
#include "UserSuits.h"
#include "UserWeaponExt.h"
#include "WeaponData.h"
#include "WeaponTables.h"

struct Economy : LoggedInWorld {
    // Levels and money are static and outlive the world, so they are emptied here. A later test
    // would otherwise start with this one's table of levels.
    ~Economy() override {
        LevelController::Load("[]");
        UserData::Coins = UserData::Score = 0;
    }
};

TEST_F(Economy, LevelsFollowExperience) {
    LevelController::Load(R"([{"lvl":1,"exp":0},{"lvl":2,"exp":100},{"lvl":3,"exp":300}])");
    Write("Interface/level.xml",
        R"(<panel><ExpController levelLabel="level" progressSprite="bar"/><label name="level"/><box name="bar" back="plain" width="90" height="8"/></panel>)");
    struct Case {
        int level, experience, levelAfter, experienceAfter;
        float width;
    };
    // Level 1 runs from 0 to 100 and level 2 from 100 to 300, so 50 at level 1 fills half of the
    // 90 wide bar: 45. An empty bar is still 1 wide. 350 passes both steps and is cut to 300, the
    // last threshold. A score too low for its level is raised: 50 at level 2 becomes 200, halfway
    // to level 3, which gives 45 again.
    const Case cases[] = {
        {1, 50, 1, 50, 45},
        {1, 0, 1, 0, 1},
        {1, 100, 2, 100, 1},
        {1, 350, 3, 300, 90},
        {2, 50, 2, 200, 45},
        {3, 100, 3, 300, 90},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(std::to_string(one.level) + " with " + std::to_string(one.experience));
        UserData::Level = uint8_t(one.level);
        UserData::Score = one.experience;
        const Ref<SceneObject> panel = Copy("Interface/level");
        EXPECT_EQ(UserData::Level, one.levelAfter);
        EXPECT_EQ(UserData::Score, one.experienceAfter);
        EXPECT_EQ(panel->Child("level")->Get<Label>()->Text(), std::to_string(one.levelAfter));
        // The label has its text as soon as the panel is copied, but the bar's width is read after
        // a frame.
        RunFrames(1);
        EXPECT_EQ(panel->Child("bar")->Get<Sprite>()->LocalSize().x, one.width);
        panel->DestroyNow();
    }
}

TEST_F(Economy, OnlyDevelopersChangeLevels) {
    LevelController::Load(LevelAids::CreateData());
    EXPECT_EQ(LevelController::GetCountLevels(), 15);
    LevelController::Load(R"([{"lvl":1,"exp":0},{"lvl":2,"exp":100}])");
    // The order matters: a developer's change stays in the table, so the refused attempt has to
    // come first to find the 100 still there.
    for (const bool isDeveloper : {false, true}) {
        TestParams::IsDevelopment = isDeveloper;
        LevelAids::ChangeLevelData(2, 40, 5, 1);
        EXPECT_EQ(LevelController::GetExpByLevel(2), isDeveloper ? 40 : 100);
    }
}

// No table is loaded here. The controller must then leave the score at 77 rather than cut it to a
// last level that doesn't exist.
TEST_F(Economy, WithoutATableOfLevelsNothingIsLost) {
    Write("Interface/level.xml",
        R"(<panel><ExpController levelLabel="level" progressSprite="bar"/><label name="level"/><box name="bar" back="plain" width="90" height="8"/></panel>)");
    UserData::Score = 77;
    Copy("Interface/level");
    EXPECT_EQ(UserData::Score, 77);
}

TEST_F(Economy, MoneyIsSpentWholeOrNotAtAll) {
    struct Case {
        int balance, price;
        bool isBought;
    };
    // A price equal to the balance can be paid, one coin too few can't. Prices of 0 and below are
    // refused, since paying -666 would add coins. A balance above the maximum isn't cut by a
    // purchase: MAX_COINS + 50 less 10 leaves MAX_COINS + 40.
    const Case cases[] = {
        {100, 100, true},
        {99, 100, false},
        {100, 0, false},
        {100, -666, false},
        {Currency::MAX_COINS + 50, 10, true},
    };
    for (const Case& one : cases) {
        UserData::Coins = one.balance;
        int handedOver = 0;
        // The callback counts its calls and returns the new count, which is true from the first
        // call on. Comparing the count with isBought then shows that goods are handed over once or
        // not at all.
        const auto handOver = [&] { return ++handedOver; };
        const Price price = Price::GetPrice(one.price, Currency::Coins);
        const bool isBought = ShopPurchaseManager::Buy(price, CurrencyLogCategory::BUY_GOODS, "", handOver);
        EXPECT_EQ(isBought, one.isBought) << one.price;
        EXPECT_EQ(UserData::Coins, one.isBought ? one.balance - one.price : one.balance);
        EXPECT_EQ(handedOver, one.isBought);
    }
    const Price price = Price::GetPrice(10, Currency::Coins);
    const auto buy = [&](const Prize& goods) {
        return ShopPurchaseManager::Buy(price, CurrencyLogCategory::BUY_GOODS, goods);
    };
    UserData::Coins = 100;
    const Heard<Deeds::Bought> bought;
    EXPECT_TRUE(buy({PrizeType::SKIN, "skin7"}));
    EXPECT_FALSE(buy({PrizeType::SKIN, "skin7"})) << "the button was pressed twice";
    // This listener throws while the suit is handed over. The purchase still has to count as done
    // and be paid, or he would keep the suit for nothing.
    UserSuits::Instance().OnCurrentSuitUpdate.Add([] { throw std::runtime_error("a figure fails to dress"); });
    EXPECT_TRUE(buy({PrizeType::SUIT, "Suits2"})) << "nothing is free because of that";
    EXPECT_FALSE(buy({PrizeType::UPGRADE, "Weapon_5"})) << "he has no such weapon";
    EXPECT_FALSE(buy({PrizeType::VIP_POINT, ""})) << "nobody can hand that over";
    // While the profile isn't loaded one can't tell whether he owns the skin already, so nothing
    // is sold. It is set back at once because the later checks need it.
    UserData::Profile.SetLoaded(false);
    EXPECT_FALSE(buy({PrizeType::SKIN, "skin8"})) << "who knows what he has";
    UserData::Profile.SetLoaded(true);
    // Of the six attempts so far, two succeeded at 10 each: 100 - 20 = 80.
    EXPECT_EQ(UserData::Coins, 80);
    ASSERT_EQ(bought.all.size(), 2u) << "only what was paid";
    EXPECT_EQ(bought.all[1].item + " " + std::to_string(bought.all[1].price), "Suits2 10");
    UserData::Coins = Currency::MAX_COINS;
    EXPECT_FALSE(AddToPlayer::AddCoins(1));
    // From here on the game is offline. The same skin, which he doesn't own and could pay for,
    // must now be refused and the full purse left alone.
    Options::Read({"--set", "Network=0"});
    RunFrames(1);
    EXPECT_FALSE(buy({PrizeType::SKIN, "skin8"})) << "nobody would know of it";
    EXPECT_EQ(UserData::Coins, Currency::MAX_COINS);
}

// Give refuses 400 coins when there is room for 40, and adds no part of them. ApplyReward adds
// what fits, so the purse ends at the maximum from 40 below it and from the maximum itself.
TEST_F(Economy, APrizeFillsThePurseAndWhatIsPaidForComesWhole) {
    const Prize coins{PrizeType::GOLD, "", "", 400};
    UserData::Coins = Currency::MAX_COINS - 40;
    EXPECT_FALSE(coins.Give());
    EXPECT_EQ(UserData::Coins, Currency::MAX_COINS - 40);
    for (const int before : {Currency::MAX_COINS - 40, Currency::MAX_COINS}) {
        UserData::Coins = before;
        coins.ApplyReward(CurrencyLogCategory::PRIZE_MANAGER);
        EXPECT_EQ(UserData::Coins, Currency::MAX_COINS);
    }
}

TEST_F(Economy, WhateverHasARowIsSoldAndUpgraded) {
    GameData::Load(
        R"({"PlayerGuns":{"Weapon_300":{"ItemID":"300","Slot":"1"},"Unnumbered":{"Slot":"1"}},"Armor":{"Head_Gull":{"ItemID":"300","Type":"Head"}}})");
    // The catalogs and the armor list are set up after the tables are loaded, so that the new rows
    // are known before anything is bought.
    Marrow::Legacy::Catalogs::DbCatalog::InitCatalogs();
    ArmorController::LoadArmorList();
    UserData::Coins = 100;
    std::string read;
    Messages::onShow.Add([&read](const std::string& text, float) { read = text; });
    const auto buy = [](const Prize& goods) {
        return ShopPurchaseManager::Buy(Price::GetPrice(10, Currency::Coins), CurrencyLogCategory::BUY_GOODS, goods);
    };
    for (const Prize& goods : {Prize{PrizeType::GUN, "Weapon_300"}, Prize{PrizeType::ARMOR, "Head_Gull"}}) {
        EXPECT_TRUE(buy(goods)) << goods.prizeId;
        // One upgrade after the purchase has to give level 1, so a freshly bought item starts at
        // level 0.
        EXPECT_TRUE(AddToPlayer::UpgradeItemNow(goods.prizeId)) << goods.prizeId;
        EXPECT_EQ(ItemKind::Of(goods.type).level(goods.prizeId), 1) << goods.prizeId;
    }
    EXPECT_EQ(read, "");
    // This row has no ItemID, so the purchase fails. It must show a message and cost nothing: the
    // two items before it took 20 of the 100 coins, and 80 are still there at the end.
    EXPECT_FALSE(buy({PrizeType::GUN, "Unnumbered"}));
    EXPECT_NE(read, "") << "whoever is refused is told";
    EXPECT_EQ(UserData::Coins, 80);
}

TEST_F(Economy, NobodyCarriesAWeaponThatTheTablesNoLongerHave) {
    GameData::Load(R"({"PlayerGuns":{"Weapon_1":{"Slot":"1","Currency":"FREE"},"Weapon_2":{"Slot":"1"}}})");
    // A reference to the first slot, not a copy, so the checks below see what Choose and TakeOwn
    // put there.
    const std::string& pistol = WeaponData::Instance().currentWeapons[0];
    WeaponData::Choose("Weapon_2");
    EXPECT_EQ(pistol, "Weapon_2");
    GameData::Load(R"({"PlayerGuns":{"Weapon_1":{"Slot":"1","Currency":"FREE"}}})");
    // Loading a table doesn't change the slot by itself in this test. TakeOwn looks at what he may
    // carry and falls back to the free weapon of that slot.
    WeaponData::Instance().TakeOwn();
    EXPECT_EQ(pistol, "Weapon_1");
}

TEST_F(Economy, TheShopShowsDamageInASecond) {
    // 100 damage every 0.3 seconds is about 333 a second, which the shop shows as 330; with the
    // factor 0.5 it is 165. Level 0 takes the first value of 100,200. A Rapid of 0 gives 0 instead
    // of a division by zero. Slots count from 1 in the table and from 0 in the code, so 4 becomes
    // 3 and 0 becomes -1.
    LoadWeapons({
        {"Slow", "sniper", "Slot=4 Damage=100,200 Rapid=0.3"},
        {"Broken", "sniper", "Damage=100 Rapid=0"},
        {"Better", "sniper", "Slot=0 Damage=100 Rapid=0.3 CoefShopDamage=0.5"},
    });
    EXPECT_EQ(UserWeaponExt::GetDamagePerSecondForShop("Slow", 0), 330);
    EXPECT_EQ(UserWeaponExt::GetDamagePerSecondForShop("Broken", 0), 0);
    EXPECT_EQ(UserWeaponExt::GetDamagePerSecondForShop("Better", 0), 165);
    EXPECT_EQ(WeaponData::SlotOf("Slow"), 3);
    EXPECT_EQ(WeaponData::SlotOf("Better"), -1);
}

TEST_F(Economy, EachUpgradeMakesAnItemStronger) {
    LoadPanelTables();
    const auto powerAt = &GameDataValues::GameDataGetProperty;
    for (const auto& [table, power] :
        {std::pair{"Armor", "AP"}, {"BR_Armor", "AP"}, {"PlayerGuns", "Damage"}, {"BR_Guns", "Damage"}})
        for (const std::string& item : GameData::Items(table))
            for (int level = 1; level < int(GameDataValues::GameDataGetStringArray(item, power).size()); level++)
                EXPECT_GT(powerAt(item, power, level), powerAt(item, power, level - 1)) << item << " " << level + 1;
    for (const char* table : {"PlayerGuns", "BR_Guns", "Grenades"})
        for (const std::string& weapon : GameData::Items(table))
            EXPECT_THAT(Upgrades::Unfelt(weapon), testing::IsEmpty()) << weapon;
}
