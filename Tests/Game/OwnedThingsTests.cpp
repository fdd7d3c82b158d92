#include <gmock/gmock.h>

#include "AddToPlayer.h"
#include "ArmorController.h"
#include "BlueprintController.h"
#include "Dal/DAL/Api/BattleRoyaleAPI.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Api/ShardsAPI.h"
#include "Dal/DAL/Api/UpgradesAPI.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Interface/Label.h"
#include "Engine/Maths/Random.h"
#include "Engine/Program/Device.h"
#include "Lumo.Client.Mediator/SessionApi.h"
#include "PostponeController.h"
#include "PrizeManager.h"
#include "ShardsData.h"
#include "ShopPurchaseManager.h"
#include "StartedGame.h"
#include "TransferController.h"
#include "UserArmors.h"
#include "UserData.h"
#include "UserEmotions.h"
#include "UserSkins.h"
#include "UserWeapons.h"

// What a player owns, while requests fail and the game and the services are killed.
struct Owner : StartedGame {
    std::vector<std::string> items;

    static int LevelOf(const std::string& item) {
        if (const auto* weapon = UserWeapons::Instance().GetWeaponByName(item)) return weapon->Level;
        if (const auto* armor = UserArmors::Instance().GetUserArmorByName(item)) return armor->Level;
        return 0;
    }
    std::map<std::string, int> Owned() const {
        using enum CurrencyType;
        std::map<std::string, int> all;
        for (const CurrencyType type : {COINS, ENERGY, KEY, EXPERIENCE, BUILD_MODULES, ROYALE_TAGS, UPGRADE_POINTS})
            all[PrintMember(int(type), MembersOf(type))] = Currency::Get(type)->GetUserBalance();
        for (const std::string& item : items) {
            if (PrizeManager::CheckWeHaveThis(PrizeManager::GetItemType(item), item)) all[item] = LevelOf(item);
            if (const int shards = ShardsData::GetAmount(item)) all["shards of " + item] = shards;
        }
        for (const BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) {
            if (item.level) all["level of " + item.name] = item.level;
            if (item.prints) all["blueprints of " + item.name] = item.prints;
        }
        for (const int set : BlueprintController::Instance().GunSets()) all["weapon set " + std::to_string(set)]++;
        for (const ArmorItem& piece : ArmorController::Instance()->GetEquippedItems()) all["wears " + piece.ItemId] = piece.armorPoints;
        return all;
    }

    void FindItems() {
        for (const char* const schema : {"PlayerGuns", "BR_Guns", "Armor", "BR_Armor", "Skins", "Emotions", "Suits", "BR_GunSets"})
            for (const std::string& item : GameData::Items(schema)) items.push_back(item);
    }
    // The server takes no changes, and still says what it has.
    void RefuseWrites() const {
        using namespace DAL::Legacy;
        for (const DAL::Routes& routes : {UserAPI::Numbers, WeaponsAPI::All, ArmorsAPI::All, ArmorsAPI::Worn, SkinsAPI::Simple, SkinsAPI::Custom, SkinsAPI::Suites,
                 EmotionsAPI::All, ShardsAPI::All, UpgradesAPI::Points, BattleRoyaleAPI::Tags, BattleRoyaleAPI::Data, MapCraftAPI::Modules})
            Fault(std::string("500 ") + routes.set + " 1000000");
    }
    void MendAll() const {
        const Http::Request request = Http::Post(services.root + "control/clear", {});
        ASSERT_TRUE(RunUntil([&] { return request->IsDone(); }));
    }
};

