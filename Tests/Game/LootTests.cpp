/*
 * Checks the loot of a battle royale: when an item is taken, what the dead leave, how places are
 * filled and how several games keep the same things. LootTests puts one player on a floor offline,
 * and its Take lays an item where he stands and looks whether it is gone after a few frames.
 * SharedLoot adds a lobby with a second game, anna, whose calls are made by hand; JoinAnna brings
 * both into one room and AnnaComes adds her body. The upper bits of a thing's number name the
 * actor that made it, so hers start at 1 << 16.
 */
#include <gmock/gmock.h>

#include "Ammo.h"
#include "ArmorController.h"
#include "BallKeeper.h"
#include "Battle.h"
#include "BattleRoyaleBoxes.h"
#include "BattleRoyaleResources.h"
#include "BattleRoyaleTimer.h"
#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "DamageGetter.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Arguments.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GunSetManager.h"
#include "GunSetTemplate.h"
#include "Heard.h"
#include "Life.h"
#include "LootController.h"
#include "Messages.h"
#include "PickupHolder.h"
#include "PlayerManager_2.h"
#include "PlayerStream.h"
#include "PlayerSuit.h"
#include "StartEquipment.h"
#include "Tests/Answers.h"
#include "Tests/RoomGame.h"
#include "Tools/Panels/PanelTables.h"
#include "Weapon.h"
#include "WeaponData.h"

using testing::ElementsAre;

// The player of a battle royale on a plain floor, with the tables and settings of the game.
struct LootTests : LoggedInWorld {
    Ref<PlayerManager_2> me;
    Ref<SceneObjectInstantiater> things;

    LootTests() {
        LoadPanelTables();
        Battle::Begin(GameMode::BattleRoyale);
        Relay::SetOffline(true);
        Life::Mine().mostHealth = 100;
        // An empty scene is written under this name before it is loaded, so the floor has to be
        // made by hand below.
        Write("Scenes/BattleRoyale1.xml", "<scene/>");
        Scenes::Load("BattleRoyale1");
        RunFrames(1);
        // One meter high and centred on zero, the floor has its top at 0.5, which is why the
        // player is set at that height.
        Make("Floor")->Add<BoxCollider>()->SetSize({800, 1, 800});
        me = Copy("Player")->Get<PlayerManager_2>();
        me->Rebirth(true);
        me->Object()->SetPosition({0, 0.5f, 0});
        Write("Test/Things.xml",
            R"(<object><NetworkView id="2" calls="CreateOnOthers DestroyOnOthers DataPreparedToLoad"/><SectorController/><SceneObjectInstantiater _view="."/><LootController _view="."/><DeathDrop/></object>)");
        things = Copy("Test/Things")->Get<SceneObjectInstantiater>();
        Run(0.1);
    }
    ~LootTests() override { Relay::SetOffline(true); }

    // Lies where the player stands; says whether he took it.
    bool Take(const std::string& item, TYPEOBJECT type, const std::vector<int>& resources = {}) {
        // Consumables keep their number under another key than guns and armor; for a bag of
        // resources the number found here is not used.
        const int number = GameData::Whole(item, type == TYPEOBJECT::CONSUMBLES ? "id" : "ItemID");
        const int id = things->AddInSceneObjList(
            type == TYPEOBJECT::RESOURCE_PICKUPS ? Loot::RESOURCE_PICKUP_ID : number, {0, 1, 0}, {}, type, resources);
        RunFrames(5);
        const bool taken = !things->Things().contains(id);
        things->DestroyInScene(id);
        RunFrames(1);
        return taken;
    }
};

TEST_F(LootTests, AThrownKegIsBackAfterAMinute) {
    const auto find = [&] {
        return std::ranges::find_if(things->Things(), [](const auto& one) { return one.second.item == "BR_Weapon_2"; });
    };
    const auto lies = [&] { return find() != things->Things().end(); };
    const Ref<SceneObject> ring = Make("Ring");
    ring->SetPosition({20, 1, 0});
    ring->Add<BallKeeper>();
    Run(6);
    ASSERT_TRUE(lies());
    // The keg goes and a basketball appears two meters from the ring, as if it had been thrown.
    things->DestroyInScene(find()->first);
    Copy("Whizzbangs/Basketball", Vector3(22, 1, 0));
    Run(56);
    EXPECT_FALSE(lies()) << "whoever has thrown it may still take it up";
    // After 56 s it is still away and after 56 + 14 = 70 s it is back, so the return must fall
    // between the two.
    Run(14);
    EXPECT_TRUE(lies());
}

