#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "PurchaseCatalog.h"
#include "PurchaseController.h"

// On a button outside of the bank: it buys a pack of the PurchaseCatalog, and may say what that costs. How it ends the
// data may answer, with onSuccess and onFail.
class PurchaseItem : public Component {
    std::string itemId;
    Ref<Label> _price;
    ActionList onSuccess, onFail;

    void OnCreated() override {
        if (const auto pack = PurchaseCatalog::Get(itemId); pack && _price) _price->SetText(pack->PriceText());
        Object()->Get<Button>()->onClick.Add({this, [this] { PurchaseController::Purchase(itemId); }});
        const auto answer = [this](const std::string& id, bool succeeded) {
            if (id == itemId) (succeeded ? onSuccess : onFail)();
        };
        PurchaseController::onPurchaseResult.Add({this, answer});
    }

    DESCRIBE(PurchaseItem, (Component), (), (itemId, _price, onSuccess, onFail))
};
