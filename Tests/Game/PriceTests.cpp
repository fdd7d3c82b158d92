/*
 * Checks prices from the tables to the screen: what an item or its next upgrade costs, and which
 * words and pictures a price label shows for it. The fixture loads a small table and a panel with
 * two kinds of label, and Seen gathers the texts that a player would read.
 */
#include <gtest/gtest.h>

#include "Engine/Data/GameData.h"
#include "Engine/Interface/Interface.h"
#include "GameWorld.h"
#include "PriceLabel.h"
#include "PriceObject.h"
#include "ShardsData.h"
#include "ShopItem.h"
#include "UserWeapons.h"

struct Prices : LoggedInWorld {
    Ref<PriceLabel> tag;

    Prices() {
        // Weapon_1 has one upgrade price per line, the first for level 0. Weapon_2 has a word
        // where numbers belong.
        GameData::Load(R"({"PlayerGuns":{
            "Weapon_1":{"ItemID":1,"Price":250,"Currency":"energy","UpgradePrices":"10\n20\n40","UpgradeCurrency":"COINS"},
            "Weapon_2":{"ItemID":2,"UpgradePrices":"soon"}},
            "Suits":{"Suits2":{"Price":12,"Currency":"SHARDS"}}})");
        Write("Tests/price.xml", R"(<panel><PriceTag name="tag"/><Cost name="cost" top="0"/></panel>)");
        Copy("Tests/price");
        tag = Scenes::Find("tag")->Get<PriceLabel>();
    }
    // Every text that is seen, with blanks between them.
    static std::string Seen(const std::string& panel) {
        std::string texts;
        // Labels that are switched off are left out, so a text that is merely hidden doesn't
        // count.
        for (const Ref<Label>& label : Scenes::Find(panel)->GetAllBelow<Label>(Switched::LeftOut))
            texts += (texts.empty() ? "" : " ") + label->Text();
        return texts;
    }
};

TEST_F(Prices, StandInTheTables) {
    const Price price = Price::GetPrice("Weapon_1"), inverted = Price::InvertPrice(price);
    EXPECT_EQ(price.Value, 250);
    EXPECT_EQ(price.Currency, Currency::Energy);
    EXPECT_EQ(inverted.Value, -250);
    EXPECT_FALSE(inverted.IsOnSale());
    // The level picks the line: 0 gives 10 and 2 gives 40. A level past the end, a list that is no
    // number and an unknown item all give -666.
    for (const auto& [item, level, cost] : {std::tuple{"Weapon_1", 0, 10}, {"Weapon_1", 2, 40}, {"Weapon_1", 3, -666},
             {"Weapon_2", 0, -666}, {"Weapon_3", 0, -666}})
        EXPECT_EQ(Price::GetUpgradePrice(item, level).Value, cost) << item << " " << level;

    ShopItem gun;
    gun.ItemId = "Weapon_1";
    EXPECT_EQ(gun.GetUpgradePrice().Value, 10) << "not owned yet";
    UserWeapons::Add("Weapon_1");
    // One upgrade takes it to level 1, whose price is the second line, 20.
    UserWeapons::Upgrade("Weapon_1");
    EXPECT_EQ(gun.GetUpgradePrice().Value, 20);
}

TEST_F(Prices, AreShownInTheirCurrency) {
    tag->SetPrice(Price::GetPrice("Weapon_1"));
    EXPECT_EQ(Seen("tag"), "250");
    const Ref<SceneObject> coins = tag->Object()->Child(0)->Child("coins");
    tag->SetPrice(Price::GetPrice(1200, Currency::Coins));
    const float resting = coins->Position().y;
    EXPECT_EQ(Seen("tag"), "1 200");
    // At half price both numbers are seen, the new one first: 3.5 is cut to 3. The coins then sit
    // 5 higher than beside a single price.
    tag->SetPrice(Price::GetPrice(7, Currency::Coins, 0.5f));
    EXPECT_EQ(Seen("tag"), "3 7");
    EXPECT_EQ(coins->Position().y, resting + 5);
    tag->BlockByLevel(12);
    EXPECT_EQ(Seen("tag"), "Level 12");
    tag->SetPrice(Price::GetPrice("Suits2"));
    EXPECT_EQ(Seen("tag"), "0/12");
    // With true the label says what to do next instead of counting shards; this changes once all
    // 12 are there.
    tag->SetPrice(Price::GetPrice("Suits2"), true);
    EXPECT_EQ(Seen("tag"), "Find shards");
    ShardsData::AddAmount("Suits2", 12);
    tag->SetPrice(Price::GetPrice("Suits2"), true);
    EXPECT_EQ(Seen("tag"), "Put together");
    tag->SetPrice(Price::GetPrice(1, Currency::Key));
    EXPECT_EQ(Seen("tag"), "");

    Scenes::Find("cost")->Get<PriceObject>()->SetPrice(Price::GetPrice("Weapon_1"));
    EXPECT_EQ(Seen("cost"), "250");
    // Energy is shown by the picture named gems.
    EXPECT_TRUE(Scenes::Find("cost")->Child("gems")->IsActive());
    EXPECT_FALSE(Scenes::Find("cost")->Child("coins")->IsActive());
}
