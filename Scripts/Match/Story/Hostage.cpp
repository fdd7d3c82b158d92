#include "Hostage.h"

void Hostage::SwitchState(State newState) { state = newState; }
