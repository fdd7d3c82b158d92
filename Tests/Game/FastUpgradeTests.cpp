/*
 * A player in a battle royale gathers steel and springs, and the tests check what he is offered to
 * craft and what his screen shows of it. The fixture loads a small table of items, starts the
 * match with a tool in his hand and copies the battle's interface. Most tests then gain resources,
 * run a frame so that the screen follows, and look for objects by name. Resources, blueprints and
 * weapons are shared singletons, which the screen and the crafting both read.
 */
#include "FastUpgrade.h"

#include "ArmorController.h"
#include "Battle.h"
#include "BattleRoyaleBoxes.h"
#include "BattleRoyaleController.h"
#include "BattleRoyaleResources.h"
#include "BlinkWhileAction.h"
#include "BlueprintController.h"
#include "CommandKeys.h"
#include "ConfigLoader.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "InterfaceController.h"
#include "InventorySlot.h"
#include "KeyInputKeeper.h"
#include "Life.h"
#include "Messages.h"
#include "ObjectTrees.h"
#include "PrizeType.h"
#include "WeaponData.h"

// A player on the island with a tool, who has steel and springs, and the screen of his battle.
struct IslandScreen : LoggedInWorld {
    IslandScreen() {
        // The costs are res1 for steel and res8 for springs. Rank 1 items can be made without a
        // blueprint, those of rank 2 need one.
        GameData::Load(R"({"BR_Guns":{
            "Pistol_1":{"Slot":"1","Rank":"1","AmmoClip":"5","AmmoMax":"20","AmmoAtStart":"10","res1":"4"}, "Pistol_2":{"Slot":"1","Rank":"2","res1":"6","res8":"1"},
            "Tool_1":{"Slot":"2","Rank":"1"}, "Tool_2":{"Slot":"2","Rank":"2","res1":"2"}, "Rifle_1":{"Slot":"3","Rank":"1","res1":"5"}},
            "BR_Armor":{"Head_Oak":{"Type":"Head","SetName":"Oak","Rank":"1","AP":"4","res1":"3"}}})");
        ConfigLoader::ConfigData["BreakingValueBar_Android"] = "1";
        Battle::Begin(GameMode::BattleRoyale);
        const auto match = Make("Match")->Add<BattleRoyaleController>();
        BattleRoyaleController::instance = match;
        match->IsActive = true;
        match->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
        Life::Mine().SetHealth(Life::Mine().mostHealth);
        ArmorController::LoadArmorList();
        WeaponData::Equip("Tool_1");
        BlueprintController::Instance().PickupItem("Tool_1");
        KeyInputKeeper::Init("");
        CommandKeys::areForBattle = true;
        // The interface comes last, after the match, the health, the armor list and the keys that
        // it reads, and gets two frames to settle.
        Copy("Interface/battle");
        Copy("UI/Battle/BattleRoyaleUI");
        RunFrames(2);
    }
    // The list holds eight amounts in the order of res1 to res8, so steel is the first and springs
    // the last.
    static void Gain(int steel, int springs = 0) {
        BattleRoyaleResources::Instance().AddResPickup({steel, 0, 0, 0, 0, 0, 0, springs});
    }
    static int Steel() {
        return BattleRoyaleResources::Instance().GetResByResType(BattleRoyaleResources::ResType::STEEL);
    }
    static bool IsThere(const char* name) { return bool(Scenes::Find(name)); }
    // Down and up get a frame each. Within one frame the key might not be noticed, and without the
    // release a second press wouldn't count as new.
    static void Press(Key key) {
        InputFeed::Press(key);
        RunFrames(1);
        InputFeed::Release(key);
        RunFrames(1);
    }
};

