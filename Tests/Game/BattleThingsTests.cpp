/*
 * Checks what a player carries and wears in a battle: rounds, weapons, armour and medkits.
 * BattleThings sets up a small world with its own tables, so the numbers expected in its tests
 * follow from the JSON in its constructor. Clothes starts the whole game instead and asks when a
 * change of armour takes effect and what is worn after the battle. Both work on the shared
 * ArmorController and Life::Mine, so the order of calls within a test matters.
 */
#include "AddToPlayer.h"
#include "Ammo.h"
#include "ArmorController.h"
#include "ArmorData.h"
#include "Battle.h"
#include "CarriedConsumables.h"
#include "ConsumableHealthController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Routines/LastingWork.h"
#include "GameDataValues.h"
#include "GameMode.h"
#include "Life.h"
#include "Messages.h"
#include "RelayController.h"
#include "ShopCharacter.h"
#include "StartedGame.h"
#include "UserSuits.h"
#include "WeaponData.h"

// What the player carries and wears in a battle.
struct BattleThings : LoggedInWorld {
    Ref<ArmorController> armor;
    // Slots asked for through WeaponData::onSelect, in order. They count from 0 while "Slot" in
    // the data counts from 1, so the pistol is 0 and the knife 1.
    std::vector<int> chosen;

    BattleThings() {
        GameData::Load(R"({"PlayerGuns":{
            "Pistol":{"Slot":"1","AmmoClip":"10","AmmoMax":"60","AmmoAtStart":"40"}, "Knife":{"Slot":"2"},
            "Submachine":{"Slot":"3"}, "Rifle":{"Slot":"4","AmmoClip":"30","AmmoMax":"50","AmmoAtStart":"40"}, "Launcher":{"Slot":"5"}},
            "Armor":{
            "Head_A":{"ItemID":"1","Type":"Head","SetName":"A","AP":"20"}, "Body_A":{"ItemID":"2","Type":"Body","SetName":"A","AP":"30","Bonus":"HP_0.1"},
            "Arms_A":{"ItemID":"3","Type":"Arms","SetName":"A","AP":"15","Bonus":"SPEED_0.05"}, "Legs_B":{"ItemID":"4","Type":"Legs","SetName":"B","AP":"10"},
            "Head_B":{"ItemID":"5","Type":"Head","SetName":"B","AP":"40"}},
            "Consumables":{"Consumable_2":{"ItemID":"2","id":"First-aid_1","type":"Health"}, "Consumable_3":{"ItemID":"3","id":"First-aid_2","type":"Health"},
            "Consumable_4":{"ItemID":"4","id":"First-aid_3","type":"Health"}},
            "Health":{"First-aid_1":{"IncreaseHealth":"0.5","IncreaseArmor":"0","WaitTime":"8"}, "First-aid_2":{"IncreaseHealth":"0","IncreaseArmor":"0.5","WaitTime":"8"},
            "First-aid_3":{"IncreaseHealth":"0.5","IncreaseArmor":"0.5","WaitTime":"8"}}})");
        ConfigLoader::ConfigData["StartXPAndroid"] = "100";
        armor = ArmorController::Instance();
        armor->Start(armor->Init());
        // Wear dereferences what Find returns, so the pieces have to be loaded before a test
        // begins.
        RunUntil([&] { return !ArmorController::AllArmor().empty(); });
        Life::Mine().body = Make("Player");
        WeaponData::Instance().SetEmptyInventory();
        WeaponData::onSelect.Add({armor.Get(), [this](int slot) { chosen.push_back(slot); }});
    }
    ~BattleThings() override {
        // These maps and the armour limit outlive the fixture; the next test would otherwise start
        // with the rounds of this one.
        Ammo::ammoCounts.clear();
        Ammo::clipCounts.clear();
        Life::Mine().mostArmor = 0;
    }
    // Puts the pieces on at once, where EquipArmor would wait during a battle. Nothing is taken
    // off first, and the bonuses are worked out once, after the last piece.
    void Wear(std::initializer_list<const char*> pieces) {
        for (const char* piece : pieces) armor->EquipArmorNow(*ArmorController::Find(piece));
        armor->CalculateArmorBonus();
    }
};

