#include "Whizzbang.h"

#include "DamageGetter.h"
#include "Engine/Data/GameData.h"
#include "Engine/Rooms/Relay.h"
#include "GameDataValues.h"
#include "GunPerk.h"
#include "ObjectTrees.h"
#include "PlayerManager_2.h"
#include "Walls.h"
#include "Weapon.h"
#include "Witness.h"

Ref<Whizzbang> Whizzbang::Make(const WeaponController& weapon, const Vector3& place, const Vector3& metersPerSecond) {
    const std::string& key = weapon.WeaponName();
    const std::string path = "Whizzbangs/" + GameData::Text(key, "projectile");
    if (!Template(path)) {
        Log::Error("Nothing flies from " + key + ": there is no template " + path);
        return {};
    }
    const Ref<SceneObject> made = Relay::Create(path, {place, {}, {key, metersPerSecond}});
    return made ? made->Get<Whizzbang>() : Ref<Whizzbang>();
}

void Whizzbang::OnCreated() {
    _view = Object()->Get<NetworkView>();
    if (!_view) return;
    isMine = _view->IsMine();
    if (_view->data.size() != 2) return;
    Begin(_view->data[0].Text());
    Launch(_view->data[1].As<Vector3>());
    if (const Ref<Witness> his = isMine ? nullptr : Witness::Of(_view->Owner()))
        his->SawSentOff(nameWeapon, Object()->Position(), _velocity);
}
void Whizzbang::Begin(const std::string& weapon) {
    nameWeapon = weapon;
    if (const float its = GameData::Number(weapon, "LifeTime"); its > 0) life = its;
    if (const float blast = GameDataValues::GameDataGetProperty(weapon, "blast", 0); blast > 0) blastRadius = blast;
    if (const std::string& model = GameData::Text(weapon, "model"); _wasInHand && !model.empty())
        Copy("Models/" + model, Object())->Get<::Model>()->SetPath(weapon);
}
void Whizzbang::OnFirstRun() {
    if (const Ref<Rigidbody> body = Object()->Get<Rigidbody>()) {
        _flies = false;
        if (isMine) body->SetVelocity(_velocity);
    }
    constexpr float late = 20;  // its game is slow or without a network, or doesn't say how it ended
    if (IsToldHowItEnds()) CallLater("Vanish", life * 2 + late);
    else CallLater("EndLife", life);
}

void Whizzbang::Death() {
    _flies = false;  // a slow frame has several steps, and it struck in the first
    if (!IsToldHowItEnds()) Relay::Destroy(Object());
}
void Whizzbang::DestroyAll() {
    for (const Ref<Whizzbang>& one : Scenes::FindAll<Whizzbang>()) one->Death();
}

// A ray misses what lies within a centimeter of where it begins, such as the
// floor that something rolls over. So it begins a little back on each axis.
static Vector3 BehindOf(const Vector3& place, const Vector3& way) {
    constexpr float back = 0.02f;
    const auto against = [](float along) { return along > 0 ? -back : along < 0 ? back : 0; };
    return place + Vector3{against(way.x), against(way.y), against(way.z)};
}

// Looks along the whole way, so that nothing is too thin for it.
void Whizzbang::OnPhysicsStep() {
    if (_lies && !_ground) {
        _lies = false;
        return EndLife();
    }
    if (!_flies) return;
    _velocity.y -= gravity * Time::PhysicsStep;
    if (_velocity.Length() > 1) Object()->SetRotation(Quaternion::Look(_velocity));
    const Vector3 from = Object()->Position();
    const Vector3 way = _velocity * Time::PhysicsStep;
    const Vector3 behind = BehindOf(from, way);
    const Vector3 seen = from + way - behind;
    const std::optional<Hit> hit = Physics::Ray(behind, seen.Normalized(), seen.Length(), Meets());
    if (!hit || hit->collider->IsTrigger()) Object()->SetPosition(from + way);
    else if (bounce > 0 && !Somebody(*hit)) Bounce(*hit, bounce);
    else {
        Object()->SetPosition(hit->point);
        if (IsToldHowItEnds()) _flies = false;
        else Crush(*hit);
    }
}
// What is told of its end comes as late as its start did: just
// when it gets there. So in other games only walls can stop it.
LayerMask Whizzbang::Meets() const {
    if (IsToldHowItEnds()) return Walls::Layers();
    return isMine ? Weapon::LayersOfOthers() : Weapon::LayersToHit();
}

