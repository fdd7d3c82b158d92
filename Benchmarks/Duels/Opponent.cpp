/*
 * Builds a target out of box colliders, moves it from side to side and keeps its health. Hits on a
 * limb and damage that comes through DoDamage both end in Suffer, which takes the health away and
 * reports the fall. StandAt has to come before each fight: life starts at 0, which counts as
 * fallen.
 */
#include "Opponent.h"

#include "Engine/Rooms/Relay.h"
#include "Events.h"

void Opponent::OnCreated() {
    struct Limb {
        const char* name;
        Vector3 center, size;
    };
    // As the limbs in Assets/Player.xml lie on a figure that stands.
    static const Limb limbs[] = {
        {"Head_Rotate", {0, 1.62f, 0}, {0.42f, 0.42f, 0.42f}},
        {"Body", {0, 1.12f, 0}, {0.56f, 0.66f, 0.36f}},
        {"Arm", {-0.38f, 1.12f, 0}, {0.2f, 0.55f, 0.22f}},
        {"Arm", {0.38f, 1.12f, 0}, {0.2f, 0.55f, 0.22f}},
        {"Leg", {-0.13f, 0.42f, 0}, {0.22f, 0.84f, 0.26f}},
        {"Leg", {0.13f, 0.42f, 0}, {0.22f, 0.84f, 0.26f}},
    };
    for (const auto& [name, center, size] : limbs) {
        const Ref<SceneObject> limb = SceneObject::Make(name, Object());
        const Ref<BoxCollider> box = limb->Add<BoxCollider>();
        box->SetCenter(center);
        box->SetSize(size);
        limb->SetLayer(Layers::Find("Bot"));
        limb->Add<OpponentLimb>();
    }
}

void Opponent::StandAt(float distance) {
    StopEffects();
    // Both are set to one value between 100 and 150, so he begins unhurt.
    _life = _full = averageLife * Random::Between(0.8f, 1.2f);  // some wear armor
    Object()->SetPosition({0, 0, distance});
}

// Nobody goes the same way for long.
void Opponent::OnFrame() {
    constexpr float widest = 3;
    Vector3 place = Object()->Position();
    if (Time::Now() > _turns || std::abs(place.x) > widest) {
        // Past the edge the side is set toward the middle, not flipped: at x = 3.1 it is -1
        // however many frames he stays out there.
        _side = std::abs(place.x) > widest ? (place.x > 0 ? -1.f : 1.f) : -_side;
        _turns = Time::Now() + Random::Between(0.6f, 1.5f);
    }
    place.x += Velocity() * _slowed * Time::Delta();
    Object()->SetPosition(place);
}

void Opponent::Suffer(float damage, const std::shared_ptr<VirtualPlayer>& killer, const std::string& weapon) {
    // Hits after the fall are dropped, so that one fall is reported only once.
    if (HasFallen()) return;
    _life -= damage;
    if (!HasFallen()) return CheckEffects(0, weapon);
    StopEffects();
    Events::PlayerKill(killer, std::make_shared<VirtualPlayer>(), weapon);
}
void Opponent::DoDamage(float damage, int, const std::string& weapon) {
    Suffer(damage, VirtualPlayer::Of(Relay::LocalPlayer()), weapon);
}
