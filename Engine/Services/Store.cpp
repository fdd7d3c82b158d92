/*
 * Sells without taking money: it reads the price list, has the game ask the player, and tells the
 * outcome through onPaid or onRefused. A purchase is stored before it is told and stays stored
 * until Confirm takes it out, so listeners can hear of the same number again after each Start.
 * Until the later step of Start has run there are no products, and Buy ends in NotThere.
 */
#include "Store.h"

#include <algorithm>
#include <memory>

#include "Engine/Content/Resources.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Log/Log.h"
#include "Engine/Program/Setting.h"
#include "Engine/Text/Guid.h"
#include "Engine/Time/Frame.h"

enum class StorePays { Asked, Always, Never };
DESCRIBE_ENUM(StorePays, (Asked, Always, Never))

static const Setting<bool> isThere("StoreOpen", true);
static const Setting<StorePays> pays("StorePays", StorePays::Asked);

static constexpr const char* unconfirmed = "StoreUnconfirmed";
static std::vector<Store::Purchase> Unconfirmed() {
    std::vector<Store::Purchase> all;
    if (const std::string text = StoredSettings::Account().Get(unconfirmed, ""); !text.empty()) Json::Read(text, all);
    return all;
}

void Store::Start() {
    Frame::Later([] {
        _isOpen = isThere;
        onStarted(_isOpen);
        if (!_isOpen) return;
        // Goes over a copy, so a listener may call Confirm from inside onPaid.
        for (const Purchase& purchase : Unconfirmed()) onPaid(purchase);
    });
}

std::vector<Store::Product> Store::Products() {
    std::vector<Product> all;
    Json list;
    std::string mistake;
    if (!_isOpen || !isThere) return all;
    if (!Json::Parse(Resources::ReadFile(Resources::Find("Services/products", ".json")), list, &mistake))
        Log::Error("The price list can't be read: " + mistake);
    // Falls back to English when the text isn't there in the player's language.
    const auto inHisLanguage = [](const Json& texts) {
        return texts[texts.Has(Localization::Language()) ? Localization::Language() : "English"].Text();
    };
    for (size_t i = 0; i < list.Size(); i++) {
        const Json one = list[i];
        Product& product = all.emplace_back();
        product.id = one["id"].Text();
        product.kind = Value(one["kind"].Text()).As<Kind>();
        one["price"].ToNumber(product.price);
        product.currency = one["currency"].Text();
        product.title = inHisLanguage(one["title"]);
        product.text = inHisLanguage(one["text"]);
    }
    return all;
}
std::optional<Store::Product> Store::Find(const std::string& id) {
    // Reads and parses the whole list anew at each call.
    const std::vector<Product> all = Products();
    const auto found = std::ranges::find(all, id, &Product::id);
    return found == all.end() ? std::nullopt : std::optional(*found);
}

void Store::Buy(const std::string& id, const std::string& buyer) {
    const std::optional<Product> product = Find(id);
    // Put off to a later frame, so that Buy has returned before its caller hears of the refusal.
    const auto refuse = [id](Refusal why) { Frame::Later([=] { onRefused(id, why); }); };
    if (!product) return refuse(Refusal::NotThere);
    if (pays == StorePays::Never) return refuse(Refusal::Declined);
    const auto end = [=](bool yes) { yes ? Frame::Later([=] { Pay(id, buyer); }) : refuse(Refusal::Cancelled); };
    if (pays == StorePays::Always) return end(true);

    // Lives as long as somebody may still answer.
    struct Question {
        std::function<void(bool)> end;
        // Runs when the last copy of the answer function is gone. If nobody has answered by then,
        // the purchase ends as Cancelled.
        ~Question() { Say(false); }
        void Say(bool yes) {
            // Empties `end` before the call, so that a second answer, or the destructor after a
            // first one, finds nothing to do.
            if (const auto say = std::exchange(end, {})) say(yes);
        }
    };
    const auto question = std::make_shared<Question>(end);
    // Without an `ask` the question dies as Buy returns, which counts as a no.
    if (ask) ask(*product, [question](bool yes) { question->Say(yes); });
}

// On the disk before anybody hears of it. The receipt is a text in a text in a text, as stores write them.
void Store::Pay(const std::string& id, const std::string& buyer) {
    if (!Find(id)) return onRefused(id, Refusal::NotThere);  // it has closed while he was asked
    const auto write = [](std::initializer_list<std::pair<const char*, std::string>> members) {
        Json json;
        json.SetObject();
        for (const auto& [name, text] : members) json.Add(name).SetText(text);
        return json.Print();
    };
    const std::string number = Guid::Make().Print();
    const std::string proof = write(
        {{"orderId", number}, {"productId", id}, {"purchaseState", "0"}, {"purchaseToken", Guid::Make().Print()}});
    // Whoever reads the receipt has to parse it, then its payload, then the "json" inside that.
    const std::string payload = write({{"json", proof}, {"signature", ""}});
    const std::string receipt = write({{"store", "Local"}, {"transactionId", number}, {"payload", payload}});
    const Purchase purchase{number, id, receipt, buyer};
    std::vector<Purchase> all = Unconfirmed();
    all.push_back(purchase);
    if (!StoredSettings::Account().Change({{unconfirmed, Json::Write(all)}})) {
        // Takes the purchase out again, since one that was told as declined must not come up as
        // paid at a later start.
        Confirm(number);
        return onRefused(id, Refusal::Declined);
    }
    onPaid(purchase);
}

void Store::Confirm(const std::string& number) {
    std::vector<Purchase> all = Unconfirmed();
    // An unknown number removes nothing; the list is then stored as it was.
    std::erase_if(all, [&](const Purchase& one) { return one.number == number; });
    StoredSettings::Account().Set(unconfirmed, Json::Write(all));
}
