/*
 * Holds what the player wears as an id with a type and keeps the current suit in UserSuits in line
 * with it. SetSkinState changes both in memory, and SaveUsed sends the state once the copy is
 * good. UserSkinsCustom equips painted skins through the same two functions.
 */
#include "UserSkins.h"

#include "Engine/Data/GameData.h"
#include "Engine/Drawing/Model.h"
#include "PropManager.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"

using DAL::Legacy::SkinsAPI;

ServerCopy UserSkins::_worn{SkinsAPI::Worn.set, &UserSkins::LoadUsedData};

Routine UserSkins::LoadData() {
    co_await OwnedItems::LoadData();
    co_await LoadUsedData();
    co_await UserSkinsCustom::LoadData();
}
Routine UserSkins::LoadUsedData() {
    const auto reply = _worn.Asked(SkinsAPI::GetUsed());
    co_await reply->WaitUntilComplete();
    _worn.SetLoaded(reply->Succeeded());
    if (!reply->Succeeded()) co_return;
    State worn{reply->Result()->SkinId, reply->Result()->Type};
    for (const DAL::DataTransportTask& change : _worn.Unsent())
        worn = {Value(change.Field("skinId")).As<int16_t>(), SkinType(Value(change.Field("skinType")).As<uint8_t>())};
    // EquipSuit tells the listeners of the suit, which SetSkinState does not.
    if (worn.Type == SkinType::Suite) UserSuits::Instance().EquipSuit(worn.SkinId);
    else SetSkinState(worn.Type, worn.SkinId);
}

void UserSkins::SetSkinState(SkinType skinType, int16_t skinId) {
    SkinState = {skinId, skinType};
    // A skin of another type takes the suit off: id 5 as a suit gives CurrentSuit 5, as a simple
    // skin 0.
    UserSuits::Instance().CurrentSuit = skinType == SkinType::Suite ? skinId : UserSuits::DEFAULT_SUIT;
}

bool UserSkins::IsWorn(const std::string& uglyName) {
    return SkinState == State{int16_t(Utils::GetIdFromUglyName(uglyName)), SkinType::Simple} && UserSuits::Instance().IsDefaultSuit();
}

void UserSkins::Equip(const std::string& uglyName) {
    SetSkinState(SkinType::Simple, Utils::GetIdFromUglyName(uglyName));
    OnSkinChanged();
    SaveUsed();
}
void UserSkins::SaveUsed() {
    // The choice is captured by value, because a repeated load overwrites SkinState before the
    // waiting change runs. The change therefore sets it again before sending.
    _worn.WhenLoaded([worn = SkinState] {
        SetSkinState(worn.Type, worn.SkinId);
        SkinsAPI::SetUsed(worn);
    });
}

std::string UserSkins::GetUglyNameCurrentSkin() {
    if (SkinState.Type == SkinType::Custom) return UserSkinsCustom::GetStringTexture(SkinState.SkinId);
    return GetUglyNameById(SkinState.Type == SkinType::Simple ? SkinState.SkinId : DEFAULT_SKIN_ID);
}

void UserSkins::PutOn(const Ref<SceneObject>& figure, const std::string& skin) {
    constexpr size_t longestName = 20;
    const Ref<Model> body = figure->Get<Model>();
    // Length alone tells a picture in text from a key: with 21 characters or more it is read as a
    // picture, so keys of models must not exceed 20.
    if (skin.size() > longestName) return body->SetMaterial(PropManager::ConverStringToMaterial(skin));
    if (GameData::SchemaOf(skin) != "Skins" || !ModelData::Find(skin)) return;
    body->SetMaterial({});
    body->SetPath(skin);
}
