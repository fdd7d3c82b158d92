/*
 * Runs an action at once in the garage, or keeps it until Run.
 */
#include "GarageActions.h"

#include "Engine/Engine.h"
#include "Garage.h"

void GarageActions::Add(Action action) {
    if (Garage::IsHere()) action();
    else _once.push_back(std::move(action));
}
void GarageActions::AddForEachVisit(Action action) {
    if (Garage::IsHere()) action();
    _each.push_back(std::move(action));
}

// The last one first.
void GarageActions::Run() {
    // Works on a copy, so that an action that adds another can't disturb the loop.
    std::vector<Action> actions = _each;
    std::ranges::move(std::exchange(_once, {}), std::back_inserter(actions));
    for (size_t i = actions.size(); i-- > 0;) Guard("an action that waited for the garage", actions[i]);
}
