/*
 * Changes the worn suit through Wear, which sets the number before it tells the listeners, so that
 * they already read the new one.
 */
#include "UserSuits.h"

#include "Engine/Data/GameData.h"
#include "PropManager.h"

void UserSuits::AddSuit(const std::string& key) {
    Add(key);
    Wear(NumberOf(key));
}
void UserSuits::EquipSuit(int suitId) {
    Wear(suitId);
    SaveData();
}
void UserSuits::Wear(int suitId) {
    CurrentSuit = suitId;
    OnCurrentSuitUpdate();
}
std::string UserSuits::GetSuitPath(int suitId) { return "Suits/" + PropManager::GameDataGetString("Suits" + std::to_string(suitId), "Name"); }
