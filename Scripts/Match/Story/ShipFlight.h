#pragma once
#include "Engine/Engine.h"

// Carries a ship through the air: it gathers way and loses it softly, leans into it, and never hangs quite still.
class ShipFlight : public Component {
public:
    Vector3 course;   // the way that it is to make, in meters a second
    Vector3 heading;  // where its bow shall look; zero: where it does

    const Vector3& Velocity() const { return _velocity; }
    void Push(const Vector3& metersPerSecond) { _velocity += metersPerSecond; }
    // How fast it goes to a place that is so far away: slower from `slowsFrom` meters on, but never below half.
    static float SpeedTo(float away, float speed, float slowsFrom) {
        return speed * Clamp(away / slowsFrom, 0.5f, 1.f);
    }

private:
    float _agility = 2, _turns = 2.5f;  // shares of what is missing that it makes up for in a second
    float _leans = 3;                   // degrees for each meter a second
    float _sways = 0.12f;               // meters
    Ref<SceneObject> _hull;             // what leans and sways
    Vector3 _velocity;
    float _phase = Random::Between(0.f, 6.f);

    void OnFrame() override;
    void Lean();

    DESCRIBE(ShipFlight, (Component), (), (_agility, _turns, _leans, _sways, _hull))
};
