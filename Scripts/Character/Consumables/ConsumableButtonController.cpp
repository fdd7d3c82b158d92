/*
 * Ties a button of the battle to a consumable that the player carries, and turns presses into
 * calls of its controller. Each frame OnFrame checks that the item is still carried and equipped,
 * has Init choose one if not, hears the key, and then updates the controller and the view. Presses
 * that can't be carried out are answered with a sound and, where there is a reason to tell, a
 * message.
 */
#include "ConsumableButtonController.h"

#include "CommandKeys.h"
#include "ConsumableHealthController.h"
#include "ConsumableWeaponController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "HeldControls.h"
#include "KeyInputKeeper.h"
#include "Messages.h"
#include "PrizeManager.h"
#include "PrizeType.h"

void ConsumableButtonController::OnCreated() {
    // Init may replace the controller later, so the handler looks it up when called instead of
    // keeping the present one.
    const auto putAway = [this] {
        if (_consumableController) _consumableController->PutAway();
    };
    HeldControls::onPutAway.Add({this, putAway});
}
void ConsumableButtonController::OnFrame() {
    const CarriedConsumables& carried = CarriedConsumables::Instance();
    // What is taken away from him while he holds it takes its button along, and he can't let go of that any more.
    if (_consumableController && !carried.Has(_itemId)) _consumableController->PutAway();
    const bool isLeft = carried.Has(_itemId) && carried.IsEquipped(_itemId);
    // A controller in use stays even when its item is gone, because replacing it would destroy it
    // in the middle of its work.
    if (!isLeft && !(_consumableController && _consumableController->IsInUse())) Init();
    container->SetActive(carried.Has(_itemId));
    HearKey();
    if (!_consumableController) return;
    _consumableController->Update();
    UpdateView();
}

void ConsumableButtonController::Init() {
    const auto* item = CarriedConsumables::Instance().GetByType(consType);
    // Another item of the type is looked for only when the first choice is missing or used up.
    if (!item || item->Amount <= 0) item = CarriedConsumables::Instance().GetNotEmpty(consType);
    if (!item) return;  // of the last one the pause goes on, for whoever finds the same again
    // The uses go over to the new controller, or changing the item would get round the limit of a
    // life: after 2 of 2 the next one also starts with none.
    const int used = _consumableController ? _consumableController->NumUse() : 0;
    _itemId = item->Id;
    // OnFrame wants the item to be equipped, and would otherwise call Init again each frame.
    if (!CarriedConsumables::Instance().IsEquipped(_itemId)) CarriedConsumables::Instance().Equip(_itemId);
    if (consType == CONSUMABLE_TYPE::Health)
        _consumableController = std::make_unique<ConsumableHealthController>(_itemId, used);
    else _consumableController = std::make_unique<ConsumableWeaponController>(_itemId, used);
    ItemTexture->SetTexture(PrizeManager::GetTexture(PrizeType::CONSUMABLE, _consumableController->GetIconPath()));
}

// In a menu the keys mean something else.
void ConsumableButtonController::HearKey() {
    // _held outlasts a menu, so a key let go there is noticed in the first frame back in battle.
    if (!CommandKeys::areForBattle) return;
    const char* const command = consType == CONSUMABLE_TYPE::Health ? "Health" : "Grenade";
    if (CommandKeys::WentDown(command)) {
        _held = true;
        OnButtonDown();
    } else if (_held && !Input::IsHeld(KeyInputKeeper::GetKeyCode(command))) {
        // Cleared so that one press brings one release, and a key that was never pressed here
        // brings none.
        _held = false;
        OnButtonUp();
    }
}
void ConsumableButtonController::OnButtonDown() {
    constexpr float stays = 2;  // seconds
    if (_consumableController && _consumableController->CanApply()) return _consumableController->OnButtonDown();
    Sounds::Play(Sound::Find("interface/refused"));
    const bool isHealth = consType == CONSUMABLE_TYPE::Health;
    // Asked first because the amount is 0 in this case too, and the message would then promise
    // more later. During a mere pause neither case holds, and only the sound is heard.
    if (!CarriedConsumables::Instance().Has(_itemId))
        Messages::Show(Localization::Text(isHealth ? "hud.noMedkits" : "hud.noGrenades"), stays);
    else if (_consumableController && _consumableController->GetAmount() == 0)
        Messages::Show(Localization::Text(isHealth ? "hud.medkitsLater" : "hud.grenadesLater"), stays);
}
void ConsumableButtonController::OnButtonUp() {
    if (_consumableController) _consumableController->OnButtonUp();
}

void ConsumableButtonController::UpdateView() const {
    constexpr float waiting = 0.45f;
    const int amount = _consumableController->GetAmount();
    const float ready = _consumableController->DelayPercent();
    countLabel->SetText(std::to_string(amount));
    // Grows during the pause, 0.5 at its half, and is emptied when the item is ready instead of
    // staying full.
    waitIndicator->SetFillAmount(ready < 1 ? ready : 0);
    ItemTexture->SetAlpha(ready < 1 || amount == 0 ? waiting : 1);
}
