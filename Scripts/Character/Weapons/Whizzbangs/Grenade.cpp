/*
 * Here a projectile's strike turns into a blast, a trap, a lasting cloud or a fan of splinters.
 * The kinds differ mainly in Crush, which Whizzbang calls only where the projectile is isMine or
 * has no network view. Boom leads to the blast: it has Burst played in all games, lets HurtAll
 * deal the damage and then ends the object. HurtAll asks IsFor whom it concerns and GetTotalDamage
 * how much, so a kind can change those two and keep the rest. What sticks goes through
 * VelcroGrenade::Crush, which starts the lifetime afresh.
 */
#include "Grenade.h"

#include <random>

#include "DamageGetter.h"
#include "Engine/Data/GameData.h"
#include "Life.h"
#include "ModeController.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "RoomValues.h"
#include "Walls.h"
#include "Weapon.h"
#include "Witness.h"

// Within _whole meters the damage is full, and further off it shrinks in proportion to the
// distance. With damage 100 and _whole 1, half a meter gives 100 and 2 meters give 50. The lower
// limit also keeps the divisor from being zero in the very middle, as long as _whole is above
// zero.
float Grenade::GetTotalDamage(float distance) const {
    constexpr float farthest = 999;
    return Round(damage * _whole / Clamp(distance, _whole, farthest));
}

// What is larger than a person suffers where the blast meets it, not in its middle far away.
static Vector3 StruckAt(const Bounds& form, const Vector3& middle) {
    constexpr float person = 2;
    return form.Size().Length() > person ? form.Closest(middle) : form.Middle();
}
// None behind a wall.
static std::optional<Vector3> MeetsAt(const Collider& one, const DamageGetter& getter, const Vector3& middle) {
    constexpr float touched = 0.15f;  // around it, where it lies on the ground or at a wall
    const Vector3 place = StruckAt(one.WorldBounds(), middle);
    if (Walls::Cover(getter, place, middle + (place - middle).Normalized() * touched)) return {};
    return place;
}
void Grenade::HurtAll() {
    const Vector3 middle = Object()->Position();
    Weapon::StrikeAround(middle, blastRadius, [&](const Ref<DamageGetter>& part, Hit hit) {
        // IsFor comes first, so that for those whom this kind leaves alone no wall is looked for.
        const std::optional<Vector3> place = IsFor(*part) ? MeetsAt(*hit.collider, *part, middle) : std::nullopt;
        if (!place) return false;
        hit.point = *place;
        SendDamage(part, hit, GetTotalDamage(Vector3::Distance(middle, *place)));
        return true;
    });
}

// Others may have shot at it.
void Grenade::Boom() {
    const NetworkView::Player& by = NetworkView::Sender();
    const Ref<Witness> his = by && !by->IsLocal() ? Witness::Of(by) : nullptr;
    if (his && !his->CouldBreak(Object()->Position())) return Witness::Doubt(by, "a mine bursts far from him");
    // isMine is tested before the exchange, so only the sender's copy is ever marked as over. The
    // mark makes repeated calls harmless: the mine's watch may call this for several colliders in
    // one round, and a shot may arrive in between.
    if (!isMine || std::exchange(_isOver, true)) return;
    Everywhere("Burst", {Object()->Position()});
    HurtAll();
    Death();
}

// What a blast burns is flat: in the air and over an edge it would float.
static std::optional<Hit> GroundBelow(const Vector3& place, float deep) {
    // The line starts 30 cm above the place, since a blast that lies right on the ground would
    // otherwise begin in it and miss it.
    return Walls::Between(place + Vector3::Up * 0.3f, place - Vector3::Up * deep);
}
static bool IsOverEdge(const Vector3& middle, float half) {
    constexpr float step = 0.3f;
    const Vector3 above = Vector3::Up * step;
    // A corner is in the air only if the way to it is free and no ground lies within 30 cm below
    // it. One that lies behind a wall therefore doesn't count as an edge.
    const auto isInTheAir = [&](const Vector3& corner) {
        return !Walls::Between(middle + above, middle + corner + above) && !GroundBelow(middle + corner, step);
    };
    const Vector3 corners[] = {{half, 0, half}, {half, 0, -half}, {-half, 0, half}, {-half, 0, -half}};
    return std::ranges::any_of(corners, isInTheAir);
}
void Grenade::Burst(const Vector3& place) {
    constexpr float push = 6, deep = 1.2f, burnt = 0.37f;  // share of the blast
    Effects::Play(explosion, {place, {}});
    const std::optional<Hit> ground = scorch.empty() ? std::nullopt : GroundBelow(place, deep);
    // With a blast radius of 3 the corners lie 1.11 meters from the middle on both axes. A single
    // one in the air is enough to leave the scorch out.
    if (ground && !IsOverEdge(ground->point, blastRadius * burnt))
        Effects::Play(scorch, {ground->point, Quaternion::FromTo(Vector3::Up, ground->normal)});
    if (const Ref<SceneObject>& me = Life::Mine().body) me->Get<PlayerEyes>()->FeelBlast(place);
    for (const Ref<Collider>& one : Physics::OverlapSphere(place, blastRadius))
        if (const Ref<Rigidbody> body = one->Body())
            body->AddExplosionForce(push, place, blastRadius, 1, ForceMode::VelocityChange);
}