// An evening with a bad connection: he is given things and buys things. On the next day he must have what he was shown.
struct OwnedThings : Owner, testing::WithParamInterface<int> {
    template <class T>
    static const T& Any(const std::vector<T>& all) {
        return all[size_t(Random::Between(0, int(all.size())))];
    }
    template <class T>
    static T& Any(std::vector<T>& all) {
        return all[size_t(Random::Between(0, int(all.size())))];
    }
    void DoSomething() {
        using enum PrizeType;
        const std::string item = Any(items);
        const int amount = Random::Between(1, 30);
        BlueprintController& blueprints = BlueprintController::Instance();
        switch (Random::Between(0, 9)) {
            case 0:
                return PrizeManager::GetReward(Any<PrizeType>({GOLD, GEM, KEY, BUILD_MODULE, ROYALE_TAG, UPGRADE_POINTS}), "", amount, CurrencyLogCategory::CHEST);
            case 1:
                return PrizeManager::GetReward(PrizeManager::GetItemType(item), item, 1, CurrencyLogCategory::CHEST);
            case 2:
                return PrizeManager::GetReward(SHARD, item, amount, CurrencyLogCategory::CHEST);
            case 3:
                return void(AddToPlayer::UpgradeItemNow(item));
            case 4:
                return AddToPlayer::AddScore(amount);
            case 5:
                return blueprints.ApplyReward({&Any(blueprints.MyItemsData()), &Any(blueprints.MyItemsData())});
            case 6:
                return void(Any(blueprints.MyItemsData()).Upgrade());
            case 7:
                return blueprints.AddGunSet(amount);
            case 8:
                ShopPurchaseManager::Buy(Price::GetPrice(amount, Currency::Coins), CurrencyLogCategory::BUY_GOODS, Prize{PrizeManager::GetItemType(item), item});
        }
    }
    void DisturbSomething() {
        switch (Random::Between(0, 10)) {
            case 0:
                services.Kill(), Run(Random::Between(0.f, 20.f)), services.Start();
                break;
            case 1:
                Fault("1000 *");
                break;
            case 2:
                RefuseWrites();
                break;
            default:
                Fault(Any<std::string>({"500", "blank", "cut", "nonsense", "404"}) + " * " + std::to_string(Random::Between(1, 9)));
        }
    }
};

static std::string Difference(std::map<std::string, int> shown, std::map<std::string, int> real) {
    std::string all;
    for (const auto& [name, count] : shown)
        if (!real.contains(name) || real[name] != count) all += name + " " + std::to_string(count) + " is lost. ";
    for (const auto& [name, count] : real)
        if (!shown.contains(name)) all += name + " " + std::to_string(count) + " is new. ";
    return all;
}

TEST_P(OwnedThings, AreStillThereTheNextDay) {
    Random::Seed(uint64_t(GetParam()));
    EnterGarage();
    FindItems();
    for (int i = 0; i < 150; i++) {
        DoSomething();
        if (i % 10 == 5) DisturbSomething();
        for (int frame = Random::Between(0, 30); frame > 0; frame--) std::this_thread::sleep_for(std::chrono::microseconds(200)), Frame::Run(0.05);
    }
    RunUntil([] { return !ServerCopy::IsAnyMissing(); });  // what he was given while that was so comes with it
    RunFrames(2);
    const auto shown = Owned();

    if (GetParam() % 2) TransferController::StopTransfer();  // he leaves in the middle of it
    else KillGame();
    MendAll();
    for (int i = 0; i < 2; i++) DisturbSomething();  // the connection is no better
    if (GetParam() % 3 == 0) RefuseWrites();
    EnterGarage();
    RunUntil([&] { return Owned() == shown; });
    EXPECT_EQ(Difference(shown, Owned()), "");
}
INSTANTIATE_TEST_SUITE_P(Evenings, OwnedThings, testing::Range(1, 7));

TEST_F(Owner, HasTheMoneyOrTheGoodsWhereverAPurchaseIsCutOff) {
    EnterGarage();
    AddToPlayer::AddCoins(1000);
    ASSERT_TRUE(RunUntil([] { return TransferController::Instance().Waiting().empty(); }));
    const auto sent = [this](const char* route) {
        return [=, this, before = std::ranges::count(services.Asked(), route)] { return std::ranges::count(services.Asked(), route) > before; };
    };
    const std::function<void()> moments[] = {[] {}, [] { RunFrames(1); }, [] { RunFrames(2); }, [&] { RunUntil(sent(DAL::Legacy::WeaponsAPI::All.set)); },
        [&] { RunUntil(sent(DAL::Legacy::UserAPI::Numbers.set)); }, [] { RunUntil([] { return TransferController::Instance().Waiting().empty(); }); }};
    int sold = 0;
    for (const auto& moment : moments) {
        const std::string gun = "Weapon_" + std::to_string(50 + sold);
        const int before = UserData::Coins;
        const auto buy = [&] { return ShopPurchaseManager::Buy(Price::GetPrice(100, Currency::Coins), CurrencyLogCategory::BUY_GOODS, Prize{PrizeType::GUN, gun}); };
        ASSERT_TRUE(buy());
        EXPECT_FALSE(buy()) << "the button was pressed twice";
        moment();
        KillGame();
        EnterGarage();
        const bool isThere = UserWeapons::Has(gun);
        EXPECT_EQ(UserData::Coins, isThere ? before - 100 : before) << &moment - moments;
        EXPECT_TRUE(isThere || &moment - moments < 2) << &moment - moments;
        sold++;
    }
}

