#include "GlobalVariables.h"

#include "Events.h"

void GlobalVariables::SetPlayerHealth(float health) {
    if (std::exchange(_health, health) != health) Events::onHealthChanged();
}
void GlobalVariables::SetPlayerArmor(float armor) {
    if (std::exchange(_armor, armor) != armor) Events::onArmorChanged();
}

bool GlobalVariables::InGaragePlayer() { return Scenes::Active().Name() == "GaragePlayer"; }
