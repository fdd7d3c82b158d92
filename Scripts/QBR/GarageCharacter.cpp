/*
 * Dresses the character in the current suit, makes it gesture, lets the player turn it, and moves
 * its weapon and head by code. Gestures and drags leave their time in _moved and _turned, and
 * OnFrame compares these with the clock to start the next gesture or turn back home.
 * OnAfterUpdates slings the weapon before it moves the head, because the head's share depends on
 * _slung.
 */
#include "GarageCharacter.h"

#include <cmath>

#include "Engine/Input/Input.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "Events.h"
#include "HeldWeapon.h"
#include "Price.h"
#include "PropManager.h"
#include "UserSuits.h"

void GarageCharacter::OnCreated() {
    _home = Object()->Rotation();
    UserSuits::Instance().OnCurrentSuitUpdate.Add({this, &GarageCharacter::SetUpCurrentSuit});
    Events::onCurrencyChange.Add({this, &GarageCharacter::BeGlad});
    SetUpCurrentSuit();
}

// Without a template for the suit it keeps the one that it has.
void GarageCharacter::SetUpCurrentSuit() {
    if (const Template suit = UserSuits::GetSuitObject(UserSuits::Instance().CurrentSuit)) {
        _suit->Destroy();
        _suit = Copy(suit, Object());
        // The copy replaces the whole model, so it needs a HeldWeapon of its own: Make and
        // SlingWeapon fetch it from _suit.
        _suit->Add<HeldWeapon>();
    }
    _suit->Get<Animator>()->Set("shop", true);
}

void GarageCharacter::Make(std::vector<std::string> gestures) {
    // Taking out the last gesture prevents a repeat: after "Inspect", the idle pair leaves
    // "stretch". Callers must pass at least two different names, or nothing may be left to choose
    // from.
    std::erase(gestures, _last);
    _last = gestures[size_t(Random::Between(0, int(gestures.size())))];
    _moved = Time::Now();
    if (_last == "Inspect") _suit->Get<HeldWeapon>()->Play(_last);
    else _suit->Get<Animator>()->CrossFade(_last, 0.2f);
    Sounds::PlayAt(Sound::Find("body/cloth"), Object()->Position() + Vector3::Up);
}
void GarageCharacter::BeGlad(const Price& change) {
    if (change.Value > 0) Make({"cheer", "clap"});
}

void GarageCharacter::OnDrag(Vector2 units) {
    if (std::abs(units.x) > 0) Touches::CancelClick();
    _turned = Time::Now();
    // A unit turns it by 0.6 degrees, so a drag of 100 units to the right adds -60.
    Object()->SetRotation(Object()->Rotation() * Quaternion::Euler(0, -units.x * 0.6f, 0));
}

void GarageCharacter::OnFrame() {
    constexpr double patience = 11, backAfter = 3;
    // Make restarts this wait, so a cheer for new money also puts the idle gesture off by 11
    // seconds.
    if (Time::Now() - _moved > patience) Make({"Inspect", "stretch"});
    // At 120 degrees a second, half a turn takes 1.5 seconds.
    if (Time::Now() - _turned > backAfter) Object()->SetRotation(Quaternion::Toward(Object()->Rotation(), _home, 120 * Time::Delta()));
}

void GarageCharacter::OnAfterUpdates() {
    SlingWeapon();
    LookAbout();
}

void GarageCharacter::SlingWeapon() {
    const Ref<Animator> animator = _suit->Get<Animator>();
    const bool needsHands = animator->State(animator->LayerOf("Emotions")) != "None";
    // Runs from 0, in the hand, to 1, on the back, at 5 a second, so the weapon glides over in 0.2
    // seconds instead of jumping.
    _slung = Clamp01(_slung + (needsHands ? 1.f : -1.f) * 5 * Time::Delta());
    const Ref<SceneObject> weapon = _suit->Get<HeldWeapon>()->Model(), body = PropManager::FindTransform(_suit, "Body_Rotate");
    const Pose hand = weapon->Parent()->WorldPose(), back = body->WorldPose() * Pose{{0, 0.28f, -0.4f}, Quaternion::Look({-0.5f, 0.87f, 0}, {0.87f, 0.5f, 0})};
    weapon->SetPosition(Vector3::Lerp(hand.position, back.position, _slung));
    weapon->SetRotation(Quaternion::Slerp(hand.rotation, back.rotation, _slung));
}

// A mouse that moves is more interesting than anything else in the room.
void GarageCharacter::LookAbout() {
    const Ref<SceneObject> head = PropManager::FindTransform(_suit, "Head_Rotate");
    if (const Vector2 mouse = Input::MousePosition(); !(mouse == _mouse)) {
        const Vector3 seen = Camera::Main()->ToScreen(head->Position());
        const float reach = float(Screen::Height());
        // Both distances are measured in screen heights. A mouse half a height to the right of the
        // head gives 0.5 * 38 = 19 degrees.
        _glance = {Clamp((mouse.x - seen.x) / reach, -1.f, 1.f) * 38, Clamp((seen.y - mouse.y) / reach, -0.6f, 1.f) * 18};
        _mouse = mouse;
        _nextGlance = Time::Now() + 3;
    } else if (Time::Now() > _nextGlance) {
        const bool isStraight = Random::Between(0, 2);
        _glance = isStraight ? Vector2() : Vector2{Random::Between(-38.f, 38.f), Random::Between(-6.f, 10.f)};
        _nextGlance = Time::Now() + Random::Between(1.5f, 4.5f);
    }
    // The exponent keeps the speed independent of the frame rate: 0.1 seconds cover about half of
    // the remaining way, however many frames they hold.
    _gaze = _gaze + (_glance - _gaze) * (1 - std::exp(-7 * Time::Delta()));
    const float share = 1 - _slung;  // a gesture moves the head too
    head->TurnAbout(Vector3::Up, -_gaze.x * share);
    head->Turn({_gaze.y * share, 0, 0});
}