TEST_F(BattleThings, RoundsFillTheClipAndThenThePocket) {
    struct Case {
        int clip, pocket, added, clipAfter, pocketAfter;
    };
    // The rifle holds 30 in the clip and 50 in the pocket. With 25 and 30, adding 40 puts 5 into
    // the clip, and 30 + 35 = 65 is cut to 50. Adding 0 stands for AmmoAtStart: 40 rounds, 30 in
    // the clip and 10 in the pocket.
    for (const Case& one : {Case{10, 5, 5, 15, 5}, {25, 5, 40, 30, 40}, {25, 30, 40, 30, 50}, {0, 0, 0, 30, 10}}) {
        SetRounds("Rifle", one.clip, one.pocket);
        Ammo::AddAmmo("Rifle", one.added);
        EXPECT_EQ(Ammo::clipCounts["Rifle"], one.clipAfter) << one.added;
        EXPECT_EQ(Ammo::ammoCounts["Rifle"], one.pocketAfter) << one.added;
    }
    // Without a body the player counts as being in no battle, and the rounds added then are not to
    // be had. The knife has no AmmoClip in the data and so needs none.
    Life::Mine().body = {};
    Ammo::AddAmmo("Pistol", 5);
    EXPECT_FALSE(Ammo::HaveAmmo("Pistol")) << "he is in no battle";
    EXPECT_TRUE(Ammo::HaveAmmo("Knife"));
}

TEST_F(BattleThings, AnEmptyWeaponMakesPlaceForTheNextLighterOne) {
    // Only the pistol belongs to the slot given as the second argument: its index is 0, while the
    // launcher has 4 and the knife 1. So one choice is made, not three.
    AddToPlayer::GiveGunInBattle("Launcher", 1);
    AddToPlayer::GiveGunInBattle("Pistol", 0);
    AddToPlayer::GiveGunInBattle("Knife", 0);
    EXPECT_EQ(Ammo::clipCounts["Pistol"], 10);
    EXPECT_EQ(chosen, (std::vector{0})) << "a gun for another slot waits there";
    chosen.clear();
    // The first three all give way to the pistol, slot 0. Once the pistol has no rounds either,
    // the knife in slot 1 is chosen. The knife itself and an unknown name choose nothing, which
    // leaves four entries for six calls.
    for (const char* empty : {"Launcher", "Submachine", "Rifle", "Pistol", "Knife", "Nothing"}) {
        if (std::string(empty) == "Pistol") Ammo::clipCounts["Pistol"] = Ammo::ammoCounts["Pistol"] = 0;
        WeaponData::CheckAutoChangeWeapon(empty);
    }
    EXPECT_EQ(chosen, (std::vector{0, 0, 0, 1}));
}

TEST_F(BattleThings, PiecesOfArmorAddUp) {
    Wear({});
    EXPECT_EQ(Life::Mine().mostArmor, 0);
    EXPECT_EQ(armor->jumpCoeff, 0.8f);
    // The points are 20 + 30 + 15 + 10 = 75. HP_0.1 adds a tenth to a health of 100, and
    // SPEED_0.05 makes the speed 1.05; pieces of different sets add up as well.
    Wear({"Head_A", "Body_A", "Arms_A", "Legs_B"});
    EXPECT_EQ(Life::Mine().mostArmor, 75);
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 110);
    EXPECT_FLOAT_EQ(armor->speedCoeff, 1.05f);
    EXPECT_EQ(armor->jumpCoeff, 1.5f);
}

