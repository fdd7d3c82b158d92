/*
 * Puts suits on and finds their templates. CurrentSuit is set first, as the handlers and
 * UserSkins::SaveUsed read it.
 */
#include "UserSuits.h"

#include "GameDataValues.h"
#include "UserSkins.h"

template class OwnedItems<UserSuits, Marrow::Legacy::Skins::UserSuite>;

void UserSuits::AddSuit(const std::string& key) {
    Add(key);
    EquipSuit(NumberOf(key));
}
void UserSuits::EquipSuit(int suitId) {
    CurrentSuit = suitId;
    OnCurrentSuitUpdate();
    UserSkins::SaveUsed();
}
std::string UserSuits::GetSuitPath(int suitId) {
    // Suit 3 is looked up as "Suits3" in the tables.
    return "Suits/" + GameDataValues::GameDataGetString("Suits" + std::to_string(suitId), "Name");
}