TEST_F(IslandScreen, TheNextItemIsWhatCanBePaidAndFillsASlotFirst) {
    struct Case {
        int steel, springs;
        std::vector<const char*> made, blueprints;
        std::string ofPistols, next;
    };
    const auto nameOf = [](const BattleRoyale::Item* item) { return item ? item->name : ""; };
    // With 3 steel he gets the helmet, with 4 the pistol, with 9 the rifle for 5. Once pistol and
    // rifle are made, the helmet for the empty slot comes before the better Pistol_2. The eighth
    // case shows the difference between the two calls: Candidate names Pistol_2 because it can be
    // paid, while Next offers nothing because its blueprint is missing. In the last case Pistol_2
    // is there, so the lesser Pistol_1 isn't offered.
    const Case cases[] = {
        {2, 0, {}, {}, "", ""},
        {3, 0, {}, {}, "", "Head_Oak"},
        {4, 0, {}, {}, "Pistol_1", "Pistol_1"},
        {9, 0, {}, {}, "Pistol_1", "Rifle_1"},
        {9, 0, {"Pistol_1"}, {"Pistol_2"}, "", "Rifle_1"},
        {9, 1, {"Pistol_1", "Rifle_1"}, {"Pistol_2"}, "Pistol_2", "Head_Oak"},
        {9, 1, {"Pistol_1", "Rifle_1", "Head_Oak"}, {"Pistol_2", "Tool_2"}, "Pistol_2", "Pistol_2"},
        {9, 1, {"Pistol_1", "Rifle_1", "Head_Oak"}, {}, "Pistol_2", ""},
        {9, 1, {"Pistol_2"}, {}, "", "Rifle_1"},
    };
    for (const Case& one : cases) {
        // The resources are emptied first, because Gain adds to what the previous case left.
        BattleRoyaleResources::Instance().InitResources();
        Gain(one.steel, one.springs);
        for (BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) {
            item.created = item.name == "Tool_1" || std::ranges::count(one.made, item.name);
            // The rank counts from 0 here and from 1 in the table, so rank 0 is the kind that
            // needs no blueprint.
            item.prints = item.level = item.rank == 0 || std::ranges::count(one.blueprints, item.name);
        }
        const std::string which = std::to_string(one.steel) + " steel, " + std::to_string(one.made.size()) + " made";
        EXPECT_EQ(nameOf(FastUpgrade::Candidate(PrizeType::GUN, 0)), one.ofPistols) << which;
        EXPECT_EQ(nameOf(FastUpgrade::Next()), one.next) << which;
    }
    // Whoever is out of the match is offered nothing, though the last case's 9 steel would still
    // pay for something.
    Life::Mine().isOver = true;
    EXPECT_FALSE(FastUpgrade::Next() || FastUpgrade::Candidate(PrizeType::GUN, 0));
}

TEST_F(IslandScreen, WhoeverBleedsIsOfferedArmorWithAHeart) {
    Gain(5);
    EXPECT_EQ(FastUpgrade::Next()->name, "Rifle_1");
    // At 40 percent of his health the helmet goes before the rifle, though both can be paid with 5
    // steel. Full health has to take the heart away again.
    Life::Mine().SetHealth(Life::Mine().mostHealth * 0.4f);
    RunFrames(1);
    EXPECT_EQ(FastUpgrade::Next()->name, "Head_Oak");
    EXPECT_TRUE(IsThere("heals"));
    Life::Mine().SetHealth(Life::Mine().mostHealth);
    RunFrames(1);
    EXPECT_FALSE(IsThere("heals"));
}

TEST_F(IslandScreen, ABarThatIsNotSeenTellsOfWhatCanBeMadeForIt) {
    Write("Test/Mark.xml", R"(<panel><SlotsPanelNotifier tex="mark" panelToWatch="ARMOR"/><box name="mark"/></panel>)");
    Copy("Test/Mark");
    // The mark object stays in the scene and is hidden by its alpha, so finding it proves nothing.
    // The frame lets the notifier see the latest resources; 3 steel is just the price of the
    // helmet.
    const auto isMarked = [] {
        RunFrames(1);
        return Scenes::Find("mark")->Get<Widget>()->Alpha() > 0;
    };
    EXPECT_FALSE(isMarked());
    Gain(3);
    EXPECT_TRUE(isMarked());
}