TEST_F(BattleThings, ArmorThatIsPickedUpIsWholeAndTheRestStaysDamaged) {
    AddToPlayer::GiveArmorInBattle("Head_A");
    EXPECT_EQ(Life::Mine().Armor(), 20) << "the first piece";
    AddToPlayer::GiveArmorInBattle("Body_A");
    EXPECT_EQ(Life::Mine().Armor(), 50);
    // Halves every piece: the head goes from 20 to 10, the body from 30 to 15. Head_B then
    // replaces Head_A and brings its full 40, so 40 + 15 = 55. "Hat" is not in the table and
    // changes nothing.
    ArmorController::ChangeCurrentPlayerArmor(0.5f);
    AddToPlayer::GiveArmorInBattle("Head_B");
    EXPECT_EQ(Life::Mine().Armor(), 55) << "40, and half of 30";
    AddToPlayer::GiveArmorInBattle("Hat");
    EXPECT_EQ(Life::Mine().Armor(), 55);
}

// Adds nothing to StartedGame. No armour table is written here, so these tests compare whole sets
// or look the points up instead of expecting fixed numbers.
struct Clothes : StartedGame {};
TEST_F(Clothes, ThatHeChoosesInBattleWaitUntilHeComesBackToLife) {
    EnterGarage();
    const Ref<ArmorController> armor = ArmorController::Instance();
    const auto equip = [&](const char* piece) { armor->EquipArmor(*ArmorController::Find(piece)); };
    EXPECT_EQ(armor->curSet(), (ArmorSet{.setBody = "Simple"})) << "a new player wears his vest";
    armor->UnEquipArmor(ArmorSlot::Body);
    AddToPlayer::AddArmor("Head_Speedy");
    // Two upgrades bring the piece to level 2, the level whose AP is looked up next.
    for (int level = 0; level < 2; level++) AddToPlayer::UpgradeItemNow("Head_Speedy");
    const float upgraded = GameDataValues::GameDataGetProperty("Head_Speedy", "AP", 2);
    EXPECT_EQ(ArmorController::Find("Head_Speedy")->armorPoints(), upgraded);
    EXPECT_EQ(armor->curSet().setHead, "Speedy");
    Battle::Begin(GameMode::Arena);
    // During a battle EquipArmor only notes the choice: curSet keeps the old head, and
    // ArmorChanged tells that something is waiting. ApplyNewSet then puts both pieces on.
    equip("Head_Football");
    equip("Legs_Football");
    EXPECT_EQ(armor->curSet().setHead, "Speedy");
    EXPECT_TRUE(armor->ArmorChanged());
    armor->ApplyNewSet();
    EXPECT_EQ(armor->GetEquippedItems().size(), 2u);
    EXPECT_GT(Life::Mine().Armor(), 0);
    Battle::End();
    // After the battle a change counts at once, so of the two pieces only the legs are left.
    armor->UnEquipArmor(ArmorSlot::Head);
    EXPECT_EQ(armor->curSet(), (ArmorSet{.setLegs = "Football"}));

    EnterGarage();  // on the next day
    EXPECT_EQ(armor->curSet(), (ArmorSet{.setLegs = "Football"}));
    EXPECT_EQ(ArmorController::Find("Head_Speedy")->armorPoints(), upgraded);
}

TEST_F(Clothes, ThatComeLateFromTheServerWaitToo) {
    EnterGarage();
    const Ref<ArmorController> armor = ArmorController::Instance();
    Battle::Begin(GameMode::Arena);
    armor->EquipArmorNow(*ArmorController::Find("Head_Speedy"));
    // From here until MayWrite is true again, his own armour counts as not yet known. The vest is
    // taken off in that gap, and this choice has to outlast the data that arrives after it.
    ServerCopy::Forget();
    armor->UnEquipArmor(ArmorSlot::Body);
    LastingWork::Start(ArmorData::LoadData());
    ASSERT_TRUE(RunUntil([&] { return ArmorData::Copy.MayWrite(); }));
    Run(0.1);
    EXPECT_EQ(armor->curSet(), (ArmorSet{.setHead = "Speedy", .setBody = "Simple"})) << "in the middle of the battle";
    // The head goes too: EquipArmorNow changed only what he wears, not what he has chosen.
    armor->ApplyNewSet();
    EXPECT_EQ(armor->curSet(), ArmorSet()) << "he had taken it off";
}

