/*
 * Manages the painted skins, whose pictures are held as text, and compares them with one blank
 * picture to tell what is really painted. Number and picture are joined in Painted and stored
 * through OwnedItems. What is worn lives in UserSkins, so Equip sets it there and has it saved
 * there.
 */
#include "UserSkinsCustom.h"

#include "Engine/Data/StoredSettings.h"
#include "PostponeController.h"
#include "TextureTexts.h"
#include "UserSkins.h"
#include "UserSuits.h"

template class OwnedItems<UserSkinsCustom, Marrow::Legacy::Skins::UserSkinCustom>;

const std::string& UserSkinsCustom::DEFAULT_SKIN_DATA() {
    // Converted once, at the first call. The reference stays valid until the program ends, so
    // GetStringTexture can hand it out.
    static const std::string blank = TextureTexts::ConvertTextureToString(TextureTexts::BlankSkin());
    return blank;
}

Marrow::Legacy::Skins::UserSkinCustom UserSkinsCustom::Painted(const std::string& uglyName, const std::string& data) {
    auto skin = Make(NumberOf(uglyName));
    skin.Data = data;
    return skin;
}
static constexpr const char* savedBlank = "SavedBlankSkin";
void UserSkinsCustom::AddSkin(const std::string& uglyName, const std::string& data) {
    Put(Painted(uglyName, data), Replacing);
    // Remembers a blank skin that he has saved himself; AddBlankSkin leaves no such mark.
    if (data == DEFAULT_SKIN_DATA()) StoredSettings::Account().Set(savedBlank, 1);
}
void UserSkinsCustom::AddBlankSkin(const std::string& uglyName) { Put(Painted(uglyName, DEFAULT_SKIN_DATA()), Adding); }

static UserSkins::State WithPainted(const std::string& uglyName) {
    return {int16_t(UserSkinsCustom::NumberOf(uglyName)), UserSkins::SkinType::Custom};
}
bool UserSkinsCustom::IsWorn(const std::string& uglyName) {
    return UserSkins::SkinState == WithPainted(uglyName) && UserSuits::Instance().IsDefaultSuit();
}
void UserSkinsCustom::Equip(const std::string& uglyName) {
    UserSkins::SetSkinState(WithPainted(uglyName));
    UserSkins::SaveUsed();
}

bool UserSkinsCustom::IsPainted(const std::string& uglyName) {
    // A skin that he doesn't own gives the blank picture, so it counts as not painted.
    return GetStringTexture(int(NumberOf(uglyName))) != DEFAULT_SKIN_DATA();
}
int UserSkinsCustom::CountPainted() {
    const auto isPainted = [](const auto& skin) { return skin.Data != DEFAULT_SKIN_DATA(); };
    const int painted = int(std::ranges::count_if(Owned(), isPainted));
    // With three blank skins and the mark set, this gives max(0, 1) = 1. With two painted ones it
    // gives 2, as the mark adds nothing.
    return std::max(painted, StoredSettings::Account().Get(savedBlank, 0));
}
// False until loading allows writing, even if nothing waits to be sent.
bool UserSkinsCustom::AreSent() { return Copy.MayWrite() && PostponeController::Unsent(Server.set).empty(); }
const std::string& UserSkinsCustom::GetStringTexture(int id) {
    const auto* const skin = Find(id);
    return skin ? skin->Data : DEFAULT_SKIN_DATA();
}
