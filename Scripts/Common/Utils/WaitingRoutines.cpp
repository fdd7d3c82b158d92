/*
 * Holds coroutines that change a size, run an action later or wait for the network. Those that
 * return a Routine leave the starting to the caller, while OnEndOfFrame starts its own, on the
 * given component or, without one, through LastingWork.
 */
#include "WaitingRoutines.h"

#include "Engine/Routines/LastingWork.h"
#include "HostLookup.h"

Routine WaitingRoutines::Scale(Ref<SceneObject> _transform, float result, float time) {
    // Only x is read and all three axes are set from it, so an uneven size becomes even with the
    // first step.
    const float start = _transform->LocalScale().x;
    for (float share = 0; share < 1; share += Time::Delta() / time) {
        _transform->SetLocalScale(Vector3::One * Lerp(start, result, share));
        co_await EndOfFrame();
    }
    // The last share in the loop lies below 1, so the exact result has to be set here.
    _transform->SetLocalScale(Vector3::One * result);
}
Routine WaitingRoutines::Scale(Ref<SceneObject> _transform, Vector3 deltaScale, float time) {
    const Vector3 start = _transform->LocalScale();
    for (float share = 0; share < 1; share += Time::PhysicsStep / time) {
        _transform->SetLocalScale(start + deltaScale * share);
        co_await EndOfFrame();
    }
    _transform->SetLocalScale(start + deltaScale);
}

Routine WaitingRoutines::WaitWhile(float time, Action action) {
    if (time > 0) co_await Seconds(time);
    else co_await EndOfFrame();
    action();
}
// The condition and the action are taken by value, because the routine goes on after its caller
// has returned and references could dangle by then.
Routine WaitingRoutines::WaitWhile(std::function<bool()> condition, Action action, float time) {
    while (condition()) co_await NextFrame();
    if (time > 0) co_await Seconds(time);
    else if (time == 0) co_await NextFrame();
    action();
}
Routine WaitingRoutines::WaitWhileEndOfFrame(Action action) {
    co_await EndOfFrame();
    action();
}

void WaitingRoutines::OnEndOfFrame(const Ref<Component>& host, Action action) {
    host->Start(WaitWhileEndOfFrame(std::move(action)));
}
void WaitingRoutines::OnEndOfFrame(Action action) { LastingWork::Start(WaitWhileEndOfFrame(std::move(action))); }

Routine WaitingRoutines::WaitInternetConnection() {
    HostLookup lookup;
    lookup.Begin();
    // Nothing but success ends this loop; there is no limit to the tries. elapsed is never set
    // back, so once the first half second is over, a new lookup follows after each pause.
    for (float elapsed = 0; !lookup.Succeeded(); elapsed += Time::Delta()) {
        if (elapsed <= 0.5f) {
            co_await EndOfFrame();
            continue;
        }
        co_await Seconds(0.5f);
        lookup.Begin();
    }
}