void Grenade::Explode(
    const Vector3& place, float damage, float radius, const std::string& weapon, const std::string& source) {
    const Ref<SceneObject> object = Relay::Create(source, {place, {}, {}});
    if (!object) return;
    const Ref<Grenade> made = object->Get<Grenade>();
    // These must be set before Boom, which deals the damage and ends the object within the same
    // call.
    made->damage = damage;
    made->blastRadius = radius;
    made->nameWeapon = weapon;
    made->Boom();
}

// --- What sticks
bool VelcroGrenade::IsFriendly() const {
    if (isMine) return true;
    return ModeController::isTeamMode && RoomValues::IsPlayerInMyTeam(Object()->Get<NetworkView>()->Owner());
}
// While it lies there somebody may come back to life on the other side.
void VelcroGrenade::OnFrame() {
    if (friendlyObj) friendlyObj->SetActive(IsFriendly());
    if (enemyObj) enemyObj->SetActive(!IsFriendly());
}
void VelcroGrenade::Crush(const Hit& hit) {
    // The turn comes before Stick, because Stick sends the angles to the other games as they are
    // at that moment.
    Object()->SetRotation(Quaternion::FromTo(Vector3::Up, hit.normal));
    Stick(hit);
    // OnFirstRun has already set an EndLife that counts from the throw. With a life of 3, landing
    // after 1 second moves the end from 3 to 4 seconds; without the cancelling the old call would
    // still come first.
    CancelCalls("EndLife");
    CallLater("EndLife", life);
}

// --- The mine
void MineGrenade::Crush(const Hit& hit) {
    const Ref<DamageGetter> somebody = Somebody(hit);
    if (somebody && somebody->IsEnemy()) return Boom();
    // A friend neither sets it off nor carries it: it leaves him at half its speed and may still
    // land elsewhere.
    if (somebody) return Bounce(hit, 0.5f);
    VelcroGrenade::Crush(hit);
    Start(Watch());
}
// Whoever passes on the other side of a wall doesn't waste it.
Routine MineGrenade::Watch() {
    while (true) {
        const Vector3 middle = Object()->Position();
        for (const Ref<Collider>& one : Physics::OverlapSphere(middle, _sensor, Weapon::LayersOfOthers())) {
            const Ref<DamageGetter> getter = one->Object()->Get<DamageGetter>();
            const bool isEnemy = getter && !getter->IsThing() && getter->IsEnemy();
            if (isEnemy && MeetsAt(*one, *getter, middle)) Boom();
        }
        co_await Seconds(0.1f);
    }
}

// --- What lies there and works
bool SphereGrenade::Heals() const { return GameData::Whole(nameWeapon, "heals") == 1; }
// A wall would grow stronger than new.
bool SphereGrenade::IsFor(const DamageGetter& somebody) const {
    return !Heals() || (!somebody.IsEnemy() && !somebody.IsThing());
}
// Healing is negative damage, sent through the same HurtAll. The distance plays no part within the
// blast radius.
float SphereGrenade::GetTotalDamage(float) const { return Heals() ? -damage : damage; }