TEST_F(LootTests, IsTakenOnlyWhenItHelps) {
    struct Case {
        const char *item, *has;  // a weapon that he has in its slot
        bool taken;
    };
    // BR_Weapon_33 replaces BR_Weapon_31 but not the reverse, and the same gun is taken again for
    // its rounds. BR_Weapon_82 is not taken twice, yet it gives way to BR_Weapon_22.
    const Case cases[] = {
        {"BR_Weapon_31", "None", true},
        {"BR_Weapon_31", "BR_Weapon_33", false},
        {"BR_Weapon_33", "BR_Weapon_31", true},
        {"BR_Weapon_31", "BR_Weapon_31", true},
        {"BR_Weapon_82", "BR_Weapon_82", false},
        {"BR_Weapon_22", "BR_Weapon_82", true},
    };
    for (const Case& one : cases) {
        const int slot = WeaponData::SlotOf(one.item);
        // Each case sets its slot and its five rounds anew, so the outcome of the case before has
        // no bearing.
        WeaponData::Instance().currentWeapons[size_t(slot)] = one.has;
        Ammo::ammoCounts[one.item] = 5;
        EXPECT_EQ(Take(one.item, TYPEOBJECT::GUNS), one.taken) << one.item << " for " << one.has;
        EXPECT_EQ(WeaponData::Instance().currentWeapons[size_t(slot)], one.taken ? one.item : one.has);
        if (one.taken && slot != 1) EXPECT_GT(Ammo::ammoCounts[one.item], 5) << "it comes with rounds";
    }
    // With 10000 rounds in reserve the same gun has nothing more to give him, though with five it
    // was worth taking above.
    Ammo::ammoCounts["BR_Weapon_31"] = 10000;
    EXPECT_FALSE(Take("BR_Weapon_31", TYPEOBJECT::GUNS)) << "it stays for others";
    Ammo::ammoCounts["BR_Weapon_31"] = 5;

    const auto wears = [] { return ArmorController::Instance()->curSet().GetItemInSlot(ArmorSlot::Body)->ItemId; };
    EXPECT_TRUE(Take("Body_Riveter", TYPEOBJECT::ARMOR));
    EXPECT_FALSE(Take("Body_Rafter", TYPEOBJECT::ARMOR)) << "a lower rank";
    EXPECT_FALSE(Take("Body_Riveter", TYPEOBJECT::ARMOR)) << "his own is whole";
    // Worn down to 1, his armor makes a piece of the same rank worth taking, which it was not a
    // moment ago.
    Life::Mine().SetArmor(1);
    EXPECT_TRUE(Take("Body_Riveter", TYPEOBJECT::ARMOR));
    EXPECT_TRUE(Take("Body_Leviathan", TYPEOBJECT::ARMOR));
    EXPECT_EQ(wears(), "Body_Leviathan");

    EXPECT_TRUE(Take("case_hp", TYPEOBJECT::CONSUMBLES));
    EXPECT_TRUE(CarriedConsumables::Instance().Has(2));
    EXPECT_TRUE(Take("box_weapon", TYPEOBJECT::CONSUMBLES));
    for (const std::string& weapon : WeaponData::Instance().GetAllActiveWeapons()) Ammo::ammoCounts[weapon] = 10000;
    EXPECT_FALSE(Take("box_weapon", TYPEOBJECT::CONSUMBLES)) << "he can carry no more";

    me->life->isOver = true;
    EXPECT_FALSE(Take("case_hp", TYPEOBJECT::CONSUMBLES));
}

TEST_F(LootTests, WhoHasOnlyHisHatchetReadsWhyAmmoStaysWhereItLies) {
    std::string message;
    Messages::onShow.Add([&](const std::string& text, float) { message = text; });
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Equip(StartEquipment::START_WEAPON);
    EXPECT_FALSE(Take("box_weapon", TYPEOBJECT::CONSUMBLES));
    EXPECT_EQ(message, Localization::Text("hud.noGun"));
    WeaponData::Equip("BR_Weapon_31");
    EXPECT_TRUE(Take("box_weapon", TYPEOBJECT::CONSUMBLES));
}

TEST_F(LootTests, WhatIsFoundOpensTheNextRankWhichHasNoFewerRounds) {
    BlueprintController& all = BlueprintController::Instance();
    const auto rounds = [](const char* gun) { return Ammo::clipCounts[gun] + Ammo::ammoCounts[gun]; };
    all.Find("BR_Weapon_12")->level = 1;
    // He gets the materials first, so the gun of the rank below is all that is still lacking when
    // ReadyForCreate is asked.
    BattleRoyaleResources::Instance().AddResPickup({9, 0, 9});
    EXPECT_FALSE(all.Find("BR_Weapon_12")->ReadyForCreate());
    EXPECT_TRUE(Take("BR_Weapon_11", TYPEOBJECT::GUNS));
    EXPECT_TRUE(all.Find("BR_Weapon_12")->ReadyForCreate());
    // Rounds move on to the next rank: 10 in the clip and 55 in reserve make the 65 expected of
    // BR_Weapon_12.
    SetRounds("BR_Weapon_11", 10, 55);
    const Heard<Deeds::Crafted> crafted;
    all.Find("BR_Weapon_12")->GiveToPlayer(true);
    EXPECT_EQ(rounds("BR_Weapon_12"), 65);
    // With a single round left, the next rank starts with its own AmmoAtStart instead of
    // inheriting 1.
    SetRounds("BR_Weapon_12", 1, 0);
    all.Find("BR_Weapon_13")->GiveToPlayer(false);
    EXPECT_EQ(rounds("BR_Weapon_13"), GameData::Whole("BR_Weapon_13", "AmmoAtStart"));
    all.Find("BR_Weapon_52")->GiveToPlayer(false);
    EXPECT_EQ(rounds("BR_Weapon_52"), 120);
    // The 120 rounds of BR_Weapon_52 must not carry over, as the next rank uses other ammunition;
    // it gets its own start amount.
    all.Find("BR_Weapon_53")->GiveToPlayer(false);
    EXPECT_EQ(rounds("BR_Weapon_53"), GameData::Whole("BR_Weapon_53", "AmmoAtStart")) << "fuel is no rocket";
    ASSERT_EQ(crafted.all.size(), 1u) << "what is found isn't crafted";
    EXPECT_EQ(crafted.all[0].item, "BR_Weapon_12");
}

