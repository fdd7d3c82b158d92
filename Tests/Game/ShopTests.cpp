/*
 * Buys, upgrades and puts on goods, first through ShopItem and ItemLoader alone and later through
 * the opened shop with its slots and buttons. Shop gives the player level 30 and 5000 of each
 * currency, and the tests lower these when a purchase has to fail. ShopNotifier keeps marks for
 * new goods: CheckItemsForNotifications sets them, Watch clears them, and IsNew and IsAnyNew read
 * them. Tests with the menu run a few frames after opening or closing it, as slots, scrolling and
 * the destruction of objects need them.
 */
#include <gmock/gmock.h>

#include <set>

#include "ArmorController.h"
#include "BlueprintController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Label.h"
#include "Engine/Program/Screen.h"
#include "Events.h"
#include "GameWorld.h"
#include "InfoParameterData.h"
#include "ItemKind.h"
#include "ItemLoader.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ObjectTrees.h"
#include "OpenedGoods.h"
#include "PrizeType.h"
#include "ShopController.h"
#include "ShopDetails.h"
#include "ShopNotifier.h"
#include "ShopPage.h"
#include "TextureTexts.h"
#include "Tools/Panels/PanelFaults.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"
#include "UserEmotions.h"
#include "UserSkinsCustom.h"
#include "UserWeapons.h"

// Currencies start equal and high, so a purchase fails for lack of money only where a test takes
// some away.
struct Shop : LoggedInWorld {
    Shop() {
        LoadPanelTables();
        ArmorController::LoadArmorList();
        UserData::Level = 30;
        UserData::Coins = UserData::Energy = 5000;
        SceneObject::Make("Eyes")->Add<Camera>()->main = true;
        SceneObject::Make("Menus")->Add<MenuController>();
    }
    // The key has to be on the list of its category, as the found place is read at once. The item
    // is copied out before the list goes.
    static ShopItem Find(const std::string& category, const std::string& key) {
        const std::vector<ShopItem> items = ItemLoader::GetItemList(category);
        return *std::ranges::find(items, key, &ShopItem::ItemId);
    }
    // Counts from the 5000 of the fixture in the item's own currency. Tests that set another
    // balance can't use it.
    static int Paid(const ShopItem& item) { return 5000 - item.price.Currency->GetUserBalance(); }
};

TEST_F(Shop, SellsEachKindOnceAndPutsItOn) {
    for (const auto& [category, key] :
        {std::pair{"BattleRoyal", "Flier_3"}, {"BattleRoyal", "Trail_16"}, {"GunSets", "Garland2"}, {"Hero", "skin9"},
            {"Hero", "Emotion4"}, {"Hero", "Suits2"}, {"Guns", "Weapon_20"}}) {
        SCOPED_TRACE(key);
        const ShopItem item = Find(category, key);
        // Earlier goods in the loop may have been paid in the same currency, so only the
        // difference to this value is the price of this one.
        const int before = Paid(item);
        EXPECT_FALSE(item.IsOwned());
        EXPECT_TRUE(item.Buy());
        EXPECT_FALSE(item.Buy()) << "pressed twice";
        EXPECT_EQ(Paid(item) - before, item.price.Value);
        EXPECT_TRUE(item.IsOwned());
        // Kinds that can't be worn have no isWorn, and pass.
        EXPECT_TRUE(!item.Kind().isWorn || item.Kind().isWorn(key));
    }
    const ShopItem grenades = Find("Consumable", "Weapon_260");
    // What is used up can be bought again and again, unlike the goods above; each purchase adds
    // one full pack.
    EXPECT_TRUE(grenades.Buy() && grenades.Buy());
    EXPECT_EQ(grenades.Kind().amount("Weapon_260"), 2 * grenades.Count());
}