TEST_F(Clothes, AreHisOwnAgainWhenHeIsThrownOffTheIsland) {
    EnterGarage();
    AddToPlayer::AddArmor("Head_Speedy");
    Battle::Begin(GameMode::BattleRoyale);
    // In this mode he begins without his own clothes: after one find the set holds the Rafter body
    // alone, with neither the head he owns nor his vest.
    ArmorController::Instance()->BeginBattle();
    AddToPlayer::GiveArmorInBattle("Body_Rafter");
    EXPECT_EQ(ArmorController::Instance()->curSet(), (ArmorSet{.setBody = "Rafter"}));
    Battle::Leave("The line is gone.");
    RunFrames(1);
    ASSERT_TRUE(Arrives("GaragePlayer"));
    RunFrames(1);
    EXPECT_EQ(ArmorController::Instance()->curSet(), (ArmorSet{.setHead = "Speedy", .setBody = "Simple"}));
}

TEST_F(Clothes, OfTheIslandStayThereAlsoWhenHisOwnComeLate) {
    EnterGarage();
    // With the vest off, two mistakes would show at the end: clothes of the island carried home,
    // and a vest put back by the late data.
    ArmorController::Instance()->UnEquipArmor(ArmorSlot::Body);
    Battle::Begin(GameMode::BattleRoyale);
    ArmorController::Instance()->BeginBattle();
    ServerCopy::Forget();
    LastingWork::Start(ArmorData::LoadData());
    ASSERT_TRUE(RunUntil([&] { return ArmorData::Copy.MayWrite(); }));
    AddToPlayer::GiveArmorInBattle("Body_Rafter");
    Battle::Leave("The line is gone.");
    RunFrames(1);
    ASSERT_TRUE(Arrives("GaragePlayer"));
    RunFrames(1);
    EXPECT_EQ(ArmorController::Instance()->curSet(), ArmorSet()) << "he wore none";
}

TEST_F(Clothes, AreSeenInTheGarage) {
    EnterGarage();
    const auto shown = [] { return Scenes::FindFirst<ShopCharacter>()->Figure()->Get<Model>()->Path(); };
    EXPECT_EQ(shown(), "skin1");
    // Nothing chooses the suit here; adding it is enough to change the figure's model.
    UserSuits::Instance().AddSuit("Suits3");
    RunFrames(1);
    EXPECT_EQ(shown(), "ember");
}

