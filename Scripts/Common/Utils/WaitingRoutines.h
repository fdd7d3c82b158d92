#pragma once
#include <functional>

#include "Engine/Engine.h"

// Routines that many parts need. They are only made here: whoever asks starts them on a component of its own.
class WaitingRoutines {
public:
    using Action = std::function<void()>;

    // Changes the size evenly, to the result or by the difference.
    static Routine Scale(Ref<SceneObject> _transform, float result, float time);
    static Routine Scale(Ref<SceneObject> _transform, Vector3 deltaScale, float time);

    // Runs the action after so many seconds, or at the end of the frame when there are none.
    static Routine WaitWhile(float time, Action action);
    // Once the condition holds no more; then after the time, or
    // the next frame when it is 0, or at once when it is negative.
    static Routine WaitWhile(std::function<bool()> condition, Action action, float time = 0);
    static Routine WaitWhileEndOfFrame(Action action);

    // These start by themselves.
    static void OnEndOfFrame(const Ref<Component>& host, Action action);
    static void OnEndOfFrame(Action action);

    // Ends when the outside can be reached.
    static Routine WaitInternetConnection();
};