// In each row the first and the last good share a place and the middle one has another. All three
// are bought in this order, so the last must push out the first and leave the middle one alone.
TEST_F(Shop, TakesOffOnlyWhatIsInTheSamePlace) {
    const std::tuple<const char*, const char*, const char*, const char*> worn[] = {
        {"GunSets", "Garland2", "Garland3", "Whitewash2"}, {"BattleRoyal", "Flier_3", "Trail_16", "Flier_4"},
        {"Guns", "Weapon_20", "Weapon_2", "Weapon_21"}, {"Consumable", "Weapon_260", "First-aid_1", "Weapon_264"}};
    for (const auto& [category, first, other, second] : worn) {
        SCOPED_TRACE(first);
        for (const char* const key : {first, other, second}) EXPECT_TRUE(Find(category, key).Buy());
        EXPECT_FALSE(Find(category, first).IsWorn());
        EXPECT_TRUE(Find(category, other).IsWorn());
        EXPECT_TRUE(Find(category, second).IsWorn());
    }
    Find("GunSets", "Whitewash2").Kind().takeOff("Whitewash2");
    EXPECT_FALSE(Find("GunSets", "Whitewash2").IsWorn()) << "there is no plain one to put on in its place";
    EXPECT_TRUE(Find("GunSets", "Garland3").IsWorn());
    // A suit covers the skin, so each takes the other's turn: buying the skin takes off the suit,
    // and wearing the suit hides the skin. The skin is remembered beneath it and comes back when
    // the suit is taken off.
    ASSERT_TRUE(Find("Hero", "Suits3").Buy() && Find("Hero", "skin9").Buy());
    EXPECT_FALSE(Find("Hero", "Suits3").IsWorn()) << "it would hide the new skin";
    Find("Hero", "Suits3").Kind().wear("Suits3");
    EXPECT_FALSE(Find("Hero", "skin9").IsWorn());
    Find("Hero", "Suits3").Kind().takeOff("Suits3");
    EXPECT_TRUE(Find("Hero", "skin9").IsWorn()) << "it was still under it";
    // It is bought without being put on, so the old skin stays.
    EXPECT_TRUE(Find("Hero", "CustomSkin2").Buy());
    EXPECT_TRUE(Find("Hero", "skin9").IsWorn()) << "the new one is blank";
}

TEST_F(Shop, ShowsWhatBelongsToAFeastOnlyThen) {
    // A small table of its own with four emotions: one hidden by its rank of -1, one for each
    // feast and one for the whole year.
    GameData::Load(R"({"ShopPages":{"shop.emotes":{"category":"Hero","page":"3","table":"Emotions"}},
        "Emotions":{"Hidden":{"Rank":-1},"Halloween":{"Rank":2},"Emotion9":{"Rank":3},"Always":{"Rank":4}}})");
    // The keys are joined in the order of the list, so one comparison covers what is missing, what
    // is too much and the order by rank.
    const auto listed = [](const char* halloween, const char* winter) {
        ConfigLoader::ConfigData["EnableHelloweenItemsAndroid"] = halloween;
        ConfigLoader::ConfigData["EnableWinterItemsAndroid"] = winter;
        std::string all;
        for (const ShopItem& item : ItemLoader::GetItemList("Hero")) all += item.ItemId + " ";
        return all;
    };
    EXPECT_EQ(listed("0", "0"), "Always ");
    EXPECT_EQ(listed("1", "0"), "Halloween Always ");
    EXPECT_EQ(listed("0", "1"), "Emotion9 Always ");
    // Bought goods stay on the list even when both feasts are off.
    UserEmotions::Instance().AddEmotion("Emotion9");
    EXPECT_EQ(listed("0", "0"), "Emotion9 Always ") << "he keeps what he has bought";
}

// Three upgrades cost 40, 70 and 110, each taken from the coins at once. They are refused before
// the weapon is owned and after the third level.
TEST_F(Shop, UpgradesForTheNextPriceAndSellsNothingTooEarly) {
    const ShopItem rifle = Find("Guns", "Weapon_20");
    EXPECT_FALSE(rifle.Upgrade()) << "he doesn't have it";
    ASSERT_TRUE(rifle.Buy());
    for (const int price : {40, 70, 110}) {
        const int before = UserData::Coins;
        EXPECT_TRUE(rifle.Upgrade());
        EXPECT_EQ(before - UserData::Coins, price);
    }
    EXPECT_FALSE(rifle.Upgrade()) << "there is no fourth one";
    EXPECT_EQ(UserWeapons::LevelOf("Weapon_20"), 3);
    EXPECT_TRUE(Find("Guns", "Weapon_23").Upgrade()) << "everybody has it";
    EXPECT_EQ(UserWeapons::LevelOf("Weapon_23"), 1);
    EXPECT_TRUE(rifle.IsWorn());
    // Only the level changes for the last purchase, and the weapon must not be given in spite of
    // it.
    UserData::Level = 2;
    EXPECT_FALSE(Find("Guns", "Weapon_24").Buy());
    EXPECT_FALSE(UserWeapons::Has("Weapon_24"));
}

