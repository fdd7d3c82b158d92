#pragma once
#include "Engine/Maths/Vector.h"

class NavigationAgent;

// All agents of the map that is in the scene; they make way for each other. It moves them once a frame.
class NavigationCrowd {
public:
    static void Enter(NavigationAgent& agent);
    static void Leave(NavigationAgent& agent);
    static void Put(NavigationAgent& agent, const Vector3& place);
    static Vector3 PlaceOf(const NavigationAgent& agent);
    static Vector3 VelocityOf(const NavigationAgent& agent);
    // Both find the way first, when that is due.
    static float WayLeft(NavigationAgent& agent);
    static bool CanArrive(NavigationAgent& agent);
    static void Advance();  // by one frame

private:
    static void FollowMap();
    static bool IsDue(const NavigationAgent& agent);
    static void FindWay(NavigationAgent& agent);
    static void BendWay(NavigationAgent& agent);
    static void Walk(NavigationAgent& agent, const Vector3& before);
};
