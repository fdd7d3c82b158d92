#include <gmock/gmock.h>

#include "AddToPlayer.h"
#include "ArmorController.h"
#include "Engine/Maths/Random.h"
#include "PostponeController.h"
#include "PrizeManager.h"
#include "ShardsData.h"
#include "ShopPurchaseManager.h"
#include "StartedGame.h"
#include "TransferController.h"
#include "UserArmors.h"
#include "UserData.h"
#include "UserWeapons.h"

// An evening of a player whose connection is bad: he is given things and buys things, while requests fail and the services are killed.
// On the next day he must have what he was shown.
struct OwnedThings : StartedGame, testing::WithParamInterface<int> {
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
        for (const ArmorItem& piece : ArmorController::Instance()->GetEquippedItems()) all["wears " + piece.ItemId] = piece.armorPoints;
        return all;
    }

    template <class T>
    static const T& Any(const std::vector<T>& all) {
        return all[size_t(Random::Between(0, int(all.size())))];
    }
    void DoSomething() {
        using enum PrizeType;
        const std::string item = Any(items);
        const int amount = Random::Between(1, 30);
        switch (Random::Between(0, 6)) {
            case 0:
                return PrizeManager::GetReward(Any<PrizeType>({GOLD, GEM, KEY, BUILD_MODULE, ROYALE_TAG, UPGRADE_POINTS}), "", amount, CurrencyLogCategory::CHEST);
            case 1:
                return PrizeManager::GetReward(PrizeManager::GetItemType(item), item, 1, CurrencyLogCategory::CHEST);
            case 2:
                return PrizeManager::GetReward(SHARD, item, amount, CurrencyLogCategory::CHEST);
            case 3:
                return AddToPlayer::UpgradeItemNow(item);
            case 4:
                return AddToPlayer::AddScore(amount);
            case 5:
                if (ShopPurchaseManager::Buy(Price::GetPrice(amount, Currency::Coins), CurrencyLogCategory::BUY_GOODS, item))
                    PrizeManager::GetReward(PrizeManager::GetItemType(item), item, 1, CurrencyLogCategory::BUY_GOODS);
        }
    }
    void DisturbSomething() {
        if (Random::Between(0, 8) == 0) services.Kill(), Run(Random::Between(0.f, 20.f)), services.Start();
        else Fault(Any<std::string>({"500", "blank", "cut", "nonsense"}) + " * " + std::to_string(Random::Between(1, 9)));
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

// What it had in its memory is gone.
static void KillGame() {
    World::RunFrames(1);
    const std::string onDisk = StoredSettings::Protected().Get("TaskList", "");
    TransferController::StopTransfer();
    while (PostponeController::NeedUpdate()) PostponeController::ForgetOlder(PostponeController::GetTasksToSync()[0]);
    PostponeController::Instance()->Object()->DestroyNow();
    StoredSettings::Protected().Set("TaskList", onDisk);
}

TEST_P(OwnedThings, AreStillThereTheNextDay) {
    Random::Seed(uint64_t(GetParam()));
    EnterGarage();
    for (const char* const schema : {"PlayerGuns", "BR_Guns", "Armor", "BR_Armor", "Skins", "Emotions", "Suits"})
        for (const std::string& item : GameData::Items(schema)) items.push_back(item);

    for (int i = 0; i < 150; i++) {
        DoSomething();
        if (i % 10 == 5) DisturbSomething();
        for (int frame = Random::Between(0, 30); frame > 0; frame--) std::this_thread::sleep_for(std::chrono::microseconds(200)), Frame::Run(0.05);
    }
    RunUntil([] { return !ServerCopy::IsAnyMissing(); });  // what he was given while that was so comes with it
    const auto shown = Owned();

    if (GetParam() % 2) TransferController::StopTransfer();  // he leaves in the middle of it
    else KillGame();
    ASSERT_EQ(Http::Post(services.root + "control/clear", {}) != nullptr, true);
    UserData::Coins = UserData::Energy = UserData::Keys = -1;
    for (int i = 0; i < 2; i++) DisturbSomething();  // the connection is no better
    EnterGarage();
    RunUntil([&] { return Owned() == shown; });
    EXPECT_EQ(Difference(shown, Owned()), "");
}
INSTANTIATE_TEST_SUITE_P(Evenings, OwnedThings, testing::Range(1, 6));
