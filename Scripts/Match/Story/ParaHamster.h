#pragma once
#include "EvilGrenade.h"

// A wind-up crab that rises, opens a parachute and glides to the player, where it bursts. One can shoot it down, but for its first second.
class ParaHamster : public EvilGrenade {
public:
    float speed = 2000, speedUp = 60;  // forces: to the player; upward, at the start

    static const std::vector<Ref<ParaHamster>>& AllInScene() { return allInScene; }
    // Lets one out, which hurts the player so much.
    static Ref<ParaHamster> Make(const Vector3& place, const Quaternion& rotation, float damage, int owner);

private:
    static inline std::vector<Ref<ParaHamster>> allInScene;
    BEGINS_ANEW(allInScene)

    DESCRIBE(ParaHamster, (EvilGrenade), (speed, speedUp))
};
