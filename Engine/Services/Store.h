#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Engine/Describe/Describe.h"
#include "Engine/Events/HandlerList.h"

// The store that sells for real money. It has its own price list. What was paid is told again at each start until it is
// confirmed, so confirm it once the buyer has his goods; what is never confirmed is paid back. Here nobody takes money:
// Assets/Services/products.json is the price list, and the game shows the question whether to pay.
// --set StorePays=Always: nobody is asked; Never: each payment is declined. --set StoreOpen=0: it can't be reached.
class Store {
public:
    enum class Kind { Consumable, NonConsumable, Subscription };
    struct Product {
        std::string id;
        Kind kind = Kind::Consumable;
        double price = 0;
        std::string currency;     // "USD"
        std::string title, text;  // what it is, and the price as one reads it; in the player's language
    };
    struct Purchase {
        std::string number;  // of this one alone
        std::string product;
        std::string receipt;  // for those who check it
        std::string buyer;    // as he was named to Buy

        DESCRIBE(Purchase, (), (number, product, receipt, buyer))
    };

    static void Start();
    static inline HandlerList<bool> onStarted;  // whether it is open
    static std::vector<Product> Products();     // none before it is open
    static std::optional<Product> Find(const std::string& id);

    // Ends with onPaid or onRefused. Other players may use the same machine: `buyer` tells their purchases apart.
    static void Buy(const std::string& id, const std::string& buyer = "");
    static inline HandlerList<const Purchase&> onPaid;
    // By the player, by whoever takes the money, or since the store or the product isn't there.
    enum class Refusal { Cancelled, Declined, NotThere };
    static inline HandlerList<const std::string&, Refusal> onRefused;  // the product
    static void Confirm(const std::string& number);

    // Asks the player, and answers once. An answer that is thrown away is a no.
    using Answer = std::function<void(bool)>;
    static inline std::function<void(const Product&, const Answer&)> ask;

private:
    static void Pay(const std::string& id, const std::string& buyer);

    static inline bool _isOpen = false;
    BEGINS_ANEW(ask, _isOpen)
};
DESCRIBE_ENUM(Store::Refusal, (Cancelled, Declined, NotThere))
DESCRIBE_ENUM(Store::Kind, (Consumable, NonConsumable, Subscription))
