#include "UserSuits.h"

#include <algorithm>

#include "Dal/DAL/Api/SkinsAPI.h"
#include "Engine/Data/GameData.h"
#include "PropManager.h"
#include "Utils.h"

using DAL::Legacy::SkinsAPI;

ServerCopy UserSuits::_copy{&UserSuits::LoadData};

Routine UserSuits::LoadData() {
    const auto reply = SkinsAPI::GetSuitesAll();
    co_await reply->WaitUntilComplete();
    const auto* const suits = _copy.Take(reply);
    if (!suits) co_return;
    Instance()._owned.clear();
    for (const auto& suit : *suits) Instance()._owned.push_back(suit.Id);
}
void UserSuits::SaveData() const {
    if (!_copy.MayWrite()) return;
    std::vector<Marrow::Legacy::Skins::UserSuite> all;
    for (const int id : _owned) all.emplace_back().Id = int16_t(id);
    SkinsAPI::SetSuitesGroup(all);
}

bool UserSuits::IsHasSuit(const std::string& key) const { return std::ranges::count(_owned, Utils::GetIdFromUglyName(key)); }
void UserSuits::AddSuit(const std::string& key) {
    _copy.WhenLoaded([this, key] {
        const int id = Utils::GetIdFromUglyName(key);
        if (!IsHasSuit(key)) _owned.push_back(id);
        EquipSuit(id);
    });
}
void UserSuits::EquipSuit(int suitId) {
    CurrentSuit = suitId;
    OnCurrentSuitUpdate();
    SaveData();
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
