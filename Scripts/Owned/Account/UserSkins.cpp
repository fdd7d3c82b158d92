/*
 * Keeps which skin and suit the player wears in step between UserSuits, the server and the
 * account's settings. The server stores one thing only, a skin or the suit over it, so the skin
 * below a suit is remembered on this machine. Changes go through SetSkinState, which splits a
 * state into suit and skin, and SaveUsed, which joins them again for sending.
 */
#include "UserSkins.h"

#include "Engine/Data/StoredSettings.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"

// The header declares this instantiation extern, so the template's code for this type has to be
// created here once, or linking fails.
template class OwnedItems<UserSkins, Marrow::Legacy::Skins::UserSkin>;

using DAL::Legacy::SkinsAPI;

// The server knows only the suit then. Painted skins are below 0.
static constexpr const char* underSuit = "SkinUnderSuit";

ServerCopy UserSkins::_worn{SkinsAPI::Worn.set, &UserSkins::LoadUsedData};

Routine UserSkins::LoadData() {
    co_await OwnedItems::LoadData();
    co_await LoadUsedData();  // after what he owns
    co_await UserSkinsCustom::LoadData();
}
Routine UserSkins::LoadUsedData() {
    const auto reply = _worn.Asked(SkinsAPI::GetUsed());
    co_await reply->WaitUntilComplete();
    _worn.SetLoaded(reply->Succeeded());
    if (!reply->Succeeded()) co_return;
    State worn{reply->Result()->SkinId, reply->Result()->Type};
    // Changes that haven't been sent yet are newer than the reply. They are laid over it in their
    // order, so the last one counts.
    for (const DAL::DataTransportTask& change : _worn.Unsent())
        worn = {Value(change.Field("skinId")).As<int16_t>(), SkinType(Value(change.Field("skinType")).As<uint8_t>())};
    // Has to happen before SetSkinState, which leaves SkinState alone under a suit. For example,
    // -7 means painted skin 7 and 12 means "skin12", which he must own; 0 changes nothing.
    if (const int under = StoredSettings::Account().Get(underSuit, 0); worn.Type == SkinType::Suite) {
        if (under < 0) SkinState = {int16_t(-under), SkinType::Custom};
        else if (Has(GetUglyNameById(under))) SkinState = {int16_t(under), SkinType::Simple};
    }
    SetSkinState(worn);
}

// Any state that isn't a suit takes the suit off. The handlers run last and only on a real change,
// so they find suit and skin both up to date.
void UserSkins::SetSkinState(const State& worn) {
    UserSuits& suits = UserSuits::Instance();
    const int suit = worn.Type == SkinType::Suite ? worn.SkinId : UserSuits::DEFAULT_SUIT;
    const int before = std::exchange(suits.CurrentSuit, suit);
    if (suits.IsDefaultSuit()) SkinState = worn;
    if (suits.CurrentSuit != before) suits.OnCurrentSuitUpdate();
}

bool UserSkins::IsWorn(const std::string& uglyName) {
    // The type is compared too, as a painted skin can have the same number as a simple one.
    return SkinState == State{int16_t(Utils::GetIdFromUglyName(uglyName)), SkinType::Simple} &&
        UserSuits::Instance().IsDefaultSuit();
}

void UserSkins::Equip(const std::string& uglyName) {
    SetSkinState({int16_t(Utils::GetIdFromUglyName(uglyName)), SkinType::Simple});
    OnSkinChanged();
    SaveUsed();
}
void UserSkins::SaveUsed() {
    const int suit = UserSuits::Instance().CurrentSuit;
    const State worn = suit == UserSuits::DEFAULT_SUIT ? SkinState : State{int16_t(suit), SkinType::Suite};
    const int skin = SkinState.Type == SkinType::Custom ? -SkinState.SkinId : SkinState.SkinId;
    // The look is captured now but applied and sent only when loading is done. SetSkinState runs
    // again because loading may have replaced the look in between.
    _worn.WhenLoaded([=] {
        if (worn.Type == SkinType::Suite) StoredSettings::Account().Set(underSuit, skin);
        SetSkinState(worn);
        SkinsAPI::SetUsed(worn);
    });
}

std::string UserSkins::GetUglyNameCurrentSkin() {
    if (SkinState.Type == SkinType::Custom) return UserSkinsCustom::GetStringTexture(SkinState.SkinId);
    return GetUglyNameById(SkinState.Type == SkinType::Simple ? SkinState.SkinId : DEFAULT_SKIN_ID);
}