TEST_F(LootTests, WhatWasBuiltFarAwayIsWholeWhenHeComesThere) {
    constexpr float far = 300;  // meters
    for (int i = 0; i < 12; i++) things->AddInSceneObjList(1, {far, 0.5f, float(4 * i)}, {}, TYPEOBJECT::BUILD);
    Run(1);
    me->Object()->SetPosition({far - 10, 0.5f, 0});
    Run(1);
    for (const auto& [id, thing] : things->Things())
        EXPECT_EQ(thing.place->GetBelow<Model>()->Object()->LocalScale(), Vector3::One);
}

TEST_F(LootTests, ThingsBreakOnceAndOnlyByTools) {
    WeaponData::Instance().LastSlot = 1;
    const int id = things->AddInSceneObjList(1, {0, 0.5f, 5}, {}, TYPEOBJECT::RESOURCE_CONTAINER);
    RunFrames(3);
    const Ref<BattleRoyaleBoxes> crate = things->Things().at(id).place->GetBelow<BattleRoyaleBoxes>();
    const auto hit = [&](const char* weapon) {
        crate->TakeDeflectDamage(60, Relay::LocalPlayer(), {{}, crate->Object(), 0, {0, 1, 4}, {0, 0, -1}}, weapon);
    };
    // Two blows with a gun leave the life at the crate's full HP; only then does the test start to
    // listen for Broken.
    hit("BR_Weapon_33");
    hit("BR_Weapon_33");
    EXPECT_EQ(crate->Life(), GameData::Number("Crate_1", "HP"));
    const Heard<Deeds::Broken> broken;
    // All three blows land before a frame passes, so the crate may already be broken when it is
    // struck again; it must neither report itself twice nor give its wood twice.
    hit("BR_Weapon_82");
    hit("BR_Weapon_82");
    hit("BR_Weapon_82");  // in one frame
    RunFrames(1);
    EXPECT_FALSE(things->Things().contains(id));
    EXPECT_FALSE(crate);
    ASSERT_EQ(broken.all.size(), 1u);
    EXPECT_EQ(broken.all[0].thing, "Crate_1");
    EXPECT_EQ(BattleRoyaleResources::Instance().GetResByResType(BattleRoyaleResources::ResType::WOOD),
        GameData::Whole("Crate_1", "WOOD"));
}

TEST_F(LootTests, WhoeverStandsOnWhatIsStruckStandsStill) {
    const int id = things->AddInSceneObjList(
        GameData::Whole("Container_1", "id"), {0, 0.5f, 5}, {}, TYPEOBJECT::RESOURCE_CONTAINER);
    RunFrames(3);
    // The top is found by a ray from 9 m up. Above 1.5 it is more than a meter over the floor, so
    // he truly stands on the container.
    const std::optional<Hit> top = Physics::Ray({0, 9, 5}, -Vector3::Up);
    ASSERT_TRUE(top && top->point.y > 1.5f);
    me->Object()->SetPosition(top->point);
    Run(0.5);
    const Ref<BattleRoyaleBoxes> container = things->Things().at(id).place->GetBelow<BattleRoyaleBoxes>();
    container->TakeDeflectDamage(5, Relay::LocalPlayer(), *top, "BR_Weapon_82");
    // Any movement the blow gives the container must not carry him: for twenty frames he stays
    // within 5 cm of the top.
    for (int i = 0; i < 20; i++) {
        RunFrames(1);
        EXPECT_NEAR(me->Object()->Position().y, top->point.y, 0.05f);
    }
}

TEST_F(LootTests, TheDeadLeaveWhatOthersCanReach) {
    const Ref<BoxCollider> wall = Make("Wall")->Add<BoxCollider>();
    wall->SetSize({1, 4, 8});
    wall->Object()->SetPosition({0.9f, 2, 0});  // 0.4 m beside him
    // He dies 20 m up, so what he leaves has to find its way to the floor and keep clear of the
    // wall next to him.
    me->Object()->SetPosition({0, 20, 0});
    WeaponData::Instance().currentWeapons[2] = "BR_Weapon_33";
    WeaponData::Instance().LastSlot = 2;
    // An amount below zero leaves nothing: 4, -3, 0, 0, 0, 7 becomes 4, 0, 0, 0, 0, 7 in the bag.
    BattleRoyaleResources::Instance().AddResPickup({4, -3, 0, 0, 0, 7});
    Events::OnMyPlayerDeath();
    std::vector<std::string> left;
    std::vector<int> amounts;
    for (const auto& [id, thing] : things->Things()) {
        left.push_back(thing.item);
        amounts = thing.resources;
        EXPECT_NEAR(thing.pose.position.y, 0.5f + Loot::Above, 0.01) << "on the ground";
        EXPECT_TRUE(Physics::OverlapSphere(thing.pose.position, 0.2f).empty());
    }
    EXPECT_THAT(left, ElementsAre("BR_Weapon_33", "bag_materials"));
    amounts.resize(6);
    EXPECT_THAT(amounts, ElementsAre(4, 0, 0, 0, 0, 7));

    WeaponData::Instance().currentWeapons[1] = "BR_Weapon_82";
    WeaponData::Instance().LastSlot = 1;
    // With the resources cleared and the hatchet in hand, a second death adds nothing to the two
    // things already there.
    BattleRoyaleResources::Instance().InitResources();
    Events::OnMyPlayerDeath();
    EXPECT_EQ(things->Things().size(), 2u) << "everybody has a hatchet";
}

