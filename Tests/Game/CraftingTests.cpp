/*
 * Runs the crafting rules of a battle royale match against a small table: which item may be made
 * with what he has, how blueprints raise levels, how charms get onto weapons, and how the panel
 * offers the items during a match. The fixture loads the tables and the upgrade prices. The
 * controllers are shared instances, so tests drop the created items and set the resources to exact
 * amounts before they look. The two tests of the panel also begin an offline match and open the
 * menu through its event.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GunSetManager.h"
#include "Heard.h"
#include "KeyInputKeeper.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "WeaponData.h"

using BattleRoyale::Item;

// Three pistols, each a better one, a rifle, a helmet, and the hatchet that everybody has.
struct Crafting : LoggedInWorld {
    BlueprintController& all;

    // LoadTables is static because it runs while the members are still being set up. It fills the
    // tables and prices first and only then asks for the controller.
    Crafting() : all(LoadTables()) { WeaponData::Instance().SetEmptyInventory(); }
    static BlueprintController& LoadTables() {
        GameData::Load(R"({"BR_Guns":{
            "P1":{"Slot":"1","Rank":"1","Damage":"10\n11\n12","AmmoAtStart":"40","res1":"4"},
            "P2":{"Slot":"1","Rank":"2","Damage":"10\n11\n12","AmmoAtStart":"40","res1":"7","res3":"2"},
            "P3":{"Slot":"1","Rank":"3","Damage":"10\n11\n12","AmmoAtStart":"40","res1":"9"},
            "Rifle":{"Slot":"3","Rank":"1","Damage":"9","res1":"50"},
            "Hatchet":{"Slot":"2","Rank":"1","Damage":"30"}},
            "BR_Armor":{"Head_A":{"Type":"Head","SetName":"A","Rank":"1","AP":"4\n5","res1":"3"}},
            "BR_GunSets":{"Brass0":{"ID":"10","Slot":"0"}, "Brass1":{"ID":"11","Slot":"1"}, "Garland0":{"ID":"5","Slot":"0"}}})");
        // The first upgrade costs 2 blueprints, the second 4.
        ConfigLoader::ConfigData = {{"BR_UpgradePrints1Android", "2"}, {"BR_UpgradePrints2Android", "4"}};
        return BlueprintController::Instance();
    }
    Item& Of(const char* name) const { return *all.Find(name); }
    // Sets the amounts instead of adding to them: the stock is reset first, so a case with 1
    // rubber isn't helped by the 9 of the case before. The arguments match res1 and res3 of the
    // tables.
    static void Have(int steel, int rubber) {
        BattleRoyaleResources::Instance().InitResources();
        BattleRoyaleResources::Instance().AddResPickup({steel, 0, rubber});
    }
    static int Steel() {
        return BattleRoyaleResources::Instance().GetResByResType(BattleRoyaleResources::ResType::STEEL);
    }
    static void BeginMatch() {
        Battle::Begin(GameMode::BattleRoyale);
        Relay::SetOffline(true);
        Make("Match")->Add<BattleController>();
        RunFrames(1);
        // Switched on by hand, together with the fighting state below, so no test has to wait for
        // a warm-up. The frame before lets the controllers start.
        BattleController::GetController()->IsActive = true;
        BattleRoyaleController::instance->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
    }
};

TEST_F(Crafting, GoesFromRankToRank) {
    // The cases keep the reasons for a refusal apart. P1 costs 4 steel, so 3 is short and 4 is
    // just enough, and with P2 in hand the lesser P1 is closed. P2 wants P1 first, then 7 steel
    // and 2 rubber. The helmet is open next to a P3, since weapons and armor have ranks of their
    // own.
    const struct {
        const char* item;
        std::vector<const char*> created;
        int steel, rubber;
        bool isReady;
    } cases[] = {
        {"P1", {}, 3, 0, false},
        {"P1", {}, 4, 0, true},
        {"P1", {"P1"}, 9, 9, false},
        {"P1", {"P2"}, 9, 9, false},
        {"P2", {}, 9, 9, false},
        {"P2", {"P1"}, 9, 1, false},
        {"P2", {"P1"}, 7, 2, true},
        {"P3", {"P1", "P2"}, 9, 0, false},
        {"Hatchet", {}, 99, 99, false},
        {"Head_A", {"P3"}, 3, 0, true},
    };
    // P2 gets a blueprint and P3 doesn't, so P3 stays closed even with its full price of 9 steel
    // and both lower ranks made.
    Of("P2").GetOnePrint();
    for (const auto& [item, created, steel, rubber, isReady] : cases) {
        all.ForgetCreated();
        for (const char* one : created) all.PickupItem(one);
        Have(steel, rubber);
        EXPECT_EQ(Of(item).ReadyForCreate(), isReady)
            << item << " with " << created.size() << " others, " << steel << " steel, " << rubber << " rubber";
    }
}

TEST_F(Crafting, BlueprintsPayForEachLevelOnce) {
    Item& pistol = Of("P1");
    const Heard<Deeds::Upgraded> upgraded;
    EXPECT_FALSE(pistol.Upgrade()) << "one is too few";
    pistol.GetOnePrint();
    EXPECT_TRUE(pistol.Upgrade());
    EXPECT_FALSE(pistol.Upgrade());
    // The upgrade has spent both blueprints, which is why the second call fails.
    EXPECT_EQ(std::pair(pistol.level, pistol.prints), std::pair(2, 0));
    // Of three calls one succeeded, and only that one is told.
    ASSERT_EQ(upgraded.all.size(), 1u);
    EXPECT_EQ(upgraded.all[0].level, 2);
    all.ApplyReward({4, &pistol});
    EXPECT_TRUE(pistol.prints >= pistol.MaxPrints() && pistol.Upgrade());
    EXPECT_TRUE(pistol.isFullyUpgraded());
    all.ApplyReward({4, &pistol});
    // Blueprints still pile up at the top level, and the next price is 0. Comparing 4 with 0 alone
    // would allow one more upgrade.
    EXPECT_FALSE(pistol.MayUpgrade()) << "there is no more";
    EXPECT_EQ(std::pair(pistol.prints, pistol.NextUpgradePrintsCount()), std::pair(4, 0));
}

TEST_F(Crafting, ASetHangsOnWeaponsOfItsSlotOnceHeOwnsIt) {
    const Ref<SceneObject> pistol = Make("P1"), hatchet = Make("Hatchet");
    for (const Ref<SceneObject>& weapon : {pistol, hatchet}) SceneObject::Make("Charm", weapon);
    // Dresses both weapons anew on each call and then lists the models on objects named Charm, so
    // a second call also shows whether dressing repeats itself.
    const auto look = [&] {
        std::vector<std::string> seen;
        for (const Ref<SceneObject>& weapon : {pistol, hatchet}) {
            GunSetManager::Dress(Relay::LocalPlayer(), weapon);
            for (const Ref<Model>& charm : weapon->GetAllBelow<Model>())
                if (charm->Object()->Name() == "Charm") seen.push_back(weapon->Name() + " " + charm->Path());
        }
        return seen;
    };
    GunSetManager::EquipGunSet(10);
    EXPECT_THAT(look(), testing::IsEmpty());
    PrizeManager::GetReward(PrizeType::BR_GUN_SET, "Brass0", 1, CurrencyLogCategory::CHEST);
    EXPECT_TRUE(PrizeManager::CheckWeHaveThis(PrizeType::BR_GUN_SET, "Brass0"));
    // Slots of charms count from 0 and those of weapons from 1, so Brass0 belongs to the pistol in
    // slot 1. The hatchet in slot 2 stays bare.
    EXPECT_THAT(look(), testing::ElementsAre("P1 Brass0"));
    EXPECT_THAT(look(), testing::ElementsAre("P1 Brass0")) << "not a second one";
    Events::OnScopeActivated(true);
    // The charm is hidden behind the scope and not removed: the search still finds it.
    EXPECT_FALSE(pistol->GetBelow<Model>()->Object()->IsActive());
}

TEST_F(Crafting, ThumbsGoOnBesideThePanel) {
    // A static setting, so the last line puts it back. The checks between are EXPECTs, which go on
    // after a failure, so that line is still reached.
    Input::SetPhoneLike(true);
    Make("Menus")->Add<MenuController>();
    BeginMatch();
    MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
    RunFrames(2);
    // Touches are asked for in pixels, so the position of a widget is converted by the interface
    // root above it.
    const auto placeOf = [](const char* name) {
        return InterfaceRoot::Above(*Scenes::Find(name)).ToPixels(Scenes::Find(name)->Position());
    };
    EXPECT_FALSE(Touches::OnPanelsAt({300, 300})) << "there is the stick";
    EXPECT_TRUE(Touches::OnPanelsAt(placeOf("title"))) << "pause lies behind it";
    EXPECT_TRUE(Touches::OnPanelsAt(placeOf("window")));
    Input::SetPhoneLike(false);
}

TEST_F(Crafting, APanelAtTheSideMakesWhatCanBeMadeWithOnePress) {
    // The end of the test presses the key bound to Craft, so the bindings have to be set up.
    KeyInputKeeper::Init("");
    Make("Menus")->Add<MenuController>();
    BeginMatch();
    all.ForgetCreated();
    // P1 costs 4 of the 8 steel. The 4 left are too few for P2 at 7 or the rifle at 50, but enough
    // for the helmet at 3 on the other tab.
    Have(8, 0);
    RunFrames(1);
    MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
    RunFrames(2);
    // Looked up afresh each time, since the button goes away when there is nothing to make.
    const auto make = [] { return Scenes::Find("make")->Get<Button>(); };
    EXPECT_TRUE(MenuController::LetsWalk());
    Write("Test/messages.xml", "<panel><Messages/></panel>");
    Copy("Test/messages");
    Messages::Show("Not enough materials. Break a few crates.", 1);
    Run(0.5);
    EXPECT_LT(Scenes::Find("toast frame")->Get<Widget>()->WorldCorners()[2].x,
        Scenes::Find("window")->Get<Widget>()->WorldCorners()[0].x)
        << "beside it";
    make()->Click();
    EXPECT_TRUE(Of("P1").created);
    EXPECT_EQ(WeaponData::Instance().currentWeapons[0], "P1");
    EXPECT_EQ(Steel(), 4);
    EXPECT_FALSE(Scenes::Find("make")) << "it is there, and nothing else can be made";

    Scenes::Find("armor tab")->Get<Button>()->Click();
    EXPECT_EQ(make()->State(), ButtonState::Normal);
    Of("Head_A").prints = 0;
    BlueprintController::onChanged();
    EXPECT_EQ(make()->State(), ButtonState::Normal) << "upgrades took the blueprints, not the item";
    Have(2, 0);
    // The helmet needs 3 steel. Neither onChanged nor a frame comes in between, so the button has
    // to follow the stock without them.
    EXPECT_EQ(make()->State(), ButtonState::Disabled);

    all.PickupItem("P1");
    Of("P2").level = 1;
    Have(60, 9);
    Scenes::Find("weapons tab")->Get<Button>()->Click();
    make()->Click();
    // The rifle takes 50 of the 60 steel. The 10 left and the 9 rubber would still pay for P2, so
    // one press makes one item.
    EXPECT_TRUE(Of("Rifle").created && !Of("P2").created) << "as with one press of the key";

    InputFeed::Press(KeyInputKeeper::GetKeyCode("Craft"));
    RunFrames(3);
    InputFeed::Release(KeyInputKeeper::GetKeyCode("Craft"));
    EXPECT_FALSE(MenuController::IsAnyOpened());
}
