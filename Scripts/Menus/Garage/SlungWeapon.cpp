/*
 * Carries a held weapon between hand and back while the "Emotions" layer plays something. One
 * share, _slung, drives both position and rotation, and it runs after the other updates.
 */
#include "SlungWeapon.h"

#include <cmath>

#include "HeldWeapon.h"
#include "ObjectTrees.h"

void SlungWeapon::OnAfterUpdates() {
    const Ref<Animator> animator = Object()->Get<Animator>();
    const bool makesGesture = animator->State(animator->LayerOf("Emotions")) != "None";
    // Moves by 5 a second, so the whole way takes 0.2 seconds. A gesture that breaks off turns the
    // weapon round where it is.
    _slung = Clamp01(_slung + (makesGesture ? 1.f : -1.f) * 5 * Time::Delta());
    const Ref<SceneObject> weapon = Object()->Get<HeldWeapon>()->Model();
    const Ref<SceneObject> body = ObjectTrees::FindTransform(Object(), "Body_Rotate");
    const Quaternion aslant = Quaternion::Look({-0.5f, 0.87f, 0}, {0.87f, 0.5f, 0});
    const Pose hand = weapon->Parent()->WorldPose();
    const Pose back = body->WorldPose() * Pose{{0, 0.28f, -0.4f}, aslant};
    // Around the figure, not through it.
    const Vector3 overTheShoulder = body->Rotation() * Vector3{-0.45f, 0.3f, 0} * std::sin(_slung * 3.14159265f);
    weapon->SetPosition(Vector3::Lerp(hand.position, back.position, _slung) + overTheShoulder);
    weapon->SetRotation(Quaternion::Slerp(hand.rotation, back.rotation, _slung));
}