TEST_F(LootTests, IsThereOnlyNearThePlayer) {
    const auto placeAt = [&](int number, TYPEOBJECT type) {
        return things->Things().at(things->AddInSceneObjList(number, {0, 1, 140}, {}, type)).place;
    };
    const Ref<SceneObject> gun = placeAt(31, TYPEOBJECT::GUNS), tree = placeAt(10, TYPEOBJECT::RESOURCE_CONTAINER);
    struct Case {
        Vector3 eye;
        bool seesGun, seesTree;
    };
    // Both things lie at z 140. At 140 m the tree shows and the gun does not, at 40 m both do, at
    // 300 m neither. From 299 m straight above, the tree shows again, so height does not count for
    // it as distance along the ground does.
    const Case cases[] = {
        {{0, 1, 0}, false, true},
        {{0, 1, 100}, true, true},
        {{0, 1, -160}, false, false},
        {{0, 300, 140}, false, true},
    };
    for (const Case& one : cases) {
        me->Object()->SetPosition(one.eye);
        Run(0.5);
        EXPECT_EQ(gun->IsActive(), one.seesGun) << PrintText(one.eye);
        EXPECT_EQ(tree->IsActive(), one.seesTree) << PrintText(one.eye);
    }
}

// --- What lies where

static void SetChanceOfRank(int rank, int percent) {
    const std::string key = "ChanceToEquipLevelCreate_lvl" + std::to_string(rank) + "Android";
    ConfigLoader::ConfigData[key] = std::to_string(percent);
}

TEST_F(LootTests, FillsEachPlaceWithWhatItIsFor) {
    // All chance goes to rank 2, which is why the gear below holds pieces of that rank alone.
    for (int rank = 1; rank <= 5; rank++) SetChanceOfRank(rank, rank == 2 ? 100 : 0);
    struct Case {
        LootPlace place;
        const char* chance;
        std::set<std::string> mayHold;
        bool isFilled = true;
    };
    const std::set<std::string> supplies{"box_weapon", "BR_weapon_260", "case_armor_hp", "case_hp"};
    const std::set<std::string> gear{"BR_Weapon_12", "BR_Weapon_22", "BR_Weapon_32", "BR_Weapon_42", "BR_Weapon_52",
        "Head_Carpenter", "Body_Carpenter", "Arms_Carpenter", "Legs_Carpenter"};
    // Group 28 yields trees at full chance, while group 99 stays empty even then; at chance 0 the
    // places tried stay empty too.
    const Case cases[] = {
        {{"Pickup"}, "100", supplies},
        {{"Pickup"}, "0", {}, false},
        {{"equip"}, "100", gear},
        {{"Loot", {}, 28}, "100", {"Pine_1", "Pine_2", "Cypress_1"}},
        {{"Loot", {}, 28}, "0", {}, false},
        {{"Loot", {}, 99}, "100", {}, false},
    };
    for (const Case& one : cases) {
        for (const char* const chance : {"ChanceToBonusCreateInBattleRoyal", "ChanceToResourceCreateInBattleRoyal"})
            ConfigLoader::ConfigData[chance] = one.chance;
        // Three hundred draws make it nearly certain that each possible item turns up: one with a
        // share of 9% would be missed with a chance of 0.91 to the power of 300.
        const std::vector<LootPlace> places(300, one.place);
        const LootPack::Items items = LootPack::Draw(places, [id = 0]() mutable { return id++; });
        std::set<std::string> found;
        for (const LootPack::ItemData& item : items) found.insert(Loot::KeyOf(item.ObjId, TYPEOBJECT(item.Type)));
        EXPECT_EQ(found, one.mayHold) << one.place.kind << " " << one.place.group;
        EXPECT_EQ(items.size(), one.isFilled ? places.size() : 0);
    }
}

TEST_F(LootTests, ItsSharesAreThoseOfTheSettings) {
    constexpr int places = 5000, percent[] = {50, 30, 15, 5, 0};
    for (int rank = 1; rank <= 5; rank++) SetChanceOfRank(rank, percent[rank - 1]);
    ConfigLoader::ConfigData["ChanceToBonusCreateInBattleRoyal"] = "100";
    std::map<std::string, int> found;
    for (const char* const kind : {"equip", "Pickup"})
        for (const LootPack::ItemData& item :
            LootPack::Draw(std::vector<LootPlace>(places, {kind}), [] { return 0; })) {
            const std::string key = Loot::KeyOf(item.ObjId, TYPEOBJECT(item.Type));
            // An item may count twice, as armor of rank 1 does under its rank and under armor, so
            // the shares of one kind need not add up to 100.
            if (item.Type == int(TYPEOBJECT::CONSUMBLES)) found[key]++;
            else found["rank " + std::to_string(GameData::Whole(key, "Rank"))]++;
            if (item.Type == int(TYPEOBJECT::ARMOR)) found["armor"]++;
            if (key == "BR_Weapon_82") found["what all have"]++;
        }
    const std::pair<const char*, int> shares[] = {
        {"rank 1", 50},
        {"rank 2", 30},
        {"rank 3", 15},
        {"rank 4", 5},
        {"rank 5", 0},
        {"armor", 50},
        {"what all have", 0},
        {"box_weapon", 50},
        {"BR_weapon_260", 20},
        {"case_armor_hp", 9},
        {"case_hp", 21},
    };
    // A share may be off by 3 points, so 50% of 5000 places means 2350 to 2650 finds; a share of 0
    // allows not a single one.
    for (const auto& [what, share] : shares)
        EXPECT_NEAR(100.f * float(found[what]) / places, float(share), share ? 3 : 0) << what;
}

