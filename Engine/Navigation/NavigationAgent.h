#pragma once
#include "Engine/Objects/SceneObject.h"

// Finds its way over a map and round others who do the same.
class NavigationAgent : public Component {
public:
    bool updatePosition = true, updateRotation = true;  // whether the object goes along
    float baseOffset = 1;                               // of the object above the ground

    float Speed() const { return _speed; }  // meters a second
    void SetSpeed(float speed);
    Vector3 Destination() const { return _destination; }
    void SetDestination(const Vector3& place);
    bool IsStopped() const { return _stopped; }
    void SetStopped(bool stopped);
    // Where the agent is by its own reckoning; writing it brings both together again.
    Vector3 NextPosition() const;
    void SetNextPosition(const Vector3& position);
    float RemainingDistance() const;  // along the way; infinite while there is none
    Vector3 Velocity() const;

private:
    friend class NavigationCrowd;

    void OnActivated() override;
    void OnDeactivated() override;

    float _speed = 3.5f;
    Vector3 _destination;
    bool _hasDestination = false, _stopped = false;
    int _number = -1;  // in the crowd

    DESCRIBE(NavigationAgent, (Component),
        (updatePosition, updateRotation, baseOffset, Speed, SetSpeed, Destination, SetDestination, IsStopped, SetStopped, NextPosition, SetNextPosition,
            RemainingDistance, Velocity),
        (_speed, _stopped))
};
