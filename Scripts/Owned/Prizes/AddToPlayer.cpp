/*
 * Books gifts, purchases and battle pickups into the player's purses, lists of owned items and
 * equipment. Money runs through Change or Add, and both first ask Kept whether a gain has to be
 * set aside. What was set aside comes back as JSON by UserData::onGift to TakeMoney and passes
 * through Change again. Weapons, armor and emotions for keeps are given only with a network, while
 * the two battle methods don't ask for one and leave UserWeapons and UserArmors alone.
 */
#include "AddToPlayer.h"

#include "Ammo.h"
#include "ArmorController.h"
#include "BlueprintController.h"
#include "Deeds.h"
#include "Engine/Data/GameData.h"
#include "Engine/Events/AlwaysHears.h"
#include "Engine/Maths/Numbers.h"
#include "Events.h"
#include "GameDataValues.h"
#include "ItemKind.h"
#include "Life.h"
#include "Price.h"
#include "PrizeType.h"
#include "Reachability.h"
#include "UserArmors.h"
#include "UserData.h"
#include "UserEmotions.h"
#include "UserWeapons.h"
#include "WeaponData.h"

namespace {
    // What the player is given while his balance is not known, or nobody can be told of it, waits until then.
    struct Money {
        CurrencyType currency = CurrencyType::FREE;
        int amount = 0;

        DESCRIBE(Money, (), (currency, amount))
    };
}

// True means that the gain was set aside, and the caller must then leave the balance alone, or the
// player would get it twice. Zero and spending are never kept: -50 answers false at once, with or
// without a network.
static bool Kept(const Currency::Pointer& currency, int amount) {
    if (amount <= 0 || (currency->Copy()->MayWrite() && Reachability::IsThere())) return false;
    // The type is stored with the amount because TakeMoney has nothing but this text to find the
    // purse by.
    currency->Copy()->Keep(Json::Write(Money{currency->Type(), amount}));
    return true;
}
// A gain that was only set aside counts as done. Spending has to be covered: with a balance of 30,
// -50 answers false and changes nothing, while -30 leaves 0.
static bool Change(const Currency::Pointer& currency, int amount) {
    if (Kept(currency, amount)) return true;
    const int balance = currency->GetUserBalance();
    if (amount < 0 && balance < -amount) return false;
    if (const int room = currency->Room()) amount = std::min(amount, room);
    if (!currency->SetUserBalance(balance + amount)) return false;
    // Told only after the new balance was accepted, and with the amount that was booked, which may
    // be less than the one asked for.
    Events::ChangeCurrencyEvent(Price::GetPrice(amount, currency));
    return true;
}
// Meant for gains: unlike Change it doesn't compare with the balance, raises no event and answers
// nothing.
static void Add(const Currency::Pointer& currency, int amount) {
    if (!Kept(currency, amount)) currency->SetUserBalance(currency->GetUserBalance() + amount);
}
static const AlwaysHears takes(&UserData::onGift, &AddToPlayer::TakeMoney);
void AddToPlayer::TakeMoney(const std::string& gift) {
    Money money;
    // Text that can't be read gives nothing. A gain that still can't be booked is kept once more
    // by Change. Experience and keys also return this way, though they were first given through
    // Add.
    if (Json::Read(gift, money)) Change(Currency::Get(money.currency), money.amount);
}

bool AddToPlayer::AddCoins(int coins) { return Change(Currency::Coins, coins); }
bool AddToPlayer::AddEnergy(int energy) { return Change(Currency::Energy, energy); }
bool AddToPlayer::AddBuildModules(int modules) { return Change(Currency::Modules, modules); }
bool AddToPlayer::AddRoyaleTags(int tags) { return Change(Currency::RoyaleTags, tags); }
bool AddToPlayer::AddUpgradePoints(int points) { return Change(Currency::UpgradePoints, points); }
void AddToPlayer::AddScore(int score) { Add(Currency::Experience, score); }
void AddToPlayer::AddKeys(int keys) { Add(Currency::Key, keys); }

void AddToPlayer::AddWeapon(const std::string& weapon) {
    if (!Reachability::IsThere()) return;
    UserWeapons::Add(weapon);
    WeaponData::Choose(weapon);
}
void AddToPlayer::AddArmor(const std::string& armor) {
    const ArmorItem* item = ArmorController::Find(armor);
    // All is checked before the first change, so an armor that is unknown, has no number at the
    // server or comes without a network is neither added nor put on.
    if (!item || UserArmors::NumberOf(armor) < 0 || !Reachability::IsThere()) return;
    UserArmors::Add(armor);
    ArmorController::Instance()->EquipArmor(*item);
}
void AddToPlayer::AddEmotion(const std::string& emotion) {
    if (Reachability::IsThere()) UserEmotions::Instance().AddEmotion(emotion);
}

