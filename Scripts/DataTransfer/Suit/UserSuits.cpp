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

const std::vector<ShopItem>& ServerSuitData::AllSuits() {
    if (!_all.empty()) return _all;
    for (const std::string& key : GameData::Items("Suits")) {
        const int id = Utils::GetIdFromUglyName(key);
        if (!id) continue;
        ShopItem& suit = _all.emplace_back();
        suit.id = id;
        suit.ItemId = key;
        suit.SlotSortingName = std::to_string(id);
        suit.ShopCategory = "4";
        suit.OpenLevel = GameData::Whole(key, "LevelToOpen");
        suit.rank = GameData::Whole(key, "Rank");
        suit.Type = PrizeType::SUIT;
    }
    return _all;
}
