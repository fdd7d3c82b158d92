#pragma once
#include "ArmorController.h"
#include "ArmorWearer.h"
#include "PropManager.h"

// On a figure outside battles: it wears what the player does, or what he tries on.
class ArmorOnDummy : public ArmorWearer {
public:
    // There the goggles are pushed up, and would look out of a helmet.
    void Show(const ArmorSet& set) {
        WearArmor(set);
        if (const Ref<SceneObject> goggles = PropManager::FindTransform(Object(), "Goggles")) goggles->SetActive(set.GetKeyInSlot(ArmorSlot::Head).empty());
    }

private:
    void OnCreated() override {
        Events::broadcastString.Add({this, &ArmorOnDummy::CatchEvent});
        if (ArmorController::Instance()->ArmorChanged()) ArmorController::Instance()->ApplyNewSet();  // the battle ended before it could
        CatchEvent("WearShopArmor");
    }
    void CatchEvent(const std::string& word) {
        const Ref<ArmorController> worn = ArmorController::Instance();
        if (word == "WearShopArmor" || word == "WearArmor") Show(worn->curSet());
        if (word == "ClearShopArmor" || word == "ClearArmor") Show({});
    }

    DESCRIBE(ArmorOnDummy, (ArmorWearer), ())
};
