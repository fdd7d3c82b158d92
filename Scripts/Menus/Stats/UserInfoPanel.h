#pragma once
#include "MenuBase.h"

// Who the player is: his numbers, his achievements, and the best of all players.
class UserInfoPanel : public MenuBase {
    DESCRIBE(UserInfoPanel, (MenuBase), ())
};