// Nine steps are looked at, from level 1 to 2 up to 9 to 10. Each must open a gun and at least
// three goods in all.
TEST_F(Shop, HasAWeaponMoreWithEachOfTheFirstLevels) {
    for (int level = 2; level <= 10; level++) {
        const std::vector<OpenedGoods::Good> opened = OpenedGoods::Of(level - 1, level, 4);
        EXPECT_TRUE(std::ranges::any_of(opened, [](const auto& good) { return good.item.Type == PrizeType::GUN; }))
            << level;
        EXPECT_GE(opened.size(), 3u) << level;
    }
}

// A mark needs a good that can be paid at the moment of the check, so the coins are set to the
// exact price of the cheap one first.
TEST_F(Shop, MarksWhatIsNewUntilItWasSeen) {
    UserData::Level = 4;
    const ShopItem cheap = Find("Hero", "Emotion4"), dear = Find("Hero", "Emotion5");
    UserData::Coins = cheap.price.Value;
    UserData::Energy = 0;
    ShopNotifier::CheckItemsForNotifications();
    EXPECT_TRUE(ShopNotifier::IsNew(cheap));
    EXPECT_FALSE(ShopNotifier::IsNew(dear));
    EXPECT_TRUE(ShopNotifier::IsAnyNew("Hero"));
    // The mark itself remains, but the call for the category also looks at the present balance.
    UserData::Coins = 0;
    EXPECT_FALSE(ShopNotifier::IsAnyNew("Hero")) << "nobody is called for what he can't pay any more";
    UserData::Coins = cheap.price.Value;
    // The dear one is on this list too. As it was out of reach then, being watched doesn't use up
    // its mark, and it gets one when the coins suffice.
    ShopNotifier::Watch(ItemLoader::GetItemList("Hero"));
    EXPECT_FALSE(ShopNotifier::IsAnyNew("Hero"));
    UserData::Coins = dear.price.Value;
    ShopNotifier::CheckItemsForNotifications();
    EXPECT_FALSE(ShopNotifier::IsNew(cheap));
    EXPECT_TRUE(ShopNotifier::IsNew(dear)) << "he couldn't have bought it then";
    ASSERT_TRUE(dear.Buy());
    EXPECT_FALSE(ShopNotifier::IsNew(dear));
}

// Much lies below the window or behind "All".
TEST_F(Shop, OnlyWhatWasInTheWindowIsNoLongerNew) {
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Armor"});
    const Ref<ShopController> shop = ShopController::instance;
    // Slots count as seen only after frames in which they lay in the window.
    RunFrames(3);
    shop->OnCategoryChose("Consumable");
    // The five best may be replaced by others once they were seen, so the marks are set anew
    // before they are read.
    ShopNotifier::CheckItemsForNotifications();
    EXPECT_TRUE(ShopNotifier::IsAnyNew("Armor")) << "there is more than he has seen";
    shop->OnCategoryChose("Armor");
    // Taken from the first view of the category. A marked item without a slot there would call the
    // player to something he can't find.
    std::set<std::string> onShelves;
    for (const Ref<ShopSlot>& slot : shop->Object()->GetAllBelow<ShopSlot>(Switched::LeftOut))
        onShelves.insert(slot->Item().ItemId);
    for (const ShopItem& item : ItemLoader::GetItemList("Armor"))
        if (ShopNotifier::IsNew(item))
            EXPECT_TRUE(onShelves.contains(item.ItemId)) << item.ItemId << " is new, so it must be found";
}

// The shop must scroll by itself to the shelf with the new item. Emotions lie far down in their
// category, so the list has to move by more than 100, while skins are at its top and need no
// movement.
TEST_F(Shop, OpensWhereSomethingIsNewAlsoOnTheLastShelf) {
    const auto openWithNew = [](PrizeType type) {
        // All marks and memories are dropped, and then everything but the given type is watched,
        // which leaves that type alone to be new.
        StoredSettings::Account().DeleteAll();
        for (const std::string& category : ItemLoader::Categories()) {
            std::vector<ShopItem> seen = ItemLoader::GetItemList(category);
            std::erase_if(seen, [type](const ShopItem& item) { return item.Type == type; });
            ShopNotifier::Watch(seen);
        }
        MenuEvents::OpenMenuEvent(MenuType::Shop, {"Hero"});
        RunFrames(3);
        const Ref<SceneObject> shop = ShopController::instance->Object();
        const auto isSeen = [](const Ref<ShopSlot>& slot) {
            const Ref<SceneObject> object = slot->Object();
            // Being on a shelf isn't enough; the slot must lie in the visible part of the panel.
            return ShopNotifier::IsNew(slot->Item()) && object->Get<Widget>()->ItsPanel()->Shows(object->Position());
        };
        EXPECT_TRUE(std::ranges::any_of(shop->GetAllBelow<ShopSlot>(), isSeen));
        const float position = shop->GetBelow<ScrollView>()->Position().y;
        MenuController::Instance->CloseAll();
        // The old shop has to be gone before the next call opens one, or its slots would be looked
        // at again.
        RunFrames(3);
        return position;
    };
    EXPECT_GT(openWithNew(PrizeType::EMOTION), 100);
    EXPECT_EQ(openWithNew(PrizeType::SKIN), 0);
}

