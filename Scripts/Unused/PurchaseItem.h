#pragma once
#include "Engine/Interface/Button.h"
#include "PurchaseController.h"

// On a button outside of the bank: it buys a pack of the PurchaseCatalog. How that ends the data may answer, with onSuccess and onFail.
class PurchaseItem : public Component {
    std::string itemId;
    ActionList onSuccess, onFail;

    void OnCreated() override {
        Object()->Get<Button>()->onClick.Add({this, [this] { PurchaseController::Purchase(itemId); }});
        PurchaseController::onPurchaseResult.Add({this, [this](const std::string& id, bool succeeded) {
                                                      if (id == itemId) (succeeded ? onSuccess : onFail)();
                                                  }});
    }

    DESCRIBE(PurchaseItem, (Component), (), (itemId, onSuccess, onFail))
};
