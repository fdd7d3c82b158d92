/*
 * Shows the localized text "menu.later" for two seconds.
 */
#include "Messages.h"

#include "Engine/Data/Localization.h"

void Messages::SayLater() { Show(Localization::Text("menu.later"), 2); }