// Or it would seem to be gone.
TEST_F(Shop, ShowsAtOnceWhatHeHasAndDoesntWear) {
    // The second purchase takes off the first, so skin9 is owned but not worn, and both still need
    // a place among the four.
    for (const char* const key : {"skin9", "skin10"}) ASSERT_TRUE(Find("Hero", key).Buy());
    std::vector<std::string> best;
    for (const ShopItem& item : ItemLoader::PickBest(ItemLoader::GetPage("Hero", "1"), 4)) best.push_back(item.ItemId);
    EXPECT_THAT(best, testing::IsSupersetOf({"skin9", "skin10"}));
}

// Also where the next upgrade brings something else.
TEST_F(Shop, TellsPowerRateAndRangeOfEachWeapon) {
    for (const std::string& weapon : GameData::Items("PlayerGuns")) {
        // Some weapons belong to everybody from the beginning and are not added twice.
        if (!UserWeapons::Has(weapon)) UserWeapons::Add(weapon);
        std::set<std::string> told;
        for (const InfoParameterData& value : InfoParameterData::Of(ShopItem(PrizeType::GUN, weapon)))
            told.insert(value.LocalizationKey);
        EXPECT_TRUE(told.contains("Power") && told.contains("Rapid")) << weapon;
    }
}

// At most five goods are marked at a time, however many could be bought. New marks come only when
// old ones have been seen.
TEST_F(Shop, MarksOnlyTheBestOfMuch) {
    const auto count = [] {
        int marked = 0;
        for (const std::string& category : ItemLoader::Categories())
            for (const ShopItem& item : ItemLoader::GetItemList(category))
                marked += item.Type != PrizeType::BR_PRINT_PACK && ShopNotifier::IsNew(item);
        return marked;
    };
    UserData::Level = 3;
    ShopNotifier::CheckItemsForNotifications();
    EXPECT_EQ(count(), 5);
    UserData::Level = 30;
    ShopNotifier::CheckItemsForNotifications();
    EXPECT_EQ(count(), 5) << "better things came before he looked";
    int told = 0;
    for (const std::string& category : ItemLoader::Categories()) {
        // Adds up the marks before each category is watched. As watching makes room for others,
        // the sum passes five, and after the last category nothing may be left.
        told += count();
        ShopNotifier::Watch(ItemLoader::GetItemList(category));
        ShopNotifier::CheckItemsForNotifications();
    }
    EXPECT_GT(told, 5) << "the rest comes when he has seen the best";
    EXPECT_EQ(count(), 0);
}

// Each category leads to its pages, each page to its items, and back again.
TEST_F(Shop, ShowsEveryItemAndLeadsBack) {
    // The shop is opened deep inside, on a page, so the first count is that of the whole table of
    // emotions.
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Hero", "3"});
    const Ref<ShopController> shop = ShopController::instance;
    RunFrames(1);
    const auto slots = [&] { return shop->Object()->GetAllBelow<ShopSlot>(Switched::LeftOut).size(); };
    EXPECT_EQ(slots(), GameData::Items("Emotions").size());
    for (const std::string& category : ItemLoader::Categories()) {
        // Counts the items of each page, to be compared with its slots.
        std::map<std::string, size_t> pages;
        for (const ShopItem& item : ItemLoader::GetItemList(category)) pages[item.ShopCategory]++;
        size_t best = 0;
        for (const auto& [page, count] : pages) {
            // The view of a category shows only a part of each page, as many as RoomFor allows, so
            // its slots must be the sum of these parts.
            best += ShopPage::RoomFor(count);
            if (page == "Blueprints") continue;  // the bank has them
            shop->OnCategoryChose(category);
            shop->OnPageChange(page);
            EXPECT_EQ(slots(), count) << category << " " << page;
        }
        // From a page this leads to its category; from the category, further below, it closes the
        // shop.
        shop->Back();
        EXPECT_EQ(slots(), best) << category;
    }
    shop->Back();
    RunFrames(3);
    // The reference turns false when its object is destroyed.
    EXPECT_FALSE(shop);
    EXPECT_TRUE(Camera::Main()) << "the garage is seen again";
}

