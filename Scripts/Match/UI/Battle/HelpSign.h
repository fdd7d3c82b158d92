#pragma once
#include "Engine/Interface/Interface.h"

// Calls for help below somebody, so that it doesn't cover what holds him, or from that edge of the view to which one has to turn.
class HelpSign : public Component {
public:
    Ref<SceneObject> target;

    // Where something is seen, as shares of the way from the middle of the view to its edges; beyond 1 it isn't. `fromEye` is in the directions of the
    // eye, which looks along z; `slopes` is how far the view opens to its sides and upwards at a distance of 1.
    static Vector2 PlaceOf(const Vector3& fromEye, Vector2 slopes);

private:
    Ref<SceneObject> _arrow, _call;  // there while he is out of the view; the first one turns to him round the sign

    void OnActivated() override { Follow(); }
    void OnAfterUpdates() override { Follow(); }
    void Follow();

    DESCRIBE(HelpSign, (Component), (target), (_arrow, _call))
};
