#pragma once
#include "Engine/Engine.h"

class Marksman;
class PlayerManager_2;

// How a person comes to the island: he chooses a place where weapons lie, leaves the
// carrier where it comes nearest to it, and glides there. Whoever sees others come down
// at his place leaves it to them if there is another one, unless he dares to share it.
class Skydiver {
public:
    explicit Skydiver(Ref<PlayerManager_2> me) : _me(std::move(me)) {}

    // Each for one frame. Courage: the share of the times that he stays with his place.
    void Ride(float courage);
    void Fall(float courage, const Marksman& hands);

private:
    Ref<PlayerManager_2> _me;
    std::optional<Vector3> _landing;
    float _nearest = 1e9f;    // that the carrier came to it
    double _thinksAgain = 0;  // about it

    bool IsTaken(const Vector3& place) const;
    std::optional<Vector3> ChooseLanding(float reach) const;
    void AvoidOthers(float reach, float courage);
};