// --- With others
struct SharedLoot : LootTests {
    Lobby lobby{[] { return Time::Real() + 1000; }};
    // Declared after the lobby, so both games are destroyed before it. Through mine the tests cut
    // and restore the network of this machine, while anna stays connected.
    RoomGame anna{lobby, "1"}, mine{lobby, "2", RoomGame::OfThisMachine};
    std::vector<std::string> annaHeard;

    SharedLoot() {
        Make("Map")->Add<::Model>()->SetPath("harbor");
        anna.HearCalls(annaHeard);
    }
    void JoinAnna() {
        // Anna makes the room, so she is actor 1 and its master, and this machine is actor 2.
        anna.client->CreateRoom({.name = "island"});
        Relay::JoinRoom("island");
        Scenes::onLoaded("Island", Loading::Single);
        // The player from LootTests was copied before there was a room, so he is replaced by one
        // created through the Relay.
        me->Object()->DestroyNow();
        me = Relay::Create("Player", {{0, 0.5f, 0}, {}, {}})->Get<PlayerManager_2>();
        me->Rebirth(true);
        me->Object()->SetPosition({0, 0.5f, 0});
        RunFrames(2);
    }
    void AnnaComes(const Vector3& place) {
        anna.Create(1 << 16, "Player", place);
        Run(0.1);
    }
    // Whoever falls there comes back to life.
    void FightAnna() {
        ConfigLoader::ConfigData["RespawnTimeDefault_"] = "4";
        JoinAnna();
        AnnaComes({0, 0.5f, 9});
        Battle::Begin(GameMode::TeamBattle);
    }
    void AnnaCalls(const std::string& operation, const std::vector<Value>& arguments) {
        anna.Call(2, operation, arguments);
    }
    void AnnaCreates(const Vector3& place, int item, int id, TYPEOBJECT type, const std::vector<int>& resources = {}) {
        AnnaCalls("CreateOnOthers", {place, Quaternion(0, 0, 0, 0), item, id, int(type), resources});
    }
};

TEST_F(SharedLoot, NoLieOfAnotherGameDoesHarm) {
    JoinAnna();
    AnnaComes({0, 0.5f, 9});
    constexpr int hers = 1 << 16, mine = 2 << 16;
    // None of the first three may be laid: an unknown item, an unknown type, and a place 1e30 m
    // away.
    AnnaCreates({0, 1, 9}, 4711, hers + 1, TYPEOBJECT::GUNS);
    AnnaCreates({0, 1, 9}, 31, hers + 2, TYPEOBJECT(9));
    AnnaCreates({1e30f, 1, 9}, 31, hers + 3, TYPEOBJECT::GUNS);
    // This one is accepted, but its -50 must count as 0, so he gathers 0 and 2.
    AnnaCreates({0, 1, 0}, Loot::RESOURCE_PICKUP_ID, hers + 4, TYPEOBJECT::RESOURCE_PICKUPS, {-50, 2});
    AnnaCreates({0, 1, 9}, 31, hers + 5, TYPEOBJECT::GUNS);
    // Number hers + 5 is in use, so the second gun is dropped and BR_Weapon_31 stays.
    AnnaCreates({0, 1, 0}, 33, hers + 5, TYPEOBJECT::GUNS);
    AnnaCreates({0, 1, 9}, 31, mine + 1, TYPEOBJECT::GUNS);
    AnnaCalls("DestroyOnOthers", {4711});
    // The taking comes before the thing: it is remembered, so the gun created just below is gone
    // at once.
    AnnaCalls("DestroyOnOthers", {hers + 6});
    things->Create({0, 1, 9}, {}, 31, hers + 6, int(TYPEOBJECT::GUNS), {});  // the loot came late
    EXPECT_EQ(things->Things().size(), 2u);
    RunFrames(5);
    EXPECT_EQ(things->Things().size(), 1u) << "he has the bag";
    EXPECT_EQ(things->Things().at(hers + 5).item, "BR_Weapon_31");
    std::vector<int> gathered = BattleRoyaleResources::Instance().GetInfoResources();
    gathered.resize(2);
    EXPECT_THAT(gathered, ElementsAre(0, 2));
    // Of these 4990 guns in one spot only a few may stay: at most 20 things are left in all.
    for (int i = 10; i < 5000; i++) AnnaCreates({0, 1, 500}, 31, hers + i, TYPEOBJECT::GUNS);
    EXPECT_LE(things->Things().size(), 20u) << "all in one place";
    TakeErrors();
}

