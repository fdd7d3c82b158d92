/*
 * Keeps painted skins in a map from id to picture text. A load replaces the map, and each addition
 * sends all of it, so additions wait until the copy is good. What is worn is left to UserSkins,
 * which comes back to GetStringTexture for the picture.
 */
#include "UserSkinsCustom.h"

#include "Dal/DAL/Api/SkinsAPI.h"
#include "PropManager.h"
#include "UserSkins.h"
#include "Utils.h"

using DAL::Legacy::SkinsAPI;

const std::string& UserSkinsCustom::DEFAULT_SKIN_DATA() {
    // Converted once, at the first call; being static, it can be handed out by reference.
    static const std::string blank = PropManager::ConvertTextureToString(Texture(128, 64, Color::White));
    return blank;
}

ServerCopy UserSkinsCustom::_copy{&UserSkinsCustom::LoadData};

Routine UserSkinsCustom::LoadData() {
    const auto reply = SkinsAPI::GetCustomAll();
    co_await reply->WaitUntilComplete();
    const auto* const skins = _copy.Take(reply);
    // After a failure or an answer without a list, the skins in memory stay as they are.
    if (!skins) co_return;
    _owned.clear();
    for (const auto& skin : *skins) _owned[skin.Id] = skin.Data;
}
void UserSkinsCustom::SaveData() {
    std::vector<Marrow::Legacy::Skins::UserSkinCustom> all;
    for (const auto& [id, data] : _owned) {
        all.emplace_back().Id = id;
        all.back().Data = data;
    }
    SkinsAPI::SetCustomGroup(all);
}

bool UserSkinsCustom::HasSkin(const std::string& uglyName) { return _owned.contains(Utils::GetIdFromUglyName(uglyName)); }
void UserSkinsCustom::AddSkin(const std::string& uglyName, const std::string& data) {
    _copy.WhenLoaded([id = Utils::GetIdFromUglyName(uglyName), data] {
        _owned[id] = data;
        SaveData();
    });
}
void UserSkinsCustom::AddBlankSkin(const std::string& uglyName) {
    _copy.WhenLoaded([uglyName] {
        // Asked only after the load, which may have brought a painted skin under this id that a
        // blank one would replace. AddSkin then runs at once, as the copy is good by now.
        if (!HasSkin(uglyName)) AddSkin(uglyName, DEFAULT_SKIN_DATA());
    });
}
void UserSkinsCustom::Equip(const std::string& uglyName) {
    // Comes first, since SaveUsed takes the state from SkinState.
    UserSkins::SetSkinState(UserSkins::SkinType::Custom, Utils::GetIdFromUglyName(uglyName));
    UserSkins::SaveUsed();
}

const std::string& UserSkinsCustom::GetStringTexture(int id) {
    const auto found = _owned.find(int16_t(id));
    // The reference into the map ends with the next successful load, which clears it.
    return found == _owned.end() ? DEFAULT_SKIN_DATA() : found->second;
}
Material UserSkinsCustom::GetMaterial(const std::string& uglyName) { return PropManager::ConverStringToMaterial(GetStringTexture(Utils::GetIdFromUglyName(uglyName))); }
