#include "UserSkins.h"

#include "Dal/DAL/Api/SkinsAPI.h"
#include "PropManager.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"
#include "Utils.h"

using DAL::Legacy::SkinsAPI;

ServerCopy UserSkins::_copy{&UserSkins::LoadSkinsData};

Routine UserSkins::LoadData() {
    co_await LoadSkinsData();
    co_await LoadUsedData();
    co_await UserSkinsCustom::LoadData();
}
Routine UserSkins::LoadSkinsData() {
    const auto reply = SkinsAPI::GetSimpleAll();
    co_await reply->WaitUntilComplete();
    const auto* const skins = _copy.Take(reply);
    if (!skins) co_return;
    _owned.clear();
    for (const auto& skin : *skins) _owned.insert(skin.Id);
}
Routine UserSkins::LoadUsedData() {
    const auto reply = SkinsAPI::GetUsed();
    co_await reply->WaitUntilComplete();
    if (!reply->Succeeded()) co_return;
    const auto& worn = *reply->Result();
    if (worn.Type == SkinType::Suite) UserSuits::Instance().EquipSuit(worn.SkinId);
    else SetSkinState(worn.Type, worn.SkinId);
}

void UserSkins::SetSkinState(SkinType skinType, int16_t skinId) {
    SkinState = {skinId, skinType};
    UserSuits::Instance().CurrentSuit = skinType == SkinType::Suite ? skinId : UserSuits::DEFAULT_SUIT;
}

bool UserSkins::HasSkin(const std::string& uglyName) { return _owned.contains(Utils::GetIdFromUglyName(uglyName)); }
bool UserSkins::IsEquiped(const std::string& uglyName) { return SkinState.SkinId == Utils::GetIdFromUglyName(uglyName); }

void UserSkins::AddSkin(const std::string& uglyName) {
    _copy.WhenLoaded([id = Utils::GetIdFromUglyName(uglyName)] {
        Marrow::Legacy::Skins::UserSkin skin;
        skin.Id = id;
        _owned.insert(id);
        SkinsAPI::SetSimpleGroup({skin});
    });
}
void UserSkins::Equip(const std::string& uglyName) {
    SetSkinState(SkinType::Simple, Utils::GetIdFromUglyName(uglyName));
    OnSkinChanged();
    SaveUsed();
}
void UserSkins::SaveUsed() { SkinsAPI::SetUsed(SkinState); }

std::string UserSkins::GetUglyNameCurrentSkin() {
    if (SkinState.Type == SkinType::Custom) return UserSkinsCustom::GetStringTexture(SkinState.SkinId);
    return GetUglyNameById(SkinState.Type == SkinType::Simple ? SkinState.SkinId : DEFAULT_SKIN_ID);
}

Material UserSkins::GetUglyMaterialSkin(const std::string& skinName) {
    constexpr size_t longestName = 20;
    return skinName.size() <= longestName ? Material::Load("Skins/" + skinName) : PropManager::ConverStringToMaterial(skinName);
}
