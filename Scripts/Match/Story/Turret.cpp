#include "Turret.h"

void Turret::SwitchState(State newState) { state = newState; }
void Turret::CheckPlayerHasCard() {}
void Turret::AttackedBy(const Ref<Drone>&) {}
