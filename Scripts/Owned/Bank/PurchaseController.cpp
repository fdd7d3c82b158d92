/*
 * Takes a purchase from the press of a button to its result. What costs game currency is settled
 * within Purchase; what costs money goes to the store and comes back either through OnRefused or
 * through StoreDelivery, which calls Await, GoOn and Tell. _inStore holds the pack from the order
 * until it is refused or no longer waited for, and blocks other purchases meanwhile. _awaited
 * joins it once the store reports the payment.
 */
#include "PurchaseController.h"

#include "Dal/DAL/Api/PurchaseAPI.h"
#include "Dal/DAL/Settings.h"
#include "DateManager.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "GetServerDateTime.h"
#include "LoadingMenuController.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Messages.h"
#include "PurchaseCatalog.h"
#include "QuestionPanel.h"
#include "ShopPurchaseManager.h"
#include "StoreDelivery.h"
#include "UserData.h"
#include "Utils.h"

// The start comes again when another player signs in.
void PurchaseController::Init() {
    // Ends whatever wait is left, even an unpaid one: an empty _awaited equals itself, so GoOn
    // passes its check and clears _inStore too.
    GoOn(_awaited);
    Store::ask = &Ask;
    // Removed first, so that a repeated start doesn't leave the handler in the list twice.
    Store::onRefused.Remove(&OnRefused);
    Store::onRefused.Add(&OnRefused);
    StoreDelivery::BeginAnew();
    // Last, because the handlers have to be in place before the store begins to report.
    Store::Start();
}

void PurchaseController::Purchase(const std::string& itemId) {
    const std::optional<IAP_ItemData> item = PurchaseCatalog::Get(itemId);
    if (!item || !_inStore.empty() || item->reward.WeHaveThis()) return;
    if (item->CostsMoney()) {
        if (StoreDelivery::IsUnderWay(item->reward)) return Messages::Show(Localization::Text("bank.later"), 5);
        if (!ShopPurchaseManager::MaySell()) return onPurchaseResult(itemId, false);
        // Set before the store is asked: OnRefused and Await ignore a product that isn't named
        // here.
        _inStore = itemId;
        return Store::Buy(itemId, std::to_string(DAL::Settings::UserId()));
    }
    const auto handOver = [&] { return item->reward.Give(); };
    const bool isSold =
        ShopPurchaseManager::Buy(item->price, CurrencyLogCategory::BANK, itemId, handOver, "bank.noRoom");
    if (isSold) Present(*item);
    onPurchaseResult(itemId, isSold);
}

// Closing the panel counts as a no, so the store gets its answer that way too.
void PurchaseController::Ask(const Store::Product& product, const Store::Answer& answer) {
    QuestionPanel::Show({.text = Localization::Text("bank.pay", product.title, product.text),
        .title = Localization::Text("bank.pay.title"),
        .yes = Localization::Text("bank.pay.yes"),
        .onYes = [answer] { answer(true); },
        .onNo = [answer] { answer(false); },
        .onClose = [answer] { answer(false); }});
}

void PurchaseController::OnRefused(const std::string& itemId, Store::Refusal why) {
    if (_inStore != itemId) return;
    if (why == Store::Refusal::Declined) Messages::Show(Localization::Text("bank.declined"), 3);
    if (why == Store::Refusal::NotThere) Messages::Show(Localization::Text("bank.closed"), 3);
    _inStore.clear();
    Tell(itemId, false);
}

// A purchase left from an earlier run finds _inStore empty and is delivered without the waiting
// screen.
void PurchaseController::Await(const Store::Purchase& purchase) {
    constexpr float patience = 6;
    if (_inStore != purchase.product || !_awaited.empty()) return;
    _awaited = purchase.number;
    LoadingMenuController::Instance()->SetPayment(true);
    Events::OnPurchaseStart(purchase.product);
    // The number is copied, since the call comes later. If the goods arrive after 3 seconds, GoOn
    // has cleared _awaited and this does nothing; otherwise the player is released at 6 while the
    // delivery runs on.
    Utils::DelayedCall(patience, [number = purchase.number] {
        if (!IsAwaited(number)) return;
        Messages::Show(Localization::Text("bank.later"), 5);
        GoOn(number);
    });
}
// Both the timer and the delivery call this; whoever comes second finds another number or none and
// leaves a newer purchase alone.
void PurchaseController::GoOn(const std::string& number) {
    if (!IsAwaited(number)) return;
    _awaited.clear();
    const std::string itemId = std::exchange(_inStore, "");
    if (itemId.empty()) return;
    LoadingMenuController::Instance()->SetPayment(false);
    Events::OnPurchaseEnd(itemId);
}

void PurchaseController::Tell(const std::string& itemId, bool succeeded) {
    onPurchaseResult(itemId, succeeded);
    DateManager::OnPurchaseComplete(succeeded);
}

void PurchaseController::Present(const IAP_ItemData& item) {
    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {item.reward.type, item.reward.count, item.reward.prizeId});
}

Routine PurchaseController::LoadPurchases() {
    const auto reply = DAL::Common::PurchaseAPI::GetAll();
    co_await reply->WaitUntilComplete();
    // A failed request keeps the list as it was.
    if (reply->Succeeded() && reply->Result()->Items) Purchases = *reply->Result()->Items;
}

// Takes the last entry in the order the server sent; nothing sorts them here.
DateTime PurchaseController::LastDonate() { return Purchases.empty() ? Content::minDate : Purchases.back().Date; }
int PurchaseController::DaysWithoutDonate() { return (GetServerDateTime::dtm - LastDonate()).Days(); }
