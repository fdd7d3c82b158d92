/*
 * Runs one routine for each purchase that the store reports as paid. Begin starts Bring, which
 * asks the server, waits for a fitting moment, gives the goods, saves them with a mark, tells the
 * player, waits for the sending and confirms. The mark in PostponeController decides whether the
 * goods were already given, so a purchase that is reported again isn't given twice. _underWay
 * holds the routines by purchase number, for stopping them and for IsUnderWay.
 */
#include "StoreDelivery.h"

#include <algorithm>

#include "Dal/DAL/Api/PurchaseAPI.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Routines/LastingWork.h"
#include "Events.h"
#include "Garage.h"
#include "MenuController.h"
#include "Messages.h"
#include "PopupWindowsController.h"
#include "PostponeController.h"
#include "PurchaseCatalog.h"
#include "PurchaseController.h"
#include "ServerCopy.h"

void StoreDelivery::BeginAnew() {
    // Stopped before the next player begins, or a routine of the last one could hand its goods to
    // him.
    for (auto& [number, delivery] : std::exchange(_underWay, {})) delivery.routine.Stop();
    Store::onPaid.Remove(&Begin);
    Store::onPaid.Add(&Begin);
}
// What another player has paid for waits until he is back.
void StoreDelivery::Begin(const Store::Purchase& purchase) {
    if (!purchase.buyer.empty() && purchase.buyer != std::to_string(DAL::Settings::UserId())) return;
    // Before Bring, which reads at its start whether somebody waits for this purchase.
    PurchaseController::Await(purchase);
    _underWay[purchase.number] = {purchase.product, LastingWork::Start(Bring(purchase))};
}
// Finished routines stay in the map and are skipped here. A prize without an id, such as money,
// never counts as under way and may be bought again meanwhile.
bool StoreDelivery::IsUnderWay(const Prize& item) {
    return !item.prizeId.empty() && std::ranges::any_of(_underWay, [&](const auto& one) {
        if (!one.second.routine.IsRunning()) return false;
        const std::optional<IAP_ItemData> pack = PurchaseCatalog::Get(one.second.product);
        return pack && pack->reward.type == item.type && pack->reward.prizeId == item.prizeId;
    });
}

namespace {
    // Stores put texts into texts; each of them has some of these.
    struct Receipt {
        std::string store, payload, json, storePurchaseJsonString, purchaseToken, signature;

        static Receipt In(const std::string& text) {
            Receipt read;
            // Mistakes are ignored: text that can't be read leaves the fields empty, and that ends
            // as an empty token.
            Json::Read(text, read, nullptr, {.anyCase = true});
            return read;
        }
        DESCRIBE(Receipt, (), (store, payload, json, storePurchaseJsonString, purchaseToken, signature))
    };
}

// The token lies three texts deep: receipt, payload, then json with its purchaseToken. For "UDP"
// the third is storePurchaseJsonString, and its signature serves as the token.
std::string StoreDelivery::TokenOf(const std::string& receipt) {
    const Receipt full = Receipt::In(receipt), payload = Receipt::In(full.payload);
    if (full.store == "UDP") return Receipt::In(payload.storePurchaseJsonString).signature;
    return Receipt::In(payload.json).purchaseToken;
}

// What the player has just paid for he waits for, also in the bank.
static bool MayHandOver(bool isNew) {
    return Garage::IsHere() && ServerCopy::MayGive() && (isNew || PopupWindowsController::IsScreenFree());
}

// Not over what he paints.
static bool MayPresent() { return Garage::IsHere() && !MenuController::AreHidden(); }

// After the player has spent something, or in the garage of another visit.
static std::function<bool()> MayHaveRoomAgain(const Currency::Pointer& purse) {
    // The balance is remembered when the wait begins: from 500, a fall to 499 is enough for
    // another try.
    return [purse, full = purse->GetUserBalance()] { return purse->GetUserBalance() < full || !Garage::IsHere(); };
}

// The purchase is taken by value, because the routine outlives its caller; `id` refers to that
// copy.
Routine StoreDelivery::Bring(Store::Purchase purchase) {
    const std::string& id = purchase.product;
    const std::optional<IAP_ItemData> item = PurchaseCatalog::Get(id);
    const std::optional<Store::Product> product = Store::Find(id);  // the price list may have changed since
    const std::string token = TokenOf(purchase.receipt);
    bool isNew = PurchaseController::IsAwaited(purchase.number);
    const auto giveUp = [&](const char* reason) {
        // The message is shown once, and from then on the purchase counts as an old one that waits
        // for a free screen.
        if (std::exchange(isNew, false)) Messages::Show(Localization::Text(reason), 5);
        PurchaseController::GoOn(purchase.number);
        PurchaseController::Tell(id, false);
    };
    if (!item || token.empty()) {
        Log::Error("Nobody knows what was bought: " + id);
        co_return giveUp("bank.invalid");
    }
    const bool isSubscription = product && product->kind == Store::Kind::Subscription;
    // Only a failed request is repeated, every 2 seconds while the player waits and every 10 after
    // that. An answer that the purchase is invalid ends it.
    while (true) {
        const auto reply = DAL::Common::PurchaseAPI::Buy(
            token, purchase.number, id, Marrow::Enums::PurchaseType::Simple, isSubscription);
        co_await reply->WaitUntilComplete();
        if (reply->Succeeded() && !reply->Result()->IsValid) co_return giveUp("bank.invalid");
        if (reply->Succeeded()) break;
        co_await RealSeconds(PurchaseController::IsAwaited(purchase.number) ? 2 : 10);
    }

    const auto isMarked = [number = purchase.number] { return PostponeController::IsMarked(number); };
    do {
        co_await Until([=] { return MayHandOver(isNew); });
        // A mark that is already there means that an earlier run gave the goods, so only telling
        // and confirming remain.
        if (!isMarked()) {
            if (!item->reward.Give()) {
                if (isNew) giveUp("bank.full");
                co_await Until(MayHaveRoomAgain(Currency::Get(item->reward.type)));
                // This jumps to the condition of the loop; no mark is set yet, so the goods are
                // tried again.
                continue;
            }
            // Nothing waits between giving and marking, so both get into the same save. Apart, a
            // crash could lose the goods or give them twice.
            PostponeController::Mark(purchase.number);
            PostponeController::SaveNow();
            LogCurrency::Write(item->reward.count, CurrencyLogCategory::BANK, *Currency::Get(item->reward.type));
            if (!PostponeController::IsSaved()) co_await Until(&PostponeController::IsSaved);
        }
        PurchaseController::GoOn(purchase.number);
        PurchaseController::Tell(id, true);
        if (!MayPresent()) co_await Until(&MayPresent);
        PurchaseController::Present(*item);
        co_await Until([=] { return PostponeController::IsAllSent() || !isMarked(); });
    } while (!isMarked());  // another game had changed the account, and the goods were refused
    // Confirmed before the mark goes: if the game ends in between, the next report still finds the
    // mark. The other way round the goods would be given again.
    Store::Confirm(purchase.number);
    PostponeController::Unmark(purchase.number);
    co_await PurchaseController::LoadPurchases();
}
