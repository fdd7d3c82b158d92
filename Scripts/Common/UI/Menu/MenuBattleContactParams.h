#pragma once
#include "MenuParams.h"

// Somebody whom the player has met in a match.
struct MenuBattleContactParams : MenuParams {
    const std::string Nickname;
    const int64_t Id;  // of his account

    MenuBattleContactParams(std::string nickname, int64_t id) : Nickname(std::move(nickname)), Id(id) {}
};