TEST_F(Owner, KeepsWhatHeIsGivenWhileTheServerCantSayWhatHeHas) {
    Fault("500 api/UserData/Profile/Get 1000000");
    Fault(std::string("500 ") + DAL::Legacy::WeaponsAPI::All.get + " 1000000");
    EnterGarage();
    RunFrames(1);
    const auto isShown = [](const std::string& text) { return std::ranges::any_of(Scenes::FindAll<Label>(), [&](const auto& label) { return label->Text() == text; }); };
    EXPECT_TRUE(isShown("loading"));
    AddToPlayer::AddCoins(7);
    AddToPlayer::AddWeapon("Weapon_50");
    RunFrames(2);
    KillGame();
    MendAll();
    EnterGarage();
    ASSERT_TRUE(RunUntil([&] { return isShown("57"); }));
    EXPECT_TRUE(UserWeapons::Has("Weapon_50"));
    KillGame();
    EnterGarage();
    RunFrames(2);
    EXPECT_EQ(UserData::Coins, 57) << "once is enough";
}

TEST_F(Owner, SignsInAnewUnlessAnotherGameHasTheAccount) {
    Options::Read({"--set", "ReachabilityHost=localhost"});
    EnterGarage();
    const auto isKnown = [](int coins) { return "\"Coins\":" + std::to_string(coins) + ","; };
    const auto askServer = [this] {
        const Http::Request profile = Http::Post(services.root + "api/UserData/Profile/Get", {{"userId", std::to_string(DAL::Settings::UserId())}});
        RunUntil([&] { return profile->IsDone(); });
        return profile->Body();
    };
    const std::string token = DAL::Settings::Token;
    Fault(std::string("1000 ") + DAL::Legacy::UserAPI::Numbers.set);
    AddToPlayer::AddCoins(5);
    ASSERT_TRUE(RunUntil([] { return TransferController::Instance().Waiting().empty(); }));
    EXPECT_NE(DAL::Settings::Token, token);
    EXPECT_THAT(askServer(), testing::HasSubstr(isKnown(55)));

    using namespace Lumo::Client::Mediator;
    ASSERT_TRUE(RunUntil([] { return SessionApi::CurrentConnectStatus() == ConnectStatus::ReceivingMessages; }));
    const std::string id = Device::Id(), login = R"({"DeviceUid":")" + id + R"(","AccountUid":")" + id + R"("})";
    const Http::Request other = Http::Post(services.root + "api/Account/Authorization", {{"data", login}});
    const Http::Request notice = Http::Post(services.root + "control/frame", {{"hex", "000301"}});
    ASSERT_TRUE(RunUntil([&] { return other->IsDone() && notice->IsDone(); }));
    std::this_thread::sleep_for(std::chrono::milliseconds(200));  // the game's time runs faster than the notice
    Time::SetScale(0);                                            // a battle is paused
    AddToPlayer::AddCoins(5);
    ASSERT_TRUE(Arrives("KickScene"));
    Time::SetScale(1);
    EXPECT_EQ(Scenes::Find("text")->Get<Label>()->Text(), Localization::Text("kick.elsewhere"));
    Run(60);
    EXPECT_THAT(askServer(), testing::HasSubstr(isKnown(55))) << "only the other game changes anything now";
    StoredSettings::Protected().Set("TaskList", "of the other game");
    TransferController::StopTransfer();
    EXPECT_EQ(StoredSettings::Protected().Get("TaskList", ""), "of the other game") << "it may have the same folder";
    Options::Read({"--set", "ReachabilityHost="});
}

TEST_F(Owner, LeavesNoBlueprintsToWhoeverSignsInNext) {
    EnterGarage();
    const auto isSent = [] { return TransferController::Instance().Waiting().empty(); };
    const auto blueprints = [] { return BlueprintController::Instance().Find("BR_Weapon_11")->prints; };
    BlueprintController::Instance().ApplyReward({BlueprintController::Instance().Find("BR_Weapon_11")});
    BlueprintController::Instance().AddGunSet(3);
    ASSERT_TRUE(RunUntil(isSent));
    EXPECT_EQ(blueprints(), 2);
    const std::string first = Device::Id();
    Device::ForgetId();
    EnterGarage();
    ASSERT_NE(Device::Id(), first);
    ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
    EXPECT_EQ(blueprints(), 1);
    EXPECT_TRUE(BlueprintController::Instance().GunSets().empty());
}
