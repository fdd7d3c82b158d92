#pragma once
#include "Engine/Engine.h"

class StormController;
struct ZoneCycles;

// What a person makes of the storm: when he has to leave for the next circle, and where he still may go before. Whoever
// has set off goes on until he is well inside, so that nobody waits at the edge.
class StormWatch {
public:
    float care = 20;  // seconds that he wants to be ahead of it

    bool DrivesOn(const Vector3& here);                            // he has to be on his way now
    bool Allows(const Vector3& here, const Vector3& place) const;  // he gets there, and back in time
    static bool IsRefuge(const Vector3& place);                    // well inside the next circle
    static bool IsInSight(const Vector3& place);                   // of whoever stays in the next circle
    static Vector3 RefugeNearest(const Vector3& place);            // to a place outside
    // A refuge at the partner's height; before there is a storm, here.
    static Vector3 SomewhereSafe(const Vector3& here);

private:
    bool _flees = false;

    static const StormController* Storm();  // none while nobody knows of one, and when all is lost
    static float SecondsBack(const ZoneCycles& next, const Vector3& place);
};