// A page begins at its top, and going back restores the 150 that the category was scrolled by. It
// is checked before any frame has run, as a frame at the top would be seen as a flash, and again
// later, when the layout could have moved it.
TEST_F(Shop, LeadsBackToWhereHeWasWithoutShowingTheTop) {
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Hero"});
    RunFrames(2);
    const Ref<ShopController> shop = ShopController::instance;
    const Ref<ScrollView> list = Scenes::FindFirst<ShopSlot>()->Object()->GetAbove<ScrollView>();
    list->SetPosition({0, 150});
    shop->OnPageChange("1");
    EXPECT_EQ(list->Position(), Vector2());
    RunFrames(2);
    shop->Back();
    EXPECT_EQ(list->Position(), Vector2(0, 150));
    RunFrames(2);
    EXPECT_EQ(list->Position(), Vector2(0, 150));
}

// The second press of a double click would take off what the first one has bought.
TEST_F(Shop, BuysOnceHoweverFastOnePresses) {
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Hero", "4"});
    const Ref<SceneObject> shop = ShopController::instance->Object();
    const auto press = [&](const char* name) { ObjectTrees::FindTransform(shop, name)->Get<Button>()->Click(); };
    press("Suits2");
    press("buy");
    // Comes in the same moment as the purchase and must be ignored. After a second the same press
    // is meant and takes the suit off.
    press("equip");
    EXPECT_TRUE(Find("Hero", "Suits2").IsWorn());
    Run(1);
    press("equip");
    EXPECT_FALSE(Find("Hero", "Suits2").IsWorn());
    // The pause after a press must not go over to another item, so this one is bought without
    // waiting.
    press("Suits3");
    press("buy");
    EXPECT_TRUE(Find("Hero", "Suits3").IsOwned()) << "it has had no press yet";
}

// One finger goes down on the buy button for the first suit, another chooses the second suit, and
// then the first is lifted. Neither suit may be bought; a whole tap afterwards buys the one now
// shown.
TEST_F(Shop, APressIsForTheItemThatWasThereThen) {
    Screen::SetSize(1280, 720);
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Hero", "4"});
    RunFrames(5);
    const auto move = [](int finger, TouchPhase phase, const char* name) {
        // Looked up for every move, as the button may have another place once another item is
        // shown.
        const Ref<SceneObject> button = ObjectTrees::FindTransform(ShopController::instance->Object(), name);
        InputFeed::MoveFinger(finger, phase, InterfaceRoot::Above(*button).ToPixels(button->Position()));
        RunFrames(2);
    };
    const auto tap = [&](const char* name) {
        move(2, TouchPhase::Began, name);
        move(2, TouchPhase::Ended, name);
    };
    tap("Suits2");
    move(1, TouchPhase::Began, "buy");
    tap("Suits3");
    move(1, TouchPhase::Ended, "buy");
    EXPECT_FALSE(Find("Hero", "Suits2").IsOwned() || Find("Hero", "Suits3").IsOwned());
    tap("buy");
    EXPECT_TRUE(Find("Hero", "Suits3").IsOwned());
}

// The emphasized button follows the state of the skin: a blank one is to be painted, a painted one
// to be worn, and one that is worn may be painted again.
TEST_F(Shop, CallsToPaintASkinAndThenToWearIt) {
    UserSkinsCustom::AddBlankSkin("CustomSkin2");
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Hero", "2", "CustomSkin2"});
    const auto find = [](const char* name) {
        return ObjectTrees::FindTransform(ShopController::instance->Object(), name)->Get<Button>();
    };
    // Both names are joined, so the comparison fails also when both buttons are emphasized or none
    // is.
    const auto calls = [&] {
        std::string names;
        for (const char* const name : {"equip", "paint"})
            if (find(name)->Kind() == "primary") names += name;
        return names;
    };
    RunFrames(2);
    EXPECT_EQ(calls(), "paint");
    UserSkinsCustom::AddSkin("CustomSkin2", TextureTexts::ConvertTextureToString(Texture(128, 64, Color::Black)));
    // Tells the open shop about the new picture. No frame runs before the next check, so the
    // buttons have to change during this call.
    Events::CustomSkinUpdate();
    EXPECT_EQ(calls(), "equip");
    find("equip")->Click();
    EXPECT_TRUE(Find("Hero", "CustomSkin2").IsWorn());
    EXPECT_EQ(calls(), "paint");
}

