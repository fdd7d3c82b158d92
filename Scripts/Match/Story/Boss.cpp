#include "Boss.h"

void Boss::SetupSpecs() {}
void Boss::SwitchState(State newState) { state = newState; }
void Boss::TurretAttack(const Vector3&) {}
void Boss::Hitted(float, const Vector3&) {}