TEST_F(SharedLoot, ACharmIsHiddenOnlyWhileItsOwnerAims) {
    constexpr int hers = 1 << 16, ofRifles = 2;
    const char* const rifle = "BR_Weapon_31";
    GunSetManager::AddGunSet(ofRifles);
    GunSetManager::EquipGunSet(ofRifles);
    JoinAnna();
    anna.client->SetMyProperties({{"LastGunSet", ofRifles}});
    AnnaComes({0, 0.5f, 9});
    anna.Call(hers, "WeaponName", {rifle});
    RunFrames(3);
    // Looks among all players for his own or the other's body, and also says false when there is
    // none.
    const auto isSeen = [](bool isMine) {
        for (const Ref<PlayerManager_2>& one : Scenes::FindAll<PlayerManager_2>())
            if (one->isMine() == isMine)
                return one->currWeapon->Object()->GetBelow<GunSetTemplate>()->Object()->Child("Charm")->OwnActive();
        return false;
    };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"he lets go", [&] { me->currWeapon->Scope(); }},
        {"he reloads", [&] { me->currWeapon->Reload(); }},
        {"he looks from outside", [&] { me->SetView(PlayerManager_2::ThirdPerson); }},
        {"he takes another weapon",
            [&] {
                me->WeaponName("BR_Weapon_82");
                me->WeaponName(rifle);
            }},
    };
    // Each way starts from a drawn scope: the weapon is taken anew and aimed, and his own charm is
    // hidden while hers stays visible.
    for (const auto& [name, stop] : ways) {
        me->WeaponName(rifle);
        SetRounds(rifle, 1, 50);
        me->currWeapon->Scope();
        EXPECT_FALSE(isSeen(true)) << name;
        EXPECT_TRUE(isSeen(false)) << name;
        stop();
        EXPECT_TRUE(isSeen(true)) << name;
        Run(3);
    }
}

TEST_F(SharedLoot, IsNotTakenByWhoeverHidesWhereHeIs) {
    JoinAnna();
    AnnaComes({0, 0.5f, 66});
    things->Create({0, 1, 900}, {}, 31, 1, int(TYPEOBJECT::GUNS), {});
    // For 20 s she sends calls but no position. Since they arrive, her silence is no gap in the
    // network, and it must not earn her a reach of 834 m.
    for (int i = 0; i < 40; i++) {
        AnnaCalls("DestroyOnOthers", {4711});  // her network is well
        Run(0.5);
    }
    AnnaCalls("DestroyOnOthers", {1});
    EXPECT_TRUE(things->Things().contains(1));
}

TEST_F(SharedLoot, IsTakenOnlyByWhoeverStandsThere) {
    JoinAnna();
    constexpr int none = 0, crate = 1, gun = 2, far = 3, later = 4;
    things->Create({0, 1, 60}, {}, 1, crate, int(TYPEOBJECT::RESOURCE_CONTAINER), {});
    things->Create({0, 1, 62}, {}, 31, gun, int(TYPEOBJECT::GUNS), {});
    things->Create({0, 1, 160}, {}, 31, far, int(TYPEOBJECT::GUNS), {});
    const auto left = [&] {
        std::vector<int> numbers;
        for (const auto& [id, thing] : things->Things()) numbers.push_back(id);
        return numbers;
    };
    for (const int id : {none, crate, gun, far, later}) AnnaCalls("DestroyOnOthers", {id});
    EXPECT_THAT(left(), ElementsAre(crate, gun, far)) << "she isn't there at all";
    AnnaComes({0, 0.5f, 66});
    // From z 66 the crate is 6 m away and the gun 4 m, so both go; the other gun at 94 m stays.
    for (const int id : {none, crate, gun, far, later}) AnnaCalls("DestroyOnOthers", {id});
    EXPECT_THAT(left(), ElementsAre(far));
    // She has already named this number, but the thing lies 124 m from her, so the remembered
    // taking does not apply.
    things->Create({0, 1, 190}, {}, 31, later, int(TYPEOBJECT::GUNS), {});
    EXPECT_THAT(left(), ElementsAre(far, later)) << "nor does she take what comes later, elsewhere";

    const auto isAt = [&](float z, double seconds) {
        const PlayerState state{.position = {0, 0.5f, z}};
        for (; seconds > 0; seconds -= 0.2) {
            anna.Show(1 << 16, state);
            Run(0.2);
        }
    };
    // Six seconds at one place make her position well known; one showing 124 m further on is not
    // believed until she has been there for two seconds more.
    isAt(66, 6);
    isAt(190, 0.2);
    AnnaCalls("DestroyOnOthers", {later});
    EXPECT_THAT(left(), ElementsAre(far, later)) << "she can't be there yet";
    isAt(190, 2);
    AnnaCalls("DestroyOnOthers", {later});
    EXPECT_THAT(left(), ElementsAre(far));
}

// A suit is a body of its own, and that is the one which falls.
TEST_F(SharedLoot, WhoeverComesSeesTheDeadLieInTheirSuits) {
    FightAnna();
    RoomGame ben{lobby, "3"};
    ben.client->JoinRoom("island");
    // He is marked as dead before his body is created, so nobody here has seen him fall and the
    // pose must come from the property.
    ben.client->SetMyProperties({{"Defeated", true}, {"Suits", 1}});
    ben.Create(3 << 16, "Player", {0, 0.5f, 15});
    Run(4);
    const Ref<PlayerManager_2> he = Scenes::Find("Player3")->Get<PlayerManager_2>();
    EXPECT_EQ(he->playerSuit->suitId, 1);
    EXPECT_LT(he->playerSuit->rotator_head->Position().y, 1.3f) << "on the floor, which is half a meter high";
    EXPECT_FALSE(he->playerSuit->Object()->GetBelow<DamageGetter>()->Object()->Get<Collider>()->IsEnabled());
}

