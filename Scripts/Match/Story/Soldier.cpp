#include "Soldier.h"

void Soldier::SwitchState(State newState) { state = newState; }
