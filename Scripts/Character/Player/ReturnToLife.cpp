#include "ReturnToLife.h"

#include "AbstractConsumableController.h"
#include "ArmorController.h"
#include "Events.h"
#include "Inventory.h"
#include "PlayerInit.h"
#include "PlayerManager_2.h"
#include "PlayerTeam.h"
#include "WeaponController.h"

void ReturnToLife::OnCreated() {
    if (!_player->isMine()) return;
    const auto hear = [this](const std::string& word) {
        if (word == "Replay") Return();
    };
    Events::broadcastString.Add({this, hear});
}

void ReturnToLife::Return() const {
    // First what he has chosen in a menu meanwhile: armor decides how much
    // health he has, and the weapon is the one that he takes in hand.
    if (ArmorController::Instance()->ArmorChanged()) ArmorController::Instance()->ApplyNewSet();
    if (Inventory::Instance) Inventory::Instance->ApplyEquippedWeapons();

    // A new suit is a new body, and that is the one which has to rise and to hold the weapon.
    Object()->Get<PlayerInit>()->ApplySkin();

    // All is loaded and at hand before he is there.
    for (const Ref<WeaponController>& weapon : Object()->GetAllBelow<WeaponController>()) weapon->Refill();
    AbstractConsumableController::onNewLife();

    PlayerTeam::EvenOut();  // his side decides where he begins

    // Healed, at another place, and armed. The others hear of it.
    _player->Rebirth(false);
}
