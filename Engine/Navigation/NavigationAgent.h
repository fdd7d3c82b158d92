#pragma once
#include "Engine/Objects/SceneObject.h"

// Finds its way over a map and round others who do the same. Where it can't get, it goes as near as it can.
class NavigationAgent : public Component {
public:
    bool updatePosition = true, updateRotation = true;  // whether the object goes along
    float baseOffset = 1;                               // of the object above the ground

    float Speed() const { return _speed; }  // meters a second
    void SetSpeed(float speed);
    Vector3 Destination() const { return _destination; }
    void SetDestination(const Vector3& place);
    bool IsStopped() const { return _stopped; }
    void SetStopped(bool stopped) { _stopped = stopped; }
    // Where the agent is by its own reckoning; writing it brings both together again.
    Vector3 NextPosition() const;
    void SetNextPosition(const Vector3& position);
    // Along the way to its end: the destination, or the nearest place
    // to it that one can walk to. Infinite without a destination.
    float RemainingDistance() const;
    bool CanArrive() const;  // whether the way ends at the destination
    Vector3 Velocity() const;

private:
    friend class NavigationCrowd;

    // What the crowd knows of it.
    struct Course {
        int number = -1;  // in the crowd
        Vector3 velocity;
        Vector3 aside;         // of its feet from its place on the mesh
        bool isFound = false;  // the way, to
        Vector3 goal, aim;     // the destination at that time, and what the way was bent to since
        bool isWhole = false;  // leads to the goal
        float beyond = 0;      // meters of the way that the library does not know yet
        double found = 0;      // when
        float hindered = 0;    // for how many seconds it has not got ahead
        float squeezes = 0;    // for how many more it pushes through
    };

    void OnActivated() override;
    void OnDeactivated() override;

    float _speed = 3.5f;
    Vector3 _destination;
    bool _hasDestination = false, _stopped = false;
    Course _course;

    DESCRIBE(NavigationAgent, (Component),
        (updatePosition, updateRotation, baseOffset, Speed, SetSpeed, Destination, SetDestination, IsStopped,
            SetStopped, NextPosition, SetNextPosition, RemainingDistance, CanArrive, Velocity),
        (_speed, _stopped))
};
