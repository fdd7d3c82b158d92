/*
 * Runs one endless routine that puts the object at its start, waits a moment, and moves it frame
 * by frame until it has reached the end marker's height.
 */
#include "Qel_Spritefall.h"

#include "Engine/Maths/Random.h"

bool Qel_Spritefall::IsOnItsWay() const {
    const float height = Object()->LocalPosition().y, end = right->LocalPosition().y;
    return falldir == Falldir::coins ? height > end : height < end;
}

Routine Qel_Spritefall::Fall() {
    // Kept from the first run, so a later activation skips the long wait and starts from the same
    // place, even after a way that was cut short.
    if (!_rest) {
        _rest = Object()->LocalPosition();
        co_await Seconds(0.4f + Random::Between(time_min, time_max));
    }
    const Vector3 way = falldir == Falldir::coins ? -Vector3::Up : -Vector3::Right;
    while (true) {
        Object()->SetLocalPosition(*_rest);
        co_await Seconds(Random::Between(0.1f, 1.f));
        if (falldir == Falldir::coins) {
            const Vector3 from = left->LocalPosition();
            Object()->SetLocalPosition({Random::Between(from.x, right->LocalPosition().x), from.y, _rest->z});
        }
        while (IsOnItsWay()) {
            const Vector3 step = Object()->LocalRotation() * way * (speed * Time::Delta());
            Object()->SetLocalPosition(Object()->LocalPosition() + step);
            co_await NextFrame();
        }
    }
}
