/*
 * Plays gestures on the current figure when tapped, rewarded or left idle, all through Make, which
 * restarts the idle clock. Each frame also sets the turn from the drag.
 */
#include "GarageCharacter.h"

#include "Events.h"
#include "Price.h"
#include "SlungWeapon.h"

void GarageCharacter::OnCreated() {
    _home = Object()->Rotation();
    _moved = Time::Now();  // he isn't bored before anybody has seen him
    _character = Object()->Get<ShopCharacter>();
    _hand = Object()->GetOrAdd<UiOnPressRotator>();
    _hand->patience = 3;
    Events::onCurrencyChange.Add({this, &GarageCharacter::BeGlad});
}

// Needs at least one gesture besides the last one, which is taken out before the choice. Greet
// offers the wave alone only while none was made.
void GarageCharacter::Make(std::vector<std::string> gestures) {
    std::erase(gestures, _last);
    _last = gestures[size_t(Random::Between(0, int(gestures.size())))];
    _moved = Time::Now();
    Figure()->Get<Animator>()->CrossFade(_last, 0.2f);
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
    if (Time::Now() - _moved > patience) Make({"admire", "stretch"});
    Figure()->GetOrAdd<SlungWeapon>();  // another suit is another figure
    // Counted from the first rotation, not added to the current one, or the yaw would pile up each
    // frame.
    Object()->SetRotation(_home * Quaternion::Euler(0, _hand->Yaw(), 0));
}
