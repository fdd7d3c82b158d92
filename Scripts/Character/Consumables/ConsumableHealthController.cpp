#include "ConsumableHealthController.h"

#include "CarriedConsumables.h"
#include "Engine/Data/Localization.h"
#include "Engine/Sound/Sounds.h"
#include "GameDataValues.h"
#include "Life.h"
#include "Messages.h"

// Shares of the most that he can have. Whoever lacks nothing of it reads so.
bool ConsumableHealthController::CheckCanUse(float health, float armor) {
    constexpr float stays = 2;  // seconds
    const Life& life = Life::Mine();
    if ((health > 0 && life.Health() < life.mostHealth) || (armor > 0 && life.Armor() < life.mostArmor)) return true;
    const char* const why = health > 0 ? "hud.healthy" : life.mostArmor > 0 ? "hud.armorWhole" : "1016";
    Messages::Show(Localization::Text(why), stays);
    return false;
}

void ConsumableHealthController::OnButtonDown() {
    Life& life = Life::Mine();
    if (!CanApply() || life.isOver) return;
    const int level = CarriedConsumables::Instance().Get(_consumableId)->Level;
    const float health = GameDataValues::GameDataGetProperty(_item, "IncreaseHealth", level);
    const float armor = GameDataValues::GameDataGetProperty(_item, "IncreaseArmor", level);
    if (!CheckCanUse(health, armor)) return Sounds::Play(Sound::Find("interface/refused"));

    // Armor that the player found without wearing a set is above what he can have.
    const auto raised = [](float now, float most, float share) {
        return std::max(now, std::min(now + most * share, most));
    };
    life.SetHealth(raised(life.Health(), life.mostHealth, health));
    life.SetArmor(raised(life.Armor(), life.mostArmor, armor));
    Sounds::Play(Sound::Find(health > 0 ? "things/pickup/health" : "things/pickup/armor"));
    CarriedConsumables::Instance().Spend(_consumableId);
    CountUse();
}
