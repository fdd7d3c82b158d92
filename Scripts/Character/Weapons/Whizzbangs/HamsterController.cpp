/*
 * Drives a wheeled grenade toward a target and sets it off there. FindItsFeet holds the brake,
 * picks the target once and only then sets _runs, without which the physics step does nothing.
 * From then on each step steers, drives, hops when it is time, and asks whether it is close enough
 * for Boom.
 */
#include "HamsterController.h"

#include "EvilGrenade.h"
#include "Life.h"
#include "TargetableObject.h"

// Past `whole` the pull is cut off at the same 50 until 3 meters a second; at 3.5 it is 25, and
// from 4 on it is nothing.
float HamsterController::TorqueAt(float metersPerSecond) {
    constexpr float most = 50, whole = 2, fastest = 4;  // up to `whole` meters a second it pulls with all its strength
    return metersPerSecond <= whole ? most : Clamp((fastest - metersPerSecond) * most, 0.f, most);
}

Routine HamsterController::FindItsFeet() {
    wheelCollider->brakeTorque = 100;
    lastPos = Object()->Position();
    co_await Seconds(0.8f);
    ChooseTarget();
    wheelCollider->brakeTorque = 0;
    _runs = true;
}

void HamsterController::ChooseTarget() {
    const bool isEvil = Object()->Get<EvilGrenade>() != nullptr;  // it hurts nobody else
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const float away = Vector3::Distance(one->Object()->Position(), Object()->Position());
        const bool isMe = one->Object() == Life::Mine().body;
        // minDistance is both the range and the best so far: with targets at 15 and then 8 it goes
        // from 20 to 15 to 8, and one at 12 after that is passed over. It isn't set back, so a
        // second search would see only as far as the last find.
        if (away >= minDistance || one->IsDead() || (isMe ? !attackMyPlayer : isEvil || !one->IsEnemy())) continue;
        minDistance = away;
        nearestPlayer = one->Object();
    }
    if (const Ref<SceneObject> hearts = Object()->Child("Hearts"); hearts && nearestPlayer) hearts->SetActive(true);
}

void HamsterController::OnPhysicsStep() {
    if (!_runs) return;
    Steer();
    Drive();
    Hop();
    // This may be true in several steps, but Boom works only once, and only in the game of the
    // sender.
    if (IsThere()) Object()->Get<Grenade>()->Boom();
}

// Close below somebody on a crate the blast would only meet the crate.
bool HamsterController::IsThere() const {
    constexpr float step = 0.3f, fromBelow = 2;
    if (!nearestPlayer) return false;
    const Vector3 way = nearestPlayer->Position() - Object()->Position();
    return way.Length() < (way.y > step ? std::max(fromBelow, distanceToDitonate) : distanceToDitonate);
}

void HamsterController::Steer() {
    constexpr float wanders = 0.3f, turns = 0.5f;  // seconds; share of the way in each step
    constexpr int most = 50;                       // degrees
    if (nearestPlayer) {
        const Vector3 way = nearestPlayer->Position() - Object()->Position();
        // Height is left out, or it would tilt toward whoever stands above or below it.
        const Quaternion toHim = Quaternion::Look({way.x, 0, way.z});
        // Half of the remaining angle goes in each step: 90 degrees become 45, then 22.5.
        return Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), toHim, turns));
    }
    time += Time::PhysicsStep;
    if (time <= wanders) return;
    time = 0;
    Object()->Turn({0, float(Random::Between(-most, most)), 0});
}
void HamsterController::Drive() {
    const Vector3 now = Object()->Position();
    // The exchange hands out the place of the step before and stores the present one, so this must
    // run exactly once a step. For example, 0.07 meters in a step of 0.02 seconds are 3.5 meters a
    // second.
    wheelCollider->motorTorque = TorqueAt(Vector3::Distance(now, std::exchange(lastPos, now)) / Time::PhysicsStep);
}
void HamsterController::Hop() {
    constexpr float pause = 0.5f, ahead = 0.1f;
    jumpTimer += Time::PhysicsStep;
    // The timer begins at -2, so the first hop comes after about 2.5 seconds of running and the
    // others half a second apart.
    if (jumpTimer <= pause) return;
    jumpTimer = 0;
    Object()->Get<Rigidbody>()->AddForce((Vector3::Up + Object()->Forward() * ahead) * jumpForce, ForceMode::Impulse);
}
