/*
 * Runs a hostage as three states, each of them a routine that SwitchState starts after stopping
 * whatever ran before. `kidnapped` is set from outside, and OnFrame turns a change of it into a
 * switch between running and hanging; IDLE is left only by a call of SwitchState. Whether the
 * navigation agent is enabled tells ground from air: it goes off when he is taken, and Panic and
 * Thank begin with Fall while it is off.
 */
#include "Hostage.h"

#include <array>

#include "AimingTurret.h"
#include "BotEyes.h"
#include "Drone.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Life.h"
#include "Waypoints.h"

// As the hostage's state machine lists them.
static constexpr std::array moods{"", "look-up", "cower", "hang", "fall", "daze", "thank"};

static float FlatDistance(const Vector3& a, const Vector3& b) { return Vector3{a.x - b.x, 0, a.z - b.z}.Length(); }

void Hostage::OnCreated() {
    allInScene.push_back(this);
    _stood = Object()->Position();
    anim->Choose("who", who);
}
void Hostage::OnActivated() {
    if (state == State::IDLE) Start(Wait());
}

void Hostage::SwitchState(State newState) {
    // A routine that is cut off leaves its mood, gaze and agent as they were, so these are put
    // back before the next one starts.
    StopAll();
    Show("");
    LookAt({});
    nav->SetStopped(true);
    state = newState;
    anim->Set("afraid", state == State::PANIC_RUN);
    if (state == State::IDLE) {
        Start(_wasAfraid ? Thank() : Wait());
    } else if (state == State::KIDNAPPED) {
        // Only a hostage on the ground has a new place to remember. One who is caught again while
        // he falls has his agent off, and keeps the place from before.
        if (nav->IsEnabled()) _stood = nav->NextPosition();
        nav->SetEnabled(false);
        Start(Hang());
    } else {
        _wasAfraid = true;
        // If `kidnapped` stayed set, OnFrame would send him straight back to KIDNAPPED.
        kidnapped = targeted = false;
        Start(Panic());
    }
}

void Hostage::OnFrame() {
    if (state == State::PANIC_RUN && kidnapped) SwitchState(State::KIDNAPPED);
    else if (state == State::KIDNAPPED && !kidnapped) SwitchState(State::PANIC_RUN);
    if (_sees) gaze->target = _sees == Life::Mine().body ? BotEyes::ChestOf(_sees) : _sees->Position();
}

// --- What is seen and heard of him
std::string Hostage::Mood() const { return moods[size_t(anim->Get("mood"))]; }
void Hostage::Show(const std::string& mood) {
    if (mood.empty()) anim->Set("mood", 0);
    else anim->Choose("mood", mood);
}
void Hostage::LookAt(const Ref<SceneObject>& somebody) {
    _sees = somebody;
    gaze->target.reset();
    gaze->SetEnabled(bool(somebody));
}
void Hostage::Hear(const std::string& what) const {
    Sounds::PlayAt(Sound::Find("story/" + who + "/" + what), Object()->Position() + Vector3::Up);
}

void Hostage::Say(const std::string& text) {
    constexpr double takes = 3.2;
    speaks = Time::Now() + takes;
    if (!text.empty()) onSaid(Object(), text);
}

// --- Before and after
// Each has something of his own to do.
Routine Hostage::Wait() {
    while (true) {
        co_await Seconds(Random::Between(3.f, 6.f));
        anim->Set("actionSelector", Random::Share());
        anim->Trigger("action");
    }
}
// First all are glad, then each has a word for whoever has saved him, when he comes by.
Routine Hostage::Thank() {
    constexpr float near = 10;
    if (!nav->IsEnabled()) co_await Start(Fall());
    co_await Seconds(Random::Between(0.2f, 1.2f));
    co_await Start(Greet());
    Start(Wait());
    const auto isHere = [this] {
        const Ref<SceneObject>& player = Life::Mine().body;
        return player && Vector3::Distance(player->Position(), Object()->Position()) < near;
    };
    // `speaks` is shared by all hostages, so one waits here until the 3.2 seconds of another are
    // over.
    co_await Until([isHere] { return isHere() && Time::Now() > speaks; });
    Say(thanks);
    co_await Start(Greet());
}
Routine Hostage::Greet() {
    LookAt(Life::Mine().body);
    Show("thank");
    Hear("thank");
    co_await Seconds(3.4f);
    Show("");
    LookAt({});
}

