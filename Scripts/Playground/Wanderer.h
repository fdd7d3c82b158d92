#pragma once
#include "Engine/Engine.h"
#include "Engine/Navigation/NavigationAgent.h"

// Finds its way from one patrol point of the map to another, any of them, and looks around there.
class Wanderer : public Component {
    float rest = 2;  // seconds at each point
    Ref<NavigationAgent> _agent;

    void OnActivated() override { Start(Wander()); }
    Routine Wander();

    DESCRIBE(Wanderer, (Component), (), (rest, _agent))
};
