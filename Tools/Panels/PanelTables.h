#pragma once
#include "Dal/Marrow/Common/News.h"

// What the services would hand out at the start of the game: its tables and its configuration.
void LoadPanelTables();
// Signs the player in under this number, at a server that nobody hears.
void SignInNowhere(int64_t user = 1);
std::vector<Marrow::Common::News::News> LoadPanelNews();  // in the player's language
