#include "Drone.h"

void Drone::SetupSpecs() {}
void Drone::SwitchState(State newState) { state = newState; }
void Drone::SetTarget(const Ref<SceneObject>& newTarget, TargetType kind) { target = newTarget, targetType = kind; }
void Drone::Hitted(float, const Vector3&) {}
