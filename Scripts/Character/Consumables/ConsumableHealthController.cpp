#include "ConsumableHealthController.h"

#include "CarriedConsumables.h"
#include "Engine/Data/Localization.h"
#include "Engine/Sound/Sounds.h"
#include "GameDataValues.h"
#include "GlobalVariables.h"
#include "Messages.h"

// Shares of the most that he can have.
bool ConsumableHealthController::CheckCanUse(float health, float armor) {
    if (health == 0 && GlobalVariables::maxPlayerArmor <= 0) {
        Messages::Show(Localization::Text("1016"), 1);
        return false;
    }
    return (health > 0 && GlobalVariables::playerHealth() < GlobalVariables::maxPlayerHealth) ||
           (armor > 0 && GlobalVariables::playerArmor() < GlobalVariables::maxPlayerArmor);
}

void ConsumableHealthController::OnButtonDown() {
    if (!CanApply() || GlobalVariables::isDead) return;
    const int level = CarriedConsumables::Instance().Get(_consumableId)->Level;
    const float health = GameDataValues::GameDataGetProperty(_item, "IncreaseHealth", level), armor = GameDataValues::GameDataGetProperty(_item, "IncreaseArmor", level);
    if (!CheckCanUse(health, armor)) return Sounds::Play(Sound::Find("interface/refused"));

    // Armor that he found without wearing a set is above what he can have.
    const auto raised = [](float now, float most, float share) { return std::max(now, std::min(now + most * share, most)); };
    GlobalVariables::SetPlayerHealth(raised(GlobalVariables::playerHealth(), GlobalVariables::maxPlayerHealth, health));
    GlobalVariables::SetPlayerArmor(raised(GlobalVariables::playerArmor(), GlobalVariables::maxPlayerArmor, armor));
    Sounds::Play(Sound::Find(health > 0 ? "things/pickup/health" : "things/pickup/armor"));
    CarriedConsumables::Instance().Spend(_consumableId);
    CountUse();
}
