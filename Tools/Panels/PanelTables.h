#pragma once
#include "Dal/Marrow/Common/News.h"

// What the services would hand out at the start of the game: its tables and its configuration.
void LoadPanelTables();
std::vector<Marrow::Common::News::News> LoadPanelNews();  // in the player's language