bool AddToPlayer::UpgradeItemNow(const std::string& prizeId) {
    const ItemKind& kind = ItemKind::OfItem(prizeId);
    // An unknown item gets the empty kind, which has no upgrade, and so answers false. The level
    // is read after the upgrade, so that going from 2 to 3 tells of 3. It is called unchecked: a
    // kind that sets upgrade must set level too.
    if (!kind.upgrade || !kind.upgrade(prizeId)) return false;
    Deeds::Tell(Deeds::Upgraded{prizeId, kind.level(prizeId)});
    return true;
}

// It comes into the player's hand in place of a tool or of what it replaces. Whoever builds, or is about to throw, has
// it there afterwards; else whoever fights isn't disturbed.
void AddToPlayer::GiveGunInBattle(const std::string& weapon, int ammo) {
    constexpr int tools = 1;
    WeaponData& carried = WeaponData::Instance();
    // Read before Equip, to know where the hand was when the gun came.
    const int inHand = carried.LastSlot, slot = WeaponData::SlotOf(weapon);
    WeaponData::Equip(weapon);
    Ammo::AddAmmo(weapon, ammo);
    WeaponData::onChanged();
    // With slot 3 in hand, a gun for slot 2 is only stowed and LastSlot is put back to 3. With
    // slot 2 in hand it is selected at once. With the tools in hand it is selected too, and
    // onToolReplaced follows.
    if (inHand != slot && inHand != tools) return void(carried.LastSlot = inHand);
    if (GameData::Whole(carried.InHand, "builds") == 1 || WeaponData::IsGrenade(carried.InHand)) return;
    WeaponData::onSelect(slot);
    if (inHand == tools && slot != tools) WeaponData::onToolReplaced();
}

// What takes the place of another weapon of its kind never has fewer rounds than that. Fuel is no rocket.
static int RoundsFor(const BattleRoyale::Item& item) {
    const int usual = ToWhole(GameDataValues::GameDataGetProperty(item.name, "AmmoAtStart", 1));
    const std::string& before = WeaponData::Instance().currentWeapons[size_t(item.slot)];
    const BattleRoyale::Item* const crafted = BlueprintController::Instance().Find(before);
    const bool isOfOneKind = GameData::Text(before, "kind") == GameData::Text(item.name, "kind");
    if (!crafted || !crafted->created || !isOfOneKind || !Ammo::clipCounts.contains(before)) return usual;
    // With 30 as usual, a weapon that had 12 in clipCounts and 40 in ammoCounts hands on 52; one
    // with 5 and 10 makes 15, so the usual 30 stay.
    return std::max(usual, Ammo::clipCounts[before] + Ammo::ammoCounts[before]);
}
// RoundsFor is worked out before GiveGunInBattle runs, so it still finds the old weapon in the
// slot that the new one is about to take.
static const AlwaysHears equips(&BlueprintController::onGiven, [](const BattleRoyale::Item& item) {
    if (item.type == PrizeType::ARMOR) AddToPlayer::GiveArmorInBattle(item.name);
    else AddToPlayer::GiveGunInBattle(item.name, RoundsFor(item));
});

// The new piece is whole. What the others have lost stays lost.
void AddToPlayer::GiveArmorInBattle(const std::string& armor) {
    const ArmorItem* item = ArmorController::Find(armor);
    if (!item) return;
    const Ref<ArmorController> worn = ArmorController::Instance();
    const std::optional<ArmorItem> before = worn->curSet().GetItemInSlot(item->slot);
    const Life& life = Life::Mine();
    // Copied before the change, since life is a reference and its mostArmor is read anew below.
    // With 100 at most and 60 left, 40 are lost; a replaced piece of 25 points bears 10 of them,
    // the others 30.
    const float most = life.mostArmor, lost = most - life.Armor();
    const float lostByOthers = most > 0 ? lost - float(before ? before->armorPoints() : 1) * lost / most : 0;

    worn->EquipArmorNow(*item);
    worn->CalculateArmorBonus();
    // The bonus must be recalculated first, so that this uses the new maximum. If that is 120 and
    // the others have lost 30, the part is 0.75. Without any armor the part is 0, which avoids
    // dividing by zero.
    const float part = life.mostArmor > 0 ? (life.mostArmor - lostByOthers) / life.mostArmor : 0;
    ArmorController::ChangeCurrentPlayerArmor(part);
}