TEST_F(Shop, TellsThatArmorGoesOverWhatIsTriedOn) {
    MenuEvents::OpenMenuEvent(MenuType::Shop);
    // Gives an empty text also when the label is absent or switched off, so the cases can be
    // compared alike.
    const auto told = [](const char* key) {
        ShopController::instance->Object()->GetBelow<ShopDetails>()->Show(Find("Hero", key));
        const Ref<SceneObject> text = Scenes::Find("ability text");
        return text && text->IsActive() ? text->Get<Label>()->Text() : "";
    };
    EXPECT_EQ(told("Suits2") + told("skin9"), "");
    // From now on armor covers the body, which matters for suits and skins but not for an emotion.
    ASSERT_TRUE(Find("Armor", "Body_Guardian").Buy());
    const std::string over = Localization::Text("shop.underArmor");
    EXPECT_EQ(told("Suits2"), over);
    EXPECT_EQ(told("skin9"), over);
    EXPECT_EQ(told("Emotion4"), "");
}

// On the narrowest pane, where words are cut first.
TEST_F(Shop, HasRoomForWhatItSaysOfEachItem) {
    Screen::SetSize(960, 720);
    ASSERT_TRUE(Find("Armor", "Body_Guardian").Buy());  // more is said to whoever wears it
    MenuEvents::OpenMenuEvent(MenuType::Shop);
    const Ref<ShopController> shop = ShopController::instance;
    // Faults are gathered to the end, so one failure names all the items concerned.
    std::set<std::string> faults;
    const auto look = [&](const ShopItem& item) {
        if (item.Type == PrizeType::BR_PRINT_PACK) return;  // the bank has them
        shop->Object()->GetBelow<ShopDetails>()->Show(item);
        RunFrames(1);
        // Other panels may have faults of their own; only those of the description count here.
        for (const std::string& fault : PanelFaults::Find())
            if (fault.starts_with("details")) faults.insert(item.ItemId + ": " + fault);
    };
    // Word lengths differ between languages, so each item is shown in all of them. One frame for
    // each lets the layout follow the text.
    for (const std::string& language : Localization::Languages()) {
        Localization::SetLanguage(language);
        for (const std::string& category : ItemLoader::Categories()) {
            shop->OnCategoryChose(category);
            for (const ShopItem& item : ItemLoader::GetItemList(category)) look(item);
        }
    }
    EXPECT_THAT(faults, testing::IsEmpty());
}

// A third argument leads directly to an item on its page. The names of all chosen slots are
// joined, so an old choice left beside the new one would show as well.
TEST_F(Shop, LeadsToAnItemAndFromThereByTheArrows) {
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Hero", "3", "Emotion5"});
    const auto chosen = [] {
        std::string names;
        for (const Ref<ShopSlot>& slot : Scenes::FindAll<ShopSlot>())
            if (slot->Object()->Get<Button>()->IsChosen()) names += slot->Item().ItemId;
        return names;
    };
    RunFrames(2);
    EXPECT_EQ(chosen(), "Emotion5");
    InputFeed::Press(Key::RightArrow);
    RunFrames(2);
    EXPECT_EQ(chosen(), "Emotion6");
}

// The page asked for doesn't exist in either case, and the shop must still show some slots instead
// of an empty window.
TEST_F(Shop, OpensWithGoodsWhateverIsAskedFor) {
    for (const char* const category : {"Special", "GunSets"}) {
        MenuEvents::OpenMenuEvent(MenuType::Shop, {category, "of old"});
        EXPECT_FALSE(Scenes::FindAll<ShopSlot>().empty()) << category;
        MenuEvents::CloseMenuEvent(MenuType::Shop);
        // Lets the closed menu go before the next one is opened.
        RunFrames(3);
    }
    MenuEvents::OpenMenuEvent(MenuType::Shop, {"Consumable", "5", "Weapon_260"});
    EXPECT_TRUE(Scenes::Find("item")->Get<Label>()->Text().ends_with("×3")) << "one pays for three";
}
