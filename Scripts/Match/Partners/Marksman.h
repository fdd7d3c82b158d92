#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;

// How a person turns and aims this machine's character: no faster than a hand, a little late after what moves, a little
// beside it, most of all at first. He fires when it seems right to him.
class Marksman {
public:
    float error = 1;        // degrees that his aim is off
    float haste = 320;      // degrees a second that he turns at most
    float settling = 1.5f;  // seconds until his aim at somebody new is as good as it gets

    explicit Marksman(Ref<PlayerManager_2> me) : _me(std::move(me)) {}

    float Turn(const Vector3& toward) const;  // for one frame; answers how many degrees are missing
    void Attack(const Vector3& place);        // for one frame
    void Fire(bool fires) const;              // until the next frame
    float Reach() const;                      // of the weapon in his hand, in meters

private:
    Ref<PlayerManager_2> _me;
    Vector3 _miss, _nextMiss;           // of his aim, in degrees
    double _begun = 0, _attacked = -1;  // times of the game
    double _aims = 0;
};