// Some armor bursts a second after its wearer has died, and breaks the blocks around him.
TEST_F(SharedLoot, WhatTheArmorOfTheDeadBreaksIsGoneForAll) {
    FightAnna();
    Run(6);
    constexpr int hers = 1 << 16, near = 1, far = 2, later = 3;
    things->Create({0, 0.5f, 11}, {}, 1, near, int(TYPEOBJECT::BUILD), {});
    things->Create({0, 0.5f, 60}, {}, 1, far, int(TYPEOBJECT::BUILD), {});
    things->Create({0, 0.5f, 7}, {}, 1, later, int(TYPEOBJECT::BUILD), {});
    anna.Call(hers, "Death", {0, "Fall", Vector3()});
    Run(1);
    for (const int id : {near, far}) AnnaCalls("DestroyOnOthers", {id});
    EXPECT_FALSE(things->Things().contains(near));
    // The block at z 7 is as near to her as the one at z 11 that has just gone, 2 m, but it is
    // named after the burst and so stays.
    Run(5);
    AnnaCalls("DestroyOnOthers", {later});
    EXPECT_EQ(things->Things().size(), 2u) << "it bursts once, where she lies";
}

// On her way she takes and leaves things; then she is elsewhere, or dead.
TEST_F(SharedLoot, IsTheSameForAllAfterAGapInTheNetwork) {
    JoinAnna();
    AnnaComes({0, 0.5f, 66});
    Run(6);
    constexpr int hers = 1 << 16, first = 1, second = 2;
    for (const int id : {first, second})
        things->Create({0, 1, 66.f + 60 * float(id)}, {}, 31, id, int(TYPEOBJECT::GUNS), {});
    mine.LoseNetwork();
    Run(10);
    // What she sends in the gap arrives together in FindNetwork, which is why both guns are still
    // there until then.
    for (const int id : {first, second}) AnnaCalls("DestroyOnOthers", {id});
    anna.Call(hers, "CorrectPosition", {Vector3(0, 0.5f, 266), Vector3()});
    anna.Call(hers, "Death", {0, "Storm", Vector3()});
    AnnaCreates({0, 1, 266}, 31, hers + 1, TYPEOBJECT::GUNS);
    EXPECT_EQ(things->Things().size(), 2u);
    mine.FindNetwork();
    // Both takings hold, though at their end she is dead and 200 m from where she was last seen;
    // what remains is the gun she left.
    ASSERT_EQ(things->Things().size(), 1u);
    EXPECT_EQ(things->Things().begin()->first, hers + 1);
}

// Where one comes back to life: she built it far from where she had fallen, some seconds later or at once.
TEST_F(SharedLoot, WhatSomebodyBuildsInANextLifeStandsForAllAfterAGap) {
    constexpr int hers = 1 << 16, wall = 1;
    FightAnna();
    size_t count = 0;
    // First she returns at z 100 and builds 40 m further on within a gap of 10 s, then she returns
    // at 0 and builds 5 m away within 5.5 s. The count goes to 1 and then 2, so the earlier wall
    // stands too.
    for (const auto& [lost, place, builtAt] : {std::tuple{10., 100.f, 140.f}, {5.5, 0.f, 5.f}}) {
        Run(6);
        anna.Call(hers, "Death", {0, "Fall", Vector3()});
        Run(2);
        mine.LoseNetwork();
        Run(lost);
        anna.Call(hers, "CorrectPosition", {Vector3(0, 0.5f, place), Vector3()});
        anna.Call(hers, "Rebirth", {false});
        AnnaCreates({0, 1, builtAt}, wall, hers + int(++count), TYPEOBJECT::BUILD);
        mine.FindNetwork();
        EXPECT_EQ(things->Things().size(), count);
    }
}

// She has fallen and come back in the same gap, and then there is another one.
TEST_F(SharedLoot, WhatSomebodyBuildsAfterALifeThatNobodySawStandsForAll) {
    constexpr int hers = 1 << 16, wall = 1;
    FightAnna();
    Run(6);
    mine.LoseNetwork();
    Run(10);
    anna.Call(hers, "Death", {0, "Fall", Vector3()});
    anna.Call(hers, "CorrectPosition", {Vector3(0, 0.5f, 100), Vector3()});
    anna.Call(hers, "Rebirth", {false});
    AnnaCreates({0, 1, 140}, wall, hers + 1, TYPEOBJECT::BUILD);
    mine.FindNetwork();
    EXPECT_EQ(things->Things().size(), 1u);
    // She is shown once at her new place before the next gap. The wall she then builds lies 140 m
    // away after only 5.5 s, and it must stand all the same.
    anna.Show(hers, PlayerState{.position = {0, 0.5f, 100}});
    RunFrames(2);
    mine.LoseNetwork();
    Run(5.5);
    AnnaCreates({0, 1, 240}, wall, hers + 2, TYPEOBJECT::BUILD);
    mine.FindNetwork();
    EXPECT_EQ(things->Things().size(), 2u);
}