Ref<DamageGetter> Whizzbang::Somebody(const Hit& hit) {
    const Ref<DamageGetter> getter = hit.object->Get<DamageGetter>();
    return getter && !getter->IsThing() ? getter : nullptr;
}

// Whoever hears it can still run.
void Whizzbang::HearBounce() const {
    constexpr float softest = 1, loudest = 7;  // meters a second
    const float speed = _velocity.Length();
    if (speed > softest)
        Sounds::PlayAt(Sound::Find("things/grenade-bounce"), Object()->Position(), std::min(1.f, speed / loudest));
}
void Whizzbang::Bounce(const Hit& hit, float share) {
    constexpr float off = 0.03f;  // or it would begin inside
    HearBounce();
    Object()->SetPosition(hit.point + hit.normal * off);
    _velocity = (_velocity - hit.normal * (2 * Vector3::Dot(_velocity, hit.normal))) * share;
    const bool knowIt = bounce > 0 && !hit.object->Get<DamageGetter>();
    if (_view && isMine && !knowIt) _view->Call("Fly", NetworkView::Target::Others, {Object()->Position(), _velocity});
}
void Whizzbang::Fly(const Vector3& place, const Vector3& metersPerSecond) {
    Object()->SetPosition(place);
    _velocity = metersPerSecond;
    _flies = true;
    HearBounce();
}

void Whizzbang::Stick(const Hit& hit) {
    _flies = false;
    Object()->SetPosition(hit.point);
    const Ref<DamageGetter> getter = hit.object->Get<DamageGetter>();
    _lies = getter && getter->IsThing();
    if (_lies) _ground = hit.object;  // which would take it along without a word to the other games
    else Object()->SetParent(hit.object);
    Sounds::PlayAt(_lands, hit.point);
    Landed();
    if (!_view || !isMine) return;
    const Ref<PlayerManager_2> somebody = hit.object->GetAbove<PlayerManager_2>();
    const SceneObject& own = *Object();
    std::vector<Value> where{hit.point, own.EulerAngles(), 0, ""};
    if (somebody)
        where = {own.LocalPosition(), own.LocalEulerAngles(), somebody->Owner()->ActorNumber(), hit.object->Name()};
    // Who comes later sees it where it lies, and not where it would fly to from here: past whoever was in its way, and
    // before the walls that others have built are there.
    _view->Call("StickTo", NetworkView::Target::Lasting, where);
}
void Whizzbang::StickTo(const Vector3& place, const Vector3& angles, int player, const std::string& part) {
    _flies = false;
    constexpr float near = 1.5f;  // of the middle of what was hit
    const Ref<Witness> his = player ? Witness::Of(Relay::FindPlayer(player)) : nullptr;
    const Ref<SceneObject> body = his ? his->Object() : nullptr;
    const Ref<SceneObject> named = body ? ObjectTrees::FindTransform(body, part) : nullptr;
    // Nothing hangs before somebody's eyes.
    const Ref<SceneObject> limb = named && named->Get<DamageGetter>() && place.Length() < near ? named : nullptr;
    if (limb) Object()->SetParent(limb);
    if (limb || !player) {
        Object()->SetLocalPosition(place);
        Object()->SetLocalEulerAngles(angles);
    }
    if (limb) body->Get<PlayerManager_2>()->ShowBody();  // who doesn't see himself doesn't see what sticks to him
    Sounds::PlayAt(_lands, Object()->Position());
    Landed();
}

void Whizzbang::SendDamage(const Ref<DamageGetter>& receiver, const Hit& hit, float value) const {
    if (!isMine) return;
    if (MyPerk) MyPerk->OnDealDamage(hit, value, receiver);
    receiver->TakeDeflectDamage(value, Relay::LocalPlayer(), hit, nameWeapon);
}
