#pragma once

// What the services would hand out at the start of the game: its tables and its configuration.
void LoadPanelTables();
