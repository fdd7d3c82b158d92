#pragma once
#include "EvilGrenade.h"
#include "ShipMoods.h"

// A wind-up crab that rises, opens a parachute and glides to the player,
// where it bursts. One can shoot it down, but for its first second.
class ParaHamster : public EvilGrenade {
public:
    float speed = 3.2f, speedUp = 7;  // meters a second: to the player; upward, at the start

    static const std::vector<Ref<ParaHamster>>& AllInScene() { return allInScene; }
    // Lets one out, which hurts the player so much.
    static Ref<ParaHamster> Make(const Vector3& place, const Quaternion& rotation, float damage, int owner);
    bool IsGliding() const { return parashute; }

private:
    static inline std::vector<Ref<ParaHamster>> allInScene;
    BEGINS_ANEW(allInScene)

    float slowDown = 7;  // of its rise, in a second
    Ref<ShipMoods> _moods;
    double _born = Time::Now();
    float _aside = Random::Between(-50.f, 50.f);  // degrees off the straight way, while it is far
    bool parashute = false;                       // it is open

    void OnActivated() override;
    void OnDeactivated() override { std::erase(allInScene, this); }
    void OnPhysicsStep() override;
    void Hitted(float& damage, const Vector3& where) override;
    Vector3 Way();
    bool Meets(const Vector3& way) const;

    DESCRIBE(ParaHamster, (EvilGrenade), (speed, speedUp, IsGliding), (slowDown, _moods))
};