TEST_F(IslandScreen, WhoeverJumpsHigherOrLowerByHisArmorIsTold) {
    std::vector<std::string> told;
    Messages::onShow.Add([&](const std::string& text, float) { told.push_back(text); });
    const ArmorSet cases[] = {
        {.setHead = "Oak"},
        {.setHead = "Oak", .setLegs = "Oak"},
        {.setHead = "Oak", .setArms = "Oak", .setLegs = "Oak"},
        {.setHead = "Oak"},
    };
    // The bonus is calculated four times but only two messages may come: he is told when his jump
    // changes, not whenever he changes his armor.
    for (const ArmorSet& worn : cases) {
        ArmorController::Instance()->Wear(worn);
        ArmorController::Instance()->CalculateArmorBonus();
    }
    EXPECT_EQ(told, (std::vector{Localization::Text("armor.jumpsHigher"), Localization::Text("armor.jumpsLower")}));
}

TEST_F(IslandScreen, OnePressMakesOneItemAndPaysItOnce) {
    EXPECT_FALSE(IsThere("slot 1") || IsThere("upgrade"));
    Gain(10);
    RunFrames(1);
    EXPECT_TRUE(IsThere("slot 1") && IsThere("upgrade")) << "seen before he has it";
    // The key takes the rifle for 5 of the 10 steel. Selecting the empty pistol slot then makes
    // Pistol_1 for 4 and leaves 1. The second selection finds the pistol there and pays nothing.
    Press(Key::F);
    EXPECT_EQ(WeaponData::Instance().currentWeapons[2], "Rifle_1");
    EXPECT_EQ(Steel(), 5);
    WeaponData::onSelect(0);
    WeaponData::onSelect(0);
    EXPECT_EQ(WeaponData::Instance().currentWeapons[0], "Pistol_1") << "its number makes what isn't there";
    EXPECT_EQ(Steel(), 1);
    std::vector<std::string> told;
    Messages::onShow.Add([&](const std::string& text, float) { told.push_back(text); });
    Press(Key::F);
    EXPECT_EQ(Steel(), 1);
    EXPECT_FALSE(IsThere("upgrade"));
    Gain(99, 99);
    // The first press makes the helmet without a word. The second finds nothing that he has a
    // blueprint for, and that gives the second message.
    for (int i = 0; i < 2; i++) Press(Key::F);
    EXPECT_EQ(told, (std::vector{Localization::Text("1052"), Localization::Text("craft.nothing")}))
        << "first he lacks steel for a helmet, then the blueprint of anything better";
}

TEST_F(IslandScreen, WhoHasEverythingSeesOneArrowForWeaponsAndOneForArmor) {
    for (const char* const weapon : {"Pistol_1", "Rifle_1"}) {
        WeaponData::Equip(weapon);
        BlueprintController::Instance().PickupItem(weapon);
    }
    // With every blueprint and plenty of resources, both Pistol_2 and Tool_2 could be made. Still
    // one arrow is shown among the weapons, beside the one for armor.
    for (BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) item.prints = item.level = 1;
    Gain(99, 99);
    RunFrames(1);
    int arrows = 0;
    for (const Ref<InventorySlot>& slot : Scenes::FindAll<InventorySlot>())
        arrows += ObjectTrees::FindTransform(slot->Object(), "better")->IsActive();
    EXPECT_EQ(arrows, 2);
}

TEST_F(IslandScreen, WhatIsGainedIsSeenForAWhile) {
    // Joins the texts of the visible lines in their order. Hidden ones are skipped because the
    // lines stay as children after they have gone out.
    const auto lines = [] {
        std::string all;
        for (const Ref<SceneObject>& line : Scenes::Find("gained")->Children())
            if (line->IsActive()) all += line->GetBelow<Label>()->Text();
        return all;
    };
    Gain(2, 5);
    EXPECT_EQ(lines(), "+2+5");
    Run(1);
    // The new gain replaces the lines of the old one, so "+1" stands alone, while the total counts
    // 2 + 1 = 3. A resource he has none of isn't shown.
    Gain(1);
    RunFrames(1);
    EXPECT_EQ(lines(), "+1");
    EXPECT_EQ(Scenes::Find("STEEL")->GetBelow<Label>()->Text(), "3");
    EXPECT_FALSE(IsThere("WOOD"));
    // About three seconds after the last gain the lines are half faded, and after another 1.5 they
    // are gone.
    Run(3);
    EXPECT_NEAR(Scenes::Find("gained")->Get<Widget>()->Alpha(), 0.5f, 0.05f);
    Run(1.5);
    EXPECT_EQ(lines(), "");
}

