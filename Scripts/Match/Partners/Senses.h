#pragma once
#include "PlayerManager_2.h"
#include "TargetableObject.h"

// Whom a person knows of, and how: he sees what is before him and not behind
// a wall, hears shots and steps, feels where a hit came from, and forgets.
class Senses {
public:
    explicit Senses(Ref<PlayerManager_2> me) : _me(std::move(me)) {}

    bool glances = false;  // aside, as he walks: then he notices only who is near

    void Look();  // in each frame; he notices a few times a second
    void FeelHit();

    const Ref<TargetableObject>& Foe() const { return _foe; }  // whom he sees and thinks of; none when there is nobody
    double SeenFor() const { return Time::Now() - _begun; }    // seconds
    // Where somebody was whom he doesn't see any more, or only heard.
    const std::optional<Vector3>& Suspicion() const { return _suspicion; }
    void Suspect(const Vector3& place);
    void Forget() { _suspicion.reset(); }
    bool Sees(const TargetableObject& somebody) const;

private:
    Ref<PlayerManager_2> _me;
    Ref<TargetableObject> _foe;
    std::optional<Vector3> _suspicion;
    double _begun = 0, _looks = 0, _suspected = 0;  // times of the game

    float Away(const TargetableObject& somebody) const {
        return Vector3::Distance(somebody.Middle(), _me->EyePosition());
    }
    Ref<TargetableObject> NearestSeen() const;
    void Hear();
};
