#include "HamsterInvasionPanel.h"

void HamsterInvasionPanel::SwitchState(State newState) { state = newState; }
void HamsterInvasionPanel::ActivateCard() {}
