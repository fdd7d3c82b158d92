#pragma once
#include "Dal/Marrow/Common/News.h"

// What the services would hand out at the start of the game: its tables and its configuration.
void LoadPanelTables();
// With them, as a player who owns nothing yet, at a server that nobody hears.
void SignInNowhere();
std::vector<Marrow::Common::News::News> LoadPanelNews();  // in the player's language
