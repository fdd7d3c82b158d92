/*
 * Waits until the fight before the gate is over, then slides its children aside.
 */
#include "RescueGate.h"

Routine RescueGate::Open() {
    // HasBegun is needed because a mission's state is FAIL before it starts, which alone would
    // open the gate at once. Without a mission it opens right away.
    co_await Until([this] { return !rescue || (rescue->HasBegun() && rescue->state != SavePeople::State::PROCESS); });
    Sounds::PlayAt(open, Object()->Position());
    for (Glide glide(0.25f); !glide.IsOver();) {
        co_await NextFrame();
        const float left = glide.Advance(Time::Delta());
        for (int i = 0; i < Object()->ChildCount(); i++) {
            const Ref<SceneObject> leaf = Object()->Child(i);
            const Vector3 now = leaf->LocalPosition();
            leaf->SetLocalPosition(Vector3::Lerp({std::copysign(openAt, now.x), now.y, now.z}, now, left));
        }
    }
}
