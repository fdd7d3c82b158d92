#include "GarageCharacter.h"

#include <cmath>

#include "Events.h"
#include "HeldWeapon.h"
#include "ObjectTrees.h"
#include "Price.h"

void GarageCharacter::OnCreated() {
    _home = Object()->Rotation();
    _character = Object()->Get<ShopCharacter>();
    _hand = Object()->GetOrAdd<UiOnPressRotator>();
    _hand->patience = 3;
    Events::onCurrencyChange.Add({this, &GarageCharacter::BeGlad});
}

void GarageCharacter::Make(std::vector<std::string> gestures) {
    std::erase(gestures, _last);
    _last = gestures[size_t(Random::Between(0, int(gestures.size())))];
    _moved = Time::Now();
    if (_last == "Inspect") Figure()->Get<HeldWeapon>()->Play(_last);
    else Figure()->Get<Animator>()->CrossFade(_last, 0.2f);
    Sounds::PlayAt(Sound::Find("body/cloth"), Object()->Position() + Vector3::Up);
}
// First politely, then as he likes.
void GarageCharacter::Greet() {
    if (_last.empty()) Make({"wave"});
    else Make({"wave", "salute", "laugh", "shrug", "point"});
}
void GarageCharacter::BeGlad(const Price& change) {
    if (change.Value > 0) Make({"cheer", "clap"});
}

void GarageCharacter::OnFrame() {
    constexpr double patience = 11;
    if (Time::Now() - _moved > patience) Make({"Inspect", "stretch"});
    Object()->SetRotation(_home * Quaternion::Euler(0, _hand->Yaw(), 0));
}

// For a gesture he needs both hands: the weapon goes onto his back and comes again.
void GarageCharacter::OnAfterUpdates() {
    _slung = Clamp01(_slung + (_character->MakesGesture() ? 1.f : -1.f) * 5 * Time::Delta());
    const Ref<SceneObject> weapon = Figure()->Get<HeldWeapon>()->Model(), body = ObjectTrees::FindTransform(Figure(), "Body_Rotate");
    const Pose hand = weapon->Parent()->WorldPose(), back = body->WorldPose() * Pose{{0, 0.28f, -0.4f}, Quaternion::Look({-0.5f, 0.87f, 0}, {0.87f, 0.5f, 0})};
    const Vector3 overTheShoulder = body->Rotation() * Vector3{-0.45f, 0.3f, 0} * std::sin(_slung * 3.14159265f);  // not through him
    weapon->SetPosition(Vector3::Lerp(hand.position, back.position, _slung) + overTheShoulder);
    weapon->SetRotation(Quaternion::Slerp(hand.rotation, back.rotation, _slung));
}
