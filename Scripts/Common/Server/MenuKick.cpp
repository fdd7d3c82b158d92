/*
 * Shows the text for a reason and quits on Exit.
 */
#include "MenuKick.h"

#include "Engine/Data/Localization.h"
#include "Engine/Program/Program.h"

void MenuKick::OnCreated() { _text->SetText(Localization::Text(reason)); }
void MenuKick::Exit() { Program::Quit(); }
