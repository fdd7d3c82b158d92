#pragma once
#include <algorithm>
#include <memory>
#include <string>

#include "CurrencyType.h"
#include "Engine/Events/HandlerList.h"

class ServerCopy;
enum class PrizeType : uint8_t;

// One kind of money, or of what counts like money. Balances are read and changed only through it: it knows where the
// balance lives, how much fits, and how the server is told.
//
// A new kind is a member of CurrencyType, a line here, and one in Currency.cpp, with a record like UpgradePointsData
// for the server. AddToPlayer then gives it, and a BalanceLabel shows it.
class Currency {
public:
    using Pointer = std::shared_ptr<const Currency>;
    static const Pointer Coins, UpgradePoints, Modules, Real, Free, Key, Experience, RoyaleTags;
    static const Pointer Energy;  // gems
    // `itemKey` is only needed for shards, which each item has its own of.
    static Pointer Get(CurrencyType type, const std::string& itemKey = "");
    static Pointer Get(PrizeType type, const std::string& itemKey = "");

    static constexpr int MAX_COINS = 1'500'000, MAX_GEMS = 1'800'000;

    virtual ~Currency() = default;
    CurrencyType Type() const { return _type; }
    CurrencyAnalyticsType GetAnalyticsType() const { return _analyticsType; }
    virtual int GetUserBalance() const = 0;
    // False, and nothing changes, when there is no network, when it is more than fits, or when the balance could not be
    // loaded. A balance that goes down always fits.
    bool SetUserBalance(int balance) const;
    // How much more fits.
    int Room() const { return Most() == INT32_MAX ? INT32_MAX : std::max(0, Most() - GetUserBalance()); }
    // Of the balance; none when it has none.
    virtual ServerCopy* Copy() const { return nullptr; }

protected:
    Currency(CurrencyType type, CurrencyAnalyticsType analyticsType) : _type(type), _analyticsType(analyticsType) {}
    virtual int Most() const { return INT32_MAX; }
    virtual void Store(int balance) const = 0;  // keeps it and tells the server

private:
    CurrencyType _type;
    CurrencyAnalyticsType _analyticsType;
};

// Says why a balance has changed, for whoever counts that.
class LogCurrency {
public:
    static inline HandlerList<int, CurrencyLogCategory, const Currency&> onWritten;
    static void Write(int amount, CurrencyLogCategory category, const Currency& currency) {
        onWritten(amount, category, currency);
    }
    static std::string GetNotEnoughCurrencyKey(CurrencyType type);  // of the text that the player sees
};
