/*
 * Makes projectiles from a weapon's table, moves them and deals their damage. Make copies a
 * template, and Launch leaves the motion to a Rigidbody or to OnPhysicsStep. Each step then flies
 * on, bounces or calls Crush, where the kind decides what a strike does. Bounce, Stick and
 * SendDamage are there for the kinds to use.
 */
#include "Whizzbang.h"

#include "DamageGetter.h"
#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"
#include "GunPerk.h"
#include "Weapon.h"

Ref<Whizzbang> Whizzbang::Make(const WeaponController& weapon, const Vector3& place) {
    const std::string& key = weapon.WeaponName();
    // Only the first word names the template; if it is empty, Grenade is taken.
    const std::string kind = Text::Split(GameData::Text(key, "projectile") + " ", ' ')[0];
    const Template source("Whizzbangs/" + (kind.empty() ? "Grenade" : kind));
    if (!source) {
        Log::Error("Nothing flies from " + key + ": there is no template Whizzbangs/" + kind);
        return {};
    }
    const Ref<Whizzbang> made = Copy(source, At(place))->Get<Whizzbang>();
    made->nameWeapon = key;
    // Only figures above zero replace those of the template.
    if (const float life = GameData::Number(key, "LifeTime"); life > 0) made->life = life;
    if (const float blast = GameData::Number(key, "blast"); blast > 0) made->blastRadius = blast;
    if (weapon.CurrentGunType == GunType::Grenade) Copy("Models/" + GameData::Text(key, "model"), made->Object())->Get<::Model>()->SetPath(key);
    return made;
}
void Whizzbang::Launch(const Vector3& metersPerSecond) {
    const Ref<Rigidbody> body = Object()->Get<Rigidbody>();
    _flies = !body;
    if (body) body->SetVelocity(metersPerSecond);
    else _velocity = metersPerSecond;
}
void Whizzbang::DestroyAll() {
    for (const Ref<Whizzbang>& one : Scenes::FindAll<Whizzbang>()) one->Death();
}

// Looks along the whole way, so that nothing is too thin for it.
void Whizzbang::OnPhysicsStep() {
    if (!_flies) return;
    _velocity.y -= gravity * Time::PhysicsStep;
    const Vector3 from = Object()->Position(), way = _velocity * Time::PhysicsStep;
    // The ray is as long as this step's way: at 50 metres a second and steps of 0.02 seconds, 1
    // metre. Triggers are flown through.
    const std::optional<Hit> hit = Physics::Ray(from, way.Normalized(), way.Length(), Weapon::LayersOfOthers());
    if (!hit || hit->collider->IsTrigger()) Object()->SetPosition(from + way);
    else if (bounce > 0) Bounce(*hit, bounce);
    else {
        // Moved first, so that Crush finds it at the place of the strike.
        Object()->SetPosition(hit->point);
        Crush(*hit);
    }
    // When it hardly moves it keeps its rotation, as a way near zero gives no direction to look
    // in.
    if (_velocity.Length() > 1) Object()->SetRotation(Quaternion::Look(_velocity));
}

void Whizzbang::Bounce(const Hit& hit, float share) {
    constexpr float off = 0.03f;  // or it would begin inside
    Object()->SetPosition(hit.point + hit.normal * off);
    // Turns round the part along the normal, then slows the whole: (3, -4, 0) on level ground
    // becomes (3, 4, 0), and with a share of 0.5 (1.5, 2, 0).
    _velocity = (_velocity - hit.normal * (2 * Vector3::Dot(_velocity, hit.normal))) * share;
}
void Whizzbang::Stick(const Hit& hit) {
    // Ends its own flight, or the next step would carry it away from what it hit.
    _flies = false;
    Object()->SetPosition(hit.point);
    Object()->SetParent(hit.object);
}

void Whizzbang::SendDamage(const Ref<DamageGetter>& receiver, const Hit& hit, float value) const {
    // The perk hears of the hit before the receiver takes the damage.
    if (MyPerk) MyPerk->OnDealDamage(hit, value, receiver);
    receiver->TakeDeflectDamage(value, Relay::LocalPlayer(), hit, nameWeapon);
}
