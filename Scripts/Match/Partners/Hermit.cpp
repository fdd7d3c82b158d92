/*
 * Takes a character through ride and fall, then moves him once to the nearest place of the wanted
 * kind. Hide runs from the landing event: it gathers candidates, tries them with Suits, asks
 * Footwork whether they can be walked to, and logs what came of it. With "anywhere" he is neither
 * steered nor moved.
 */
#include "Hermit.h"

#include "BattleRoyaleController.h"
#include "Footwork.h"
#include "Land.h"
#include "LootPack.h"
#include "PlayerFlightController.h"
#include "PlayerManager_2.h"
#include "Walls.h"

void Hermit::OnCreated() {
    _me = Object()->Get<PlayerManager_2>();
    _dive = std::make_unique<Skydiver>(_me);
    _hands = std::make_unique<Marksman>(_me);
    PlayerFlightController::onLanding.Add({this, &Hermit::Hide});
}

void Hermit::OnFrame() {
    if (where == "anywhere") return;
    if (BattleRoyaleController::IsPlayerInUfo()) _dive->Ride(0);
    else if (BattleRoyaleController::IsPlayerFly()) _dive->Fall(0, *_hands);
}

bool Hermit::Suits(const Vector3& place) const {
    constexpr float chest = 1, roof = 8, beside = 1.6f, far = 7;  // meters
    constexpr int directions = 8, hidden = 3;
    const Vector3 middle = place + Vector3::Up * chest;
    const bool isInside(Physics::Ray(middle, Vector3::Up, roof, Walls::Layers()));
    // A roof within 8 m settles it: a house needs one, and the other kinds mustn't have one.
    if (isInside || where == "house") return isInside && where == "house";
    const float near = where == "open" ? far : beside;
    int sides = 0;
    for (int i = 0; i < directions; i++) {
        const Vector3 way = Quaternion::Euler(0, 360.f / directions * float(i), 0) * Vector3::Forward;
        if (Physics::Ray(middle, way, near, Walls::Layers())) sides++;
    }
    // Of eight rays, 45 degrees apart, three to seven must hit within 1.6 m; with all eight he
    // would be shut in. In the open none may hit within 7 m.
    return where == "open" ? sides == 0 : sides >= hidden && sides < directions;
}

// The nearest place to which one could have walked.
void Hermit::Hide() {
    constexpr float far = 60, wide = 0.4f;  // meters
    constexpr int tries = 3000;
    const Vector3 here = _me->Object()->Position();
    std::vector<Vector3> places;
    if (where == "house")
        for (const LootPlace& place : LootPlace::All())
            if (place.kind == "equip" || place.kind == "Pickup") places.push_back(place.pose.position);
    // Houses are looked for at the loot places instead. Here points are drawn around him and
    // looked at from 60 m above; those without dry ground below are dropped.
    for (int i = 0; where != "house" && where != "anywhere" && i < tries; i++) {
        const Vector3 aside = Random::InSphere() * far;
        if (const std::optional<Vector3> ground = Land::DryBelow({here.x + aside.x, here.y + far, here.z + aside.z}))
            places.push_back(*ground);
    }
    // Once sorted, the first one that fits is the nearest, and the search can stop there. A way is
    // looked for just to those that passed Suits.
    std::ranges::sort(places, {}, [&](const Vector3& place) { return Vector3::Distance(place, here); });
    const Footwork feet(_me);
    const auto found = std::ranges::find_if(places, [&](const Vector3& place) {
        return Suits(place) && Vector3::Distance(feet.ReachableNear(place), place) < 2 * wide;
    });
    // With nothing found he stays where he landed.
    if (found != places.end()) _me->Object()->SetPosition(*found + Vector3::Up * wide);
    const bool isThere = where == "anywhere" || found != places.end();
    const std::string place = PrintText(_me->Object()->Position());
    Log::Information("hermit: " + where + (isThere ? "" : " isn't to be had") + " at " + place);
}