TEST_F(IslandScreen, AMissingBlueprintIsToldOnce) {
    WeaponData::Equip("Pistol_1");
    BlueprintController::Instance().PickupItem("Pistol_1");
    // 6 steel and 1 spring would pay for Pistol_2, so the blueprint is the one thing missing.
    Gain(6, 1);
    RunFrames(1);
    EXPECT_TRUE(IsThere("no blueprint"));
    const Ref<SceneObject> weapons = Scenes::Find("SlotsGuns");
    // Hiding the weapons and showing them again must not start the hint anew, and neither may a
    // further gain after 4.5 seconds.
    for (const bool isShown : {false, true}) weapons->SetActive(isShown);
    EXPECT_FALSE(IsThere("no blueprint")) << "he has built a wall meanwhile";
    Run(4.5);
    Gain(6, 1);
    RunFrames(1);
    EXPECT_FALSE(IsThere("no blueprint"));
}

TEST_F(IslandScreen, OneSeesWhatIsLeftOfAThingOrWhatBreaksIt) {
    BattleRoyaleBoxes::onVain();
    EXPECT_TRUE(IsThere("tool") && !IsThere("life"));
    // A hit that leaves 60 of 120 fills the bar to one half and takes the place of the hint about
    // the tool. Both are gone 1.7 seconds later.
    BuildInGameDamage::onHit(120, 60, 120);
    EXPECT_TRUE(IsThere("life") && !IsThere("tool"));
    EXPECT_EQ(Scenes::Find("life")->Get<ProgressBar>()->Value(), 0.5f);
    Run(1.7);
    EXPECT_FALSE(IsThere("life") || IsThere("tool"));
    // A hit on somebody just before makes the same vain blow count as part of a fight, so it
    // brings no hint.
    Events::AddHitLabel({}, 10, false, false);
    BattleRoyaleBoxes::onVain();
    EXPECT_FALSE(IsThere("tool")) << "a stray round in a fight";
}

TEST_F(IslandScreen, ANewcomerIsShownWhatCraftsUntilHeHasDoneIt) {
    const auto blinks = [] { return Scenes::Find("can make") && Scenes::Find("can make")->Get<BlinkWhileAction>(); };
    Gain(5);
    RunFrames(1);
    EXPECT_TRUE(blinks());
    EXPECT_TRUE(IsThere("craft hint"));
    // Crafting once is what ends the lesson: the next 5 steel still show what can be made, but
    // without blinking or a hint.
    Press(Key::F);
    Run(0.5);
    Gain(5);
    RunFrames(1);
    EXPECT_TRUE(IsThere("can make") && !blinks());
    EXPECT_FALSE(IsThere("craft hint"));
    // Having crafted is remembered by account, so another account on the same machine gets the
    // lesson from the start.
    StoredSettings::OpenAccount("his sister");
    Gain(5);
    RunFrames(1);
    EXPECT_TRUE(blinks() && IsThere("craft hint")) << "she has never done it";
}

TEST_F(IslandScreen, NothingElseStandsBelowTheVictory) {
    const auto isBelow = [] { return std::pair(IsThere("craft hint"), IsThere("start message")); };
    Gain(5);
    InterfaceController::instance->Announce("The storm moves", "storm");
    RunFrames(1);
    EXPECT_EQ(isBelow(), std::pair(true, true));
    // After this both texts have to go, although the new steel would otherwise bring the hint
    // back.
    BattleRoyaleController::onObserve(1, 5);
    Gain(5);
    RunFrames(1);
    EXPECT_EQ(isBelow(), std::pair(false, false));
}
