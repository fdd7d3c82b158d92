/*
 * Turns the configured list of packs into IAP_ItemData, finds one of them by its name and words
 * its price. A line goes through Json into a Line, and from there its words become a prize type
 * and a currency; a throw on the way costs that line alone. Items reads the configuration anew at
 * each call and Get searches a fresh list, so no state is kept between calls.
 */
#include "PurchaseCatalog.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Log/Log.h"
#include "Engine/Services/Store.h"
#include "Engine/Text/Text.h"
#include "ItemKind.h"
#include "PrizeType.h"

namespace {
    // A line of the configuration.
    struct Line {
        std::string itemId, prizeId, prize = "NONE", currency = "REAL";
        int price = -1, reward_count = 0, reward_free = 0;

        DESCRIBE(Line, (), (itemId, prizeId, price, reward_count, reward_free, prize, currency))
    };
}

static IAP_ItemData Read(const Json& text) {
    Line line;
    std::string mistake;
    if (!Json::Read(text.Print(), line, &mistake)) throw BadValue(mistake);
    const Prize reward{Value(line.prize).As<PrizeType>(), line.prizeId, "", line.reward_count};
    // Checked while reading, so that a pack whose prize has no way of being given is never offered
    // for payment.
    if (line.itemId.empty() || !ItemKind::Of(reward.type).give)
        throw BadValue("a pack needs a name and something that can be given: " + text.Print());
    const Currency::Pointer currency = Currency::Get(Value(line.currency).As<CurrencyType>(), line.itemId);
    return {line.itemId, Price::GetPrice(line.price, currency), reward, line.reward_free};
}

// A line that can't be sold is left out, and so is a second one of the same name.
std::vector<IAP_ItemData> PurchaseCatalog::Items() {
    std::vector<IAP_ItemData> all;
    Json list;
    std::string mistake;
    const std::string lines = ConfigurationValues::GetConfigurationStringByPlatform("IAPList_");
    if (!Json::Parse(lines, list, &mistake)) Log::Error("What the bank sells can't be read: " + mistake);
    for (size_t i = 0; i < list.Size(); i++)
        Guard("reading what the bank sells", [&] {
            IAP_ItemData item = Read(list[i]);
            // The first line of a name wins: of a, b, a the list keeps a, b. Get relies on a name
            // meaning one pack.
            if (!std::ranges::count(all, item.itemId, &IAP_ItemData::itemId)) all.push_back(std::move(item));
        });
    return all;
}
std::optional<IAP_ItemData> PurchaseCatalog::Get(const std::string& itemId) {
    const std::vector<IAP_ItemData> all = Items();
    const auto found = std::ranges::find(all, itemId, &IAP_ItemData::itemId);
    // A copy, since the list it was found in ends with this call.
    return found == all.end() ? std::nullopt : std::optional(*found);
}

// While the store is closed the configuration knows what it costs.
std::string IAP_ItemData::PriceText() const {
    if (!CostsMoney()) return Text::Grouped(price.Value);
    if (const auto product = Store::Find(itemId)) return product->text;
    // For a pack "gems" the key is "gemsPrice", and a value of 5 is shown as "5 $".
    const std::string usual = ConfigurationValues::GetConfigurationString(itemId + "Price");
    return usual.empty() ? Localization::Text("0049") : usual + " $";
}