// --- In fear
Ref<SceneObject> Hostage::ShipNear(float reach) const {
    Ref<SceneObject> nearest;
    for (const Ref<Drone>& drone : Drone::AllInScene()) {
        if (!drone || drone->Now() == Drone::State::IDLE || !drone->spaceShip) continue;
        const float away = FlatDistance(drone->spaceShip->Position(), Object()->Position());
        // The reach shrinks to each nearer ship: with ships 30, 12 and 20 meters away and a reach
        // of 40 it becomes 30, then 12, and the third is passed over.
        if (away < reach) {
            reach = away;
            nearest = drone->spaceShip;
        }
    }
    return nearest;
}
bool Hostage::IsHunted() const {
    constexpr float near = 3.5f;
    return Time::Now() > _dares && ShipNear(near);
}

Routine Hostage::Panic() {
    constexpr float there = 1.5f, curious = 0.35f;
    if (!nav->IsEnabled()) co_await Start(Fall());
    else Hear("scream");
    while (true) {
        nav->SetDestination(Waypoints::Any(waypointsParent, _stood));
        nav->SetStopped(false);
        co_await Until([this] { return nav->RemainingDistance() < there || IsHunted(); });
        // Cower sets `_dares` 5 seconds ahead, and IsHunted is false until then, so he gets away
        // from under a ship that stays above him instead of cowering again at once.
        if (IsHunted()) co_await Start(Cower());
        else if (Random::Share() < curious) co_await Start(LookUp());
    }
}
Routine Hostage::Cower() {
    constexpr double dares = 5;
    nav->SetStopped(true);
    Show("cower");
    Hear("gasp");
    co_await Seconds(Random::Between(1.5f, 2.5f));
    _dares = Time::Now() + dares;
    Show("");
}
Routine Hostage::LookUp() {
    constexpr float sight = 40;
    const Ref<SceneObject> ship = ShipNear(sight);
    if (!ship) co_return;
    nav->SetStopped(true);
    Show("look-up");
    LookAt(ship);
    co_await Seconds(Random::Between(0.9f, 1.6f));
    LookAt({});
    Show("");
}

// --- In the air
Routine Hostage::Hang() {
    Show("hang");
    while (true) {
        Hear("help");
        if (!loses.empty()) Effects::PlayOn(loses, Object());
        co_await Seconds(Random::Between(2.5f, 4.5f));
    }
}
// The hostage flaps with his arms, which helps more than one would think. Cats land on their feet.
Routine Hostage::Fall() {
    constexpr float gravity = 12, fastest = 9;
    const Vector3 from = Object()->Position();
    const float height = from.y - _stood.y;
    Show("fall");
    Hear("fall");
    // Falls along the straight line to `_stood`, also sideways if he was carried off. From 9
    // meters the speed reaches its limit after 0.75 seconds and about 3.4 meters, and the rest
    // takes about 0.6 seconds more. Without any height the loop is skipped, so it never divides by
    // zero.
    for (float speed = 0, left = height; left > 0;) {
        speed = std::min(speed + gravity * Time::Delta(), fastest);
        left = std::max(0.f, left - speed * Time::Delta());
        Object()->SetPosition(Vector3::Lerp(_stood, from, left / height));
        co_await NextFrame();
    }
    Object()->SetPosition(_stood);
    Object()->SetEulerAngles({0, Object()->EulerAngles().y, 0});
    // Enabled only after the landing: if another state cuts the fall short, the agent is still
    // off, and Panic or Thank lets him fall the rest of the way.
    nav->SetEnabled(true);
    nav->SetStopped(true);
    Hear("land");
    if (type == Type::MAN) {
        Effects::Play("land", {_stood, {}});
        Show("daze");
        co_await Seconds(1.8f);
    }
    Show("");
}
