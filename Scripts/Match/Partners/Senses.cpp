/*
 * Keeps one foe in sight and one suspected place for the partner. Look runs the cycle: it holds on
 * to the foe or picks the nearest one seen, turns the place of a foe he lost into a suspicion, and
 * listens only when nobody is in sight. Hits and sounds feed the same suspicion, which a newer one
 * replaces and which fades 12 seconds after it was last renewed.
 */
#include "Senses.h"

#include "Engine/Physics/Motor.h"
#include "Walls.h"

bool Senses::Sees(const TargetableObject& somebody) const {
    constexpr float side = 48;             // degrees from the middle of the picture
    constexpr float far = 75, aside = 20;  // meters
    constexpr float beside = 5;            // whoever is nearer is noticed anywhere
    const Vector3 eyes = _me->EyePosition(), way = somebody.Middle() - eyes;
    const float away = way.Length();
    const bool isInView = away < (glances ? aside : far) && Vector3::Angle(way, _me->ViewDirection()) < side;
    // Nearness replaces only the angle, not the free line: even at 2 meters a wall hides somebody.
    return (isInView || away < beside) && !Physics::Ray(eyes, way.Normalized(), away, Walls::Layers());
}

Ref<TargetableObject> Senses::NearestSeen() const {
    Ref<TargetableObject> nearest;
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        if (one->Object() == _me->Object() || !one->IsEnemy() || !Sees(*one)) continue;
        if (!nearest || Away(*one) < Away(*nearest)) nearest = one;
    }
    return nearest;
}

// The partner stays with whom he has, unless another one is much nearer.
void Senses::Look() {
    constexpr double often = 0.15, remembers = 12;
    const bool isGone = !_foe || !_foe->IsEnemy();
    if (_suspicion && Time::Now() > _suspected + remembers) Forget();
    if (!isGone && Time::Now() < _looks) return;
    _looks = Time::Now() + often;
    const Ref<TargetableObject> nearest = NearestSeen();
    // A foe at 40 meters is kept until another one seen is nearer than 20; without this margin he
    // would waver between two at about the same distance.
    if (!isGone && Sees(*_foe) && (!nearest || Away(*nearest) > Away(*_foe) / 2)) return;
    // Reached when the foe is out of sight or dropped for a nearer one, so his place isn't lost in
    // either case.
    if (!isGone) Suspect(_foe->Object()->Position());
    // Restarts SeenFor only for a new foe. One who was lost counts as new when he is seen again,
    // since _foe was empty in between.
    if (nearest && nearest != _foe) _begun = Time::Now();
    _foe = nearest;
    if (!_foe) Hear();
}

void Senses::Suspect(const Vector3& place) {
    _suspicion = place;
    _suspected = Time::Now();
}

// Shots from afar, steps from near. An ear is no eye: he only knows about where.
void Senses::Hear() {
    constexpr float shots = 90, steps = 15;  // meters
    constexpr float pace = 3.5f;             // meters a second
    constexpr float vague = 0.15f;           // of the distance
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const Ref<PlayerManager_2> player = one->Object()->Get<PlayerManager_2>();
        if (!player || player == _me || player->dead()) continue;
        const float away = Away(*one);
        const auto runs = [&] { return player->Object()->Get<Motor>()->Velocity().Length() > pace; };
        // Whoever shoots is judged by the shot alone; speed is looked up only for those within 15
        // meters.
        const bool isLoud = player->isShoot ? away < shots : away < steps && runs();
        // Only a sound nearer than the present suspicion replaces it, so the nearest wins whatever
        // the order of the list. The place is blurred with the distance: by a factor of 9 at 60
        // meters, 1.5 at 10.
        if (isLoud && (!_suspicion || away < Vector3::Distance(*_suspicion, _me->EyePosition())))
            Suspect(player->Object()->Position() + Random::InSphere() * (away * vague));
    }
}

// The red edge says where from.
void Senses::FeelHit() {
    constexpr float straight = 12;  // degrees
    // Whoever has a foe in sight isn't distracted by a hit from elsewhere.
    if (_foe) return;
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const Ref<PlayerManager_2> player = one->Object()->Get<PlayerManager_2>();
        if (!player || player == _me || !player->isShoot) continue;
        const Vector3 way = _me->EyePosition() - player->EyePosition();
        // Suspects whoever is shooting with his view within 12 degrees of the partner's eyes.
        // Distance and walls aren't asked about.
        if (Vector3::Angle(player->ViewDirection(), way) < straight) Suspect(player->Object()->Position());
    }
}