void SphereGrenade::Crush(const Hit& hit) {
    constexpr float flat = 0.5f;
    // The difference of two unit vectors grows with the angle between them: 0.5 is reached at
    // about 29 degrees, so steeper slopes count as walls. Only what hurts needs a floor; what
    // heals also stays on a wall.
    const bool isFloor = (hit.normal - Vector3::Up).Length() <= flat;
    if (Somebody(hit) || (!Heals() && !isFloor)) return Bounce(hit, 0.5f);
    Settle(hit);
}
void SphereGrenade::Settle(const Hit& hit) {
    VelcroGrenade::Crush(hit);
    Start(Work());
}
void SphereGrenade::Landed() {
    if (!_cloud.empty()) Effects::PlayOn(_cloud, Object());  // what is in the air when it ends thins out by itself
}
// Whom nothing else of his own touches.
void SphereGrenade::HealThrower() const {
    // Work is started from Crush, so in a networked room this runs in the thrower's own game and
    // the body found here is his. Walls don't matter to it, unlike in HurtAll.
    const Ref<SceneObject>& me = Life::Mine().body;
    if (me && Vector3::Distance(me->Position(), Object()->Position()) <= blastRadius)
        me->Get<PlayerManager_2>()->GetDamage(-damage, 0, nameWeapon);
}
Routine SphereGrenade::Work() {
    // The lower limit keeps a table without a usable RapidDamage from making the loop run with no
    // pause at all.
    const float pause = std::max(0.1f, GameData::Number(nameWeapon, "RapidDamage"));
    while (true) {
        if (Heals()) HealThrower();
        // HurtAll is called directly and not through Boom, which would work only once and would
        // end the object.
        HurtAll();
        co_await Seconds(pause);
    }
}

// Who is in the air above nothing burns himself.
void ExsplosionGrenade::Crush(const Hit& hit) {
    constexpr float deep = 50;
    // Settle is called directly, because SphereGrenade::Crush would bounce off people and walls.
    Settle(Somebody(hit) ? GroundBelow(hit.point, deep).value_or(hit) : hit);
}

// --- Splinters
void CannonGrenade::Crush(const Hit& hit) {
    const Vector3 way = Velocity().Normalized();
    // This mirrors the way at the surface: straight down onto a floor, the product is -1, and
    // adding twice the normal gives straight up.
    const Vector3 thrownBack = way - hit.normal * (2 * Vector3::Dot(way, hit.normal));
    // At a person the fan starts one meter before him and keeps its direction, so that it passes
    // through where he stands. The angle is measured here and sent along, as the other games would
    // measure a different flight time. All this precedes Boom, which ends the object.
    if (Somebody(hit)) Everywhere("Scatter", {hit.point - way, way, Opened()});
    else Everywhere("Scatter", {hit.point + hit.normal * 0.05f, thrownBack, Opened()});
    Boom();
}
float CannonGrenade::Opened() const {
    constexpr float narrowest = 60, widest = 270, opens = 100;  // degrees; a second
    // After 1 second it is 160 degrees; the widest is reached after 2.1 seconds.
    return std::min(narrowest + opens * float(Time::Now() - _sentOff), widest);
}
void CannonGrenade::Scatter(const Vector3& from, const Vector3& direction, float degrees) const {
    constexpr uint32_t seed = 66;  // agreed upon by all machines
    constexpr float speed = 30, life = 1;
    const float wide = degrees / 180;
    std::mt19937 chance(seed);
    // Gives steps of a tenth from -1 to 0.9. The generator's sequence is fixed by the C++
    // standard, so the same seed gives the same splinters everywhere.
    const auto draw = [&] { return (float(chance() % 20) - 10) / 10; };
    for (int left = GameData::Whole(nameWeapon, "splinters"); left > 0; left--) {
        // Drawn in separate declarations, whose order is certain; as arguments of one call they
        // could be evaluated in a different order by each compiler.
        const float x = draw(), y = draw(), z = draw();
        const Ref<Whizzbang> splinter = Copy("Whizzbangs/Splinter", At(from))->Get<Whizzbang>();
        // Each game makes its own splinters, but SendDamage lets only those of the sender hurt.
        splinter->isMine = isMine;
        splinter->damage = damage;
        splinter->life = life;
        splinter->nameWeapon = nameWeapon;
        // The random part weighs wide squared against 1 + wide for the direction. At 60 degrees
        // that is 0.11 to 1.33, a narrow bundle; at 270 it is 2.25 to 2.5, nearly as much sideways
        // as ahead.
        splinter->Launch((direction + (direction + Vector3{x, y, z} * wide) * wide).Normalized() * speed);
    }
}
