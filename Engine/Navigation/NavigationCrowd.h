#pragma once
#include "Engine/Maths/Vector.h"

class NavigationAgent;

// All agents of the map that is in the scene; they make way for each other. It moves them once a frame.
class NavigationCrowd {
public:
    static void Enter(NavigationAgent& agent);
    static void Leave(NavigationAgent& agent);
    static void Send(NavigationAgent& agent);  // to where it wants to go, or nowhere
    static void Put(NavigationAgent& agent, const Vector3& place);
    static Vector3 PlaceOf(const NavigationAgent& agent);
    static Vector3 VelocityOf(const NavigationAgent& agent);
    static float WayLeft(const NavigationAgent& agent);
    static void Advance();  // by one frame

private:
    static void FollowMap();
};