TEST_F(BattleThings, AMedkitGivesBackWhatIsLacking) {
    constexpr int healing = 2, repair = 3, both = 4;
    struct Case {
        int kit;
        float health, armor, mostArmor, healthAfter, armorAfter;
        // Key of the text that tells why the kit was refused. Left empty, the kit has to be used,
        // so 4 of 5 remain and no text is shown.
        std::string whyNot = "";
    };
    std::string read;
    Messages::onShow.Add([&](const std::string& text, float) { read = text; });
    Life::Mine().mostHealth = 100;
    // A kit gives half of the most he can have: 30 + 50 = 80, while 70 + 50 stops at 100. The kit
    // for both is refused only if neither is lacking; with health 100 and armour 80 it is still
    // used.
    const Case cases[] = {
        {healing, 30, 0, 0, 80, 0},
        {healing, 70, 60, 0, 100, 60},
        {healing, 100, 10, 100, 100, 10, "hud.healthy"},
        {repair, 30, 40, 100, 30, 90},
        {repair, 30, 100, 100, 30, 100, "hud.armorWhole"},
        {repair, 30, 0, 0, 30, 0, "1016"},
        {both, 100, 80, 100, 100, 100},
        {both, 100, 100, 100, 100, 100, "hud.healthy"},
    };
    for (const Case& one : cases) {
        Life::Mine().SetHealth(one.health);
        Life::Mine().SetArmor(one.armor);
        Life::Mine().mostArmor = one.mostArmor;
        // Emptied first, so that each case starts with exactly five kits. The new controller has
        // no waiting time left from the case before.
        CarriedConsumables::Instance().LeaveOwn();
        CarriedConsumables::Instance().PickUp(one.kit, 5);
        ConsumableHealthController(one.kit, 0).OnButtonDown();
        EXPECT_EQ(Life::Mine().Health(), one.healthAfter) << one.kit;
        EXPECT_EQ(Life::Mine().Armor(), one.armorAfter) << one.kit;
        EXPECT_EQ(CarriedConsumables::Instance().GetAmount(one.kit), one.whyNot.empty() ? 4 : 5) << one.kit;
        // The exchange also empties the text, so a message of one case can't be taken for one of
        // the next.
        EXPECT_EQ(std::exchange(read, ""), one.whyNot.empty() ? "" : Localization::Text(one.whyNot)) << one.kit;
    }
}

TEST_F(BattleThings, WhatIsOnlyTriedIsNotUsedUp) {
    Life::Mine().mostHealth = 100;
    // How many of five kits are left after one use. In the first two modes the health rises all
    // the same, but the count stays at 5.
    const std::pair<GameMode, int> left[] = {
        {GameMode::Tutorial, 5}, {GameMode::BuilderMode, 5}, {GameMode::TeamBattle, 4}, {GameMode::Arena, 4}};
    for (const auto& [mode, owned] : left) {
        Battle::Begin(mode);
        CarriedConsumables::Instance().LeaveOwn();
        CarriedConsumables::Instance().PickUp(2, 5);
        Life::Mine().SetHealth(10);
        ConsumableHealthController(2, 0).OnButtonDown();
        EXPECT_GT(Life::Mine().Health(), 10);
        EXPECT_EQ(CarriedConsumables::Instance().GetAmount(2), owned) << int(mode);
    }
}

TEST_F(BattleThings, OneLifeHasRoomForFewMedkits) {
    Life::Mine().mostHealth = 100;
    // How many of the five presses use a kit in one life. The second press comes too early in both
    // modes. Of the three later ones DeathMatch lets one through, which makes 2, and Arena all
    // three, which makes 4.
    for (const auto& [mode, used] : {std::pair{GameMode::DeathMatch, 2}, {GameMode::Arena, 4}}) {
        Battle::Begin(mode);
        CarriedConsumables::Instance().LeaveOwn();
        CarriedConsumables::Instance().PickUp(2, 5);
        ConsumableHealthController kit(2, 0);
        const auto use = [&] {
            Life::Mine().SetHealth(10);
            kit.OnButtonDown();
        };
        use();
        use();
        EXPECT_EQ(CarriedConsumables::Instance().GetAmount(2), 4) << "it takes a while until the next one";
        for (int i = 0; i < 3; i++) {
            // Just longer than the WaitTime of 8 seconds.
            Run(8.1);
            use();
        }
        EXPECT_EQ(CarriedConsumables::Instance().GetAmount(2), 5 - used);
        // The controller counts what may still be used in this life: in DeathMatch that is 0,
        // though three kits are left.
        EXPECT_EQ(kit.GetAmount(), mode == GameMode::DeathMatch ? 0 : 1);
        // A new life ends the waiting time as well as the limit: in Arena the last kit was used
        // just before, and the next press works at once.
        AbstractConsumableController::onNewLife();
        use();
        EXPECT_EQ(CarriedConsumables::Instance().GetAmount(2), 4 - used) << "a new life";
    }
}
