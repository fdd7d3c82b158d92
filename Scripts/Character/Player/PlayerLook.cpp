#include "PlayerLook.h"

#include "UserSkins.h"
#include "UserSuits.h"

static constexpr const char *suitName = "Suits", *skinName = "Skin";

PlayerLook PlayerLook::Own() { return {UserSuits::Instance().CurrentSuit, UserSkins::GetUglyNameCurrentSkin()}; }
void PlayerLook::Tell(const PlayerLook& own) { Relay::LocalPlayer()->SetProperties({{suitName, own.suit}, {skinName, own.skin}}); }

PlayerLook PlayerLook::Of(const Relay::Player& player) {
    const RelayProperties& told = player->Properties();
    return {told.Get<int>(suitName).value_or(UserSuits::DEFAULT_SUIT), told.Get<std::string>(skinName).value_or(UserSkins::GetUglyNameById(UserSkins::DEFAULT_SKIN_ID))};
}
