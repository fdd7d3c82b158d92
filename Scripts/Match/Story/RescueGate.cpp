#include "RescueGate.h"

Routine RescueGate::Open() {
    const auto isFoughtFor = [this] { return rescue && rescue->state == SavePeople::State::PROCESS; };
    co_await Until(isFoughtFor);
    co_await Until([&] { return !isFoughtFor(); });
    Sounds::PlayAt(open, Object()->Position());
    opened();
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
