/*
 * One counts as there until the last active one goes.
 */
#include "SilentWorld.h"

static std::vector<SilentWorld*> active;

bool SilentWorld::IsThere() { return !active.empty(); }
void SilentWorld::OnActivated() { active.push_back(this); }
void SilentWorld::OnDeactivated() { std::erase(active, this); }
