/*
 * Decides where a simulated player in the story goes and what he shoots at. Goal picks a
 * destination in a fixed order: supplies he lacks, then people to be rescued, then the turrets
 * once the ship fight has begun, then the next trigger of the story. Fight aims first and moves
 * afterwards, and asks the same Supply, so a shortage steers him in and out of combat alike.
 * Supply and Lack share isLate, which narrows what he fetches and from how far.
 */
#include "RaidPlayer.h"

#include "Ammo.h"
#include "Boss.h"
#include "Drone.h"
#include "Events.h"
#include "HamsterInvasionController.h"
#include "Life.h"
#include "Pickups.h"
#include "PlayerTrigger.h"
#include "Turret.h"
#include "WeaponData.h"

static Ref<Drone> NearestDrone(const Vector3& here) {
    Ref<Drone> nearest;
    // The distance is taken to the drone's spaceShip, while Goal later walks towards the position
    // of the drone's own object.
    const auto away = [&](const Ref<Drone>& drone) { return Vector3::Distance(drone->spaceShip->Position(), here); };
    for (const Ref<Drone>& drone : Drone::AllInScene())
        if (drone->Now() != Drone::State::IDLE && (!nearest || away(drone) < away(nearest))) nearest = drone;
    return nearest;
}

// What the player lacks most, when it isn't far.
const char* RaidPlayer::Lack() const {
    const std::string& rifle = WeaponData::Instance().currentWeapons[2];
    // Health is asked before ammunition, so a player short of both looks for health first. With a
    // mostHealth of 100 he looks for it below 60, or below 40 when isLate.
    if (Life::Mine().Health() < Life::Mine().mostHealth * (isLate ? 0.4f : 0.6f)) return "health";
    if (Ammo::ammoCounts[rifle] < (isLate ? 1 : 20)) return "ammo";
    return "";
}
std::optional<Vector3> RaidPlayer::Supply() const {
    const float far = isLate ? 12 : 25;
    constexpr double forgets = 20;  // seconds, what he doesn't get to
    // Feet that got lost put off all fetching for 20 seconds, or he would choose the same
    // unreachable pickup again at once. As Supply is const, _tries has to be mutable.
    if (_feet->IsLost()) {
        _tries = Time::Now() + forgets;
        _feet->SetOff();
    }
    if (Time::Now() < _tries) return {};
    const Vector3 here = _me->Object()->Position();
    const std::string lack = Lack();
    std::optional<Vector3> nearest;
    for (const Ref<Pickups>& one : Scenes::FindAll<Pickups>()) {
        const Vector3 place = one->Object()->Position();
        // Until something is found the limit is far itself; after that, a pickup must be nearer
        // than the best one so far.
        const bool isNearer = Vector3::Distance(place, here) < (nearest ? Vector3::Distance(*nearest, here) : far);
        if (one->IsThere() && one->Kind() == lack && isNearer) nearest = place;
    }
    return nearest;
}

// Where the player fights the ship: among the turrets.
static Vector3 Battery() {
    const std::vector<Ref<Turret>>& turrets = HamsterInvasionController::Fight()->Turrets();
    Vector3 middle;
    for (const Ref<Turret>& one : turrets) middle = middle + one->Object()->Position() / float(turrets.size());
    return middle;
}

Vector3 RaidPlayer::Goal() const {
    const Vector3 here = _me->Object()->Position();
    if (const std::optional<Vector3> supply = Supply()) return *supply;
    const Ref<SavePeople>& rescue = HamsterInvasionController::currentMission;
    if (rescue && rescue->state == SavePeople::State::PROCESS) {
        const Ref<Drone> drone = NearestDrone(here);
        const Vector3 place = drone ? drone->Object()->Position() : rescue->Object()->Position();
        // Only x and z come from the drone or the rescue; the height is that of the ground, where
        // he can walk.
        return {place.x, rescue->Ground(), place.z};
    }
    if (HamsterInvasionController::HasFightBegun()) return Battery();
    const std::vector<Ref<PlayerTrigger>> ahead = Scenes::FindAll<PlayerTrigger>();  // in the order of the story
    return ahead.empty() ? here : ahead[0]->Object()->Position();
}

// Whoever is being carried off comes first.
const TargetableObject& RaidPlayer::Urgent(const TargetableObject& foe) const {
    using enum Drone::State;
    const auto carries = [](const TargetableObject& one) {
        const Ref<Drone> drone = one.Object()->Get<Drone>();
        return drone && (drone->Now() == KIDNAP || drone->Now() == FLY_UP) && one.IsEnemy();
    };
    // A foe that already carries somebody is kept, so he doesn't waver between two carriers.
    if (carries(foe)) return foe;
    for (const Ref<TargetableObject>& one : TargetableObject::All())
        if (carries(*one) && _senses->Sees(*one)) return *one;
    return foe;
}

// Without rounds the player reads where more lies.
void RaidPlayer::OnCreated() {
    AveragePlayer::OnCreated();
    // The &= can only clear isLate: once a weapon has run dry, finding rounds doesn't set it
    // again.
    Events::onWeaponAmmoChanged.Add({this, [this](const std::string& weapon) { isLate &= Ammo::HaveAmmo(weapon); }});
}

void RaidPlayer::Fight(const TargetableObject& nearest) {
    constexpr float near = 6, far = 18;  // meters: so he sees what comes down beside people
    constexpr float round = 16;          // meters that he keeps to the battery
    const TargetableObject& foe = Urgent(nearest);
    const bool isShip = bool(foe.Object()->Get<Boss>());
    TakeBestWeapon(Vector3::Distance(foe.Middle(), _me->EyePosition()));
    _hands->Attack(foe.Middle());
    if (const std::optional<Vector3> supply = Supply()) return _feet->GoTo(*supply);
    if (HamsterInvasionController::HasFightBegun() && Vector3::Distance(Battery(), _me->Object()->Position()) > round)
        return _feet->GoTo(Battery());
    // The ship may be fought from as far as the weapon reaches, others from 18 meters at most.
    _feet->Dodge(foe.Object()->Position(), near, isShip ? _hands->Reach() : std::min(far, _hands->Reach()));
}
