/*
 * Fills one row from a player's data, and can be called again on the same row, as each call sets
 * every part anew. What it keeps serves later presses and the search for a player's row.
 */
#include "ScoreItem.h"

#include "BattleController.h"
#include "Engine/Interface/Style.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "MenuBattleContactParams.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ModeRules.h"

void ScoreItem::Init(int position, const VirtualPlayer& player) {
    constexpr int best = 3;
    // Type and id together tell whose row this is; IsOf compares both.
    _owner = {player.PlayerType, player.Id};
    // Once the battle has ended, the dead are no longer dimmed.
    const bool isOut = player.IsDead && BattleController::IsBattleActive();
    const bool standsOut = position <= best || ModeController::Rules().lastOneWins;  // there the order says nothing
    Object()->Get<Widget>()->SetInk(Style::ColorOf(standsOut ? "text" : "second"));
    _position->SetText(std::to_string(position));
    _playerName->SetText(StringExtender::CleanName(player.Nickname));
    _playerName->SetAlpha(isOut ? 0.5f : 1);
    _playerKills->SetText(std::to_string(player.Kills));
    _playerDeaths->SetText(std::to_string(player.Deaths));
    _myBack->SetActive(player.IsMyPlayer());
    // Stays empty for the player himself and for whoever isn't of type Player, which also hides
    // the button below.
    _userId = player.PlayerType == PlayerType::Player && !player.IsMyPlayer() ? player.userId : "";
    _friendsButton->SetActive(contacts && !_userId.empty());
    const bool isFriend = FriendsSystem::FriendsController::IsOurFriend(_userId);
    _friendsIcon->SetPicture(isFriend ? "icon friends" : "icon add friend");
}

void ScoreItem::AddToFriend() {
    const auto id = Value(_userId).As<int64_t>();
    // The contact menu gets the name as the row shows it, already cleaned.
    const auto whom = std::make_shared<MenuBattleContactParams>(_playerName->Text(), id);
    MenuEvents::OpenMenuEvent(MenuType::BattleContact, whom);
}
