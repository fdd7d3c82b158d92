/*
 * Turns contacts into sounds: a blow slower than 0.8 is silent, one of 3 plays at half volume.
 */
#include "Clatter.h"

void Clatter::OnContactBegun(const Ref<Collider>&, const Vector3& point, const Vector3& velocity) {
    constexpr float softest = 0.8f, hardest = 6, pause = 0.12f;
    const float speed = velocity.Length();
    if (speed < softest || !Time::IsReached(_next)) return;
    _next = Time::Now() + pause;
    Sounds::PlayAt(sound, point, Clamp01(speed / hardest));
}
