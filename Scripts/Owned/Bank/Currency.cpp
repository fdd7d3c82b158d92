/*
 * Defines each kind of money by where its balance lives: in the profile, in a store of its own, or
 * nowhere. Changes go through SetUserBalance, which checks network, loading and limit before the
 * kind's own Store keeps the balance and passes it on. The shared objects are made once at startup
 * and found by Get; only shards are made per request. LogCurrency picks the text for a player who
 * lacks money.
 */
#include "Currency.h"

#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Log/Log.h"
#include "PrizeType.h"
#include "Reachability.h"
#include "RoyaleTagsData.h"
#include "ShardCurrency.h"
#include "SyncBuildModules.h"
#include "UpgradePointsData.h"
#include "UserData.h"

using enum CurrencyType;

bool Currency::SetUserBalance(int balance) const {
    // A kind without a server copy skips the second test. With one, nothing is written before it
    // allows that, or a balance that was never loaded could be overwritten.
    if (!Reachability::IsThere() || (Copy() && !Copy()->MayWrite())) return false;
    // Too much is refused whole, not cut to the limit: with 1'499'900 coins, 1'500'100 is turned
    // down and the balance stays. Whoever is already above the limit can still spend: from
    // 1'600'000 down to 1'550'000 passes.
    if (balance > Most() && balance > GetUserBalance()) {
        LogCurrency::Write(balance, CurrencyLogCategory::OFFER_SECRET, *this);
        return false;
    }
    Store(balance);
    return true;
}

namespace {
    // Stands in the player's profile.
    class OfProfile : public Currency {
    public:
        using Send = void (*)(int balance);
        // Keeps a reference to the profile's field, not a copy, so changes made to the field
        // elsewhere are seen at once. The field has to outlive this object.
        OfProfile(CurrencyType type, CurrencyAnalyticsType analytics, int& balance, Send send, int most = INT32_MAX)
            : Currency(type, analytics), _balance(balance), _send(send), _most(most) {}

    private:
        int GetUserBalance() const override { return _balance; }
        int Most() const override { return _most; }
        ServerCopy* Copy() const override { return &UserData::Profile; }
        void Store(int balance) const override {
            // The local value changes first, so whoever reads the balance after Store sees the new
            // one without waiting for an answer. The method may be const because the reference
            // itself doesn't change.
            _balance = balance;
            _send(balance);
        }

        int& _balance;
        Send _send;
        int _most;
    };

    // Has a store of its own, which tells the server by itself.
    template <class Data>
    class OfStore : public Currency {
    public:
        // Data is used through its static members Amount, SetAmount and Copy; a new store must
        // have all three. Most isn't overridden, so no limit applies to these kinds.
        explicit OfStore(CurrencyType type) : Currency(type, CurrencyAnalyticsType::SpecialCurrency) {}

    private:
        int GetUserBalance() const override { return Data::Amount(); }
        ServerCopy* Copy() const override { return &Data::Copy; }
        void Store(int balance) const override { Data::SetAmount(balance); }
    };

    // Has no balance: what costs real money, and what costs nothing.
    class WithoutBalance : public Currency {
    public:
        WithoutBalance(CurrencyType type, CurrencyAnalyticsType analytics, std::string name)
            : Currency(type, analytics), _name(std::move(name)) {}

    private:
        // Asking is a mistake of the caller, but it gets a 0 and a line in the log rather than a
        // crash.
        int GetUserBalance() const override {
            Log::Error("Trying to access balance of " + _name + " Currency");
            return 0;
        }
        void Store(int) const override { Log::Error("Trying to set balance of " + _name + " Currency"); }
        int Most() const override { return INT32_MAX; }

        std::string _name;
    };
}

using Kind = CurrencyAnalyticsType;
using DAL::Legacy::UserAPI;

// These are filled while the program starts. The order between source files isn't fixed there, so
// the initializer of a global elsewhere can't count on them being set.
const Currency::Pointer Currency::Coins = std::make_shared<OfProfile>(
    COINS, Kind::SoftCurrency, UserData::Coins, [](int balance) { UserAPI::SetCoins(balance); }, MAX_COINS);
const Currency::Pointer Currency::Energy = std::make_shared<OfProfile>(
    ENERGY, Kind::HardCurrency, UserData::Energy, [](int balance) { UserAPI::SetEnergy(balance); }, MAX_GEMS);
const Currency::Pointer Currency::UpgradePoints = std::make_shared<OfStore<UpgradePointsData>>(UPGRADE_POINTS);
const Currency::Pointer Currency::Modules = std::make_shared<OfStore<SyncBuildModules>>(BUILD_MODULES);
const Currency::Pointer Currency::Real = std::make_shared<WithoutBalance>(REAL, Kind::Real, "Real");
const Currency::Pointer Currency::Free = std::make_shared<WithoutBalance>(FREE, Kind::None, "Free");
const Currency::Pointer Currency::Key = std::make_shared<OfProfile>(
    KEY, Kind::SpecialCurrency, UserData::Keys, [](int balance) { UserAPI::SetKeys(balance); });
const Currency::Pointer Currency::Experience = std::make_shared<OfProfile>(
    EXPERIENCE, Kind::None, UserData::Score, [](int balance) { UserAPI::SetScore(balance); });
const Currency::Pointer Currency::RoyaleTags = std::make_shared<OfStore<RoyaleTagsData>>(ROYALE_TAGS);

Currency::Pointer Currency::Get(CurrencyType type, const std::string& itemKey) {
    // A new object at each call, as the balance belongs to the item. Two requests for the same
    // item give different pointers, so compare Type() and not the pointers.
    if (type == SHARDS) return std::make_shared<ShardCurrency>(itemKey);
    // A new shared currency must be added to this list too, or asking for it logs an error and
    // yields Free. Free itself is left out because it is what the end returns.
    for (const Pointer& one : {Coins, Energy, UpgradePoints, Modules, Real, Key, Experience, RoyaleTags})
        if (one->Type() == type) return one;
    if (type != FREE) Log::Error("There is no currency " + PrintMember(int(type), MembersOf(type)));
    return Free;
}
Currency::Pointer Currency::Get(PrizeType type, const std::string& itemKey) {
    switch (type) {
        case PrizeType::GOLD:
            return Coins;
        case PrizeType::GEM:
            return Energy;
        case PrizeType::KEY:
            return Key;
        case PrizeType::SHARD:
            return Get(SHARDS, itemKey);
        case PrizeType::BUILD_MODULE:
            return Modules;
        case PrizeType::UPGRADE_POINTS:
            return UpgradePoints;
        // Prizes that aren't money end here without an error, unlike an unknown CurrencyType
        // above.
        default:
            return Free;
    }
}

std::string LogCurrency::GetNotEnoughCurrencyKey(CurrencyType type) {
    switch (type) {
        case COINS:
            return "0365";
        case ENERGY:
            return "0703";
        case KEY:
            return "0666";
        case BUILD_MODULES:
            return "1277";
        case SHARDS:
            return "1359";
        case ROYALE_TAGS:
            return "1365";
        case UPGRADE_POINTS:
            return "ui.globalmessage.upgradepointsnotenough";
        default:
            return "";
    }
}
