#pragma once

// Who plays in all panels, what he has, and how his last match went.
void BeginPanelPlayer();