// Her network is well all the time: the dead say nothing.
TEST_F(SharedLoot, WhoeverComesBackToLifeTakesOnlyWhatSheReaches) {
    constexpr int hers = 1 << 16, far = 1;
    FightAnna();
    const auto stands = [&](double seconds) {
        for (; seconds > 0; seconds -= 0.1) {
            anna.Show(hers, PlayerState{.position = {0, 0.5f, 9}});
            Run(0.1);
        }
    };
    stands(6);
    things->Create({0, 1, 60}, {}, 31, far, int(TYPEOBJECT::GUNS), {});
    anna.Call(hers, "Death", {0, "Fall", Vector3()});
    // The 7.1 s of silence are those of the dead and not a gap, so they must not widen her reach:
    // the gun is 51 m from where she returns.
    Run(7.1);
    anna.Call(hers, "CorrectPosition", {Vector3(0, 0.5f, 9), Vector3()});
    anna.Call(hers, "Rebirth", {false});
    AnnaCalls("DestroyOnOthers", {far});
    stands(1);
    AnnaCalls("DestroyOnOthers", {far});
    EXPECT_TRUE(things->Things().contains(far));
}

// One draws, the other is told the server's number of it. Neither gives up when the server is busy.
TEST_F(SharedLoot, IsTheSameForAllAndComesLaterWhenTheServerIsBusy) {
    Answers server({Answers::With("", "503 Busy"), Answers::With(R"({"Value":7,"Error":0})")});
    DAL::Settings::SetWebHost(server.url);
    // This machine makes the room and so has to draw. The first answer of the server is busy, and
    // it must ask again.
    Relay::CreateRoom({.name = "island"});
    anna.client->JoinRoom("island");
    const Ref<LootController> loot = things->Object()->Get<LootController>();
    BattleRoyaleTimer::onPlan();
    ASSERT_TRUE(RunUntil([&] { return loot->IsLaidOut(); }));
    EXPECT_THAT(annaHeard, ElementsAre("DataPreparedToLoad"));
    EXPECT_GT(things->Things().size(), 5u);
    EXPECT_EQ(things->Things().begin()->first >> 16, Relay::LocalPlayer()->ActorNumber());
    TakeErrors();
}

TEST_F(SharedLoot, IsDrawnByAnotherWhenTheMasterLetsAllWait) {
    // The null answers the number Anna names, and the 7 is for what this game then draws and
    // stores itself.
    Answers server({Answers::With(R"({"Value":null,"Error":0})"), Answers::With(R"({"Value":7,"Error":0})")});
    DAL::Settings::SetWebHost(server.url);
    JoinAnna();
    const Ref<LootController> loot = things->Object()->Get<LootController>();
    BattleRoyaleTimer::onPlan();
    AnnaCalls("DataPreparedToLoad", {int64_t(4711), 0});  // which isn't there
    // First the failed loading has to be reported, and only then does the test wait for this game
    // to lay out loot of its own.
    RunUntil([&] { return !TakeErrors().empty(); });
    ASSERT_TRUE(RunUntil([&] { return loot->IsLaidOut(); }));
    EXPECT_THAT(annaHeard, testing::Contains("DataPreparedToLoad"));
    TakeErrors();
}

TEST_F(SharedLoot, IsLoadedAsOthersHaveDrawnIt) {
    const std::vector<LootPlace> places = LootPlace::All();
    const LootPack::Items drawn = LootPack::Draw(places, [id = 1000]() mutable { return id++; });
    ASSERT_TRUE(LootPack::Fits(drawn, places));
    // Each lie spoils a fresh copy in one way: no items, a place out of range, two items in one
    // place, or an unknown type.
    constexpr void (*lies[])(LootPack::Items&) = {
        [](auto& items) { items.clear(); },
        [](auto& items) { items[0].IndexOfPlace = 9999; },
        [](auto& items) { items[1].IndexOfPlace = items[0].IndexOfPlace; },
        [](auto& items) { items[0].Type = -2; },
    };
    for (const auto lie : lies) {
        LootPack::Items items = drawn;
        lie(items);
        EXPECT_FALSE(LootPack::Fits(items, places));
    }
    // The drawing is put into a JSON string unescaped, so what LootPack::Write returns must hold
    // no bare quotes.
    const std::string reply = Answers::With(R"({"Value":")" + LootPack::Write(drawn) + R"(","Error":0})");
    Answers server({Answers::With("", "503 Busy"), reply});
    DAL::Settings::SetWebHost(server.url);
    JoinAnna();
    BattleRoyaleTimer::onPlan();
    AnnaCalls("DataPreparedToLoad", {int64_t(7), 0});
    ASSERT_TRUE(RunUntil([&] { return things->Things().size() == drawn.size(); }));
    for (const LootPack::ItemData& item : drawn) {
        const SceneObjectInstantiater::Thing& thing = things->Things().at(item.Id);
        EXPECT_EQ(thing.item, Loot::KeyOf(item.ObjId, TYPEOBJECT(item.Type)));
        EXPECT_LE(Vector3::Distance(thing.pose.position, places[size_t(item.IndexOfPlace)].pose.position),
            Loot::Above + 0.01f);
    }
    TakeErrors();
}
