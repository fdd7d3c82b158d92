#pragma once
#include "Engine/Interface/Interface.h"

// Calls for help over somebody, or from that edge of the view to which one has to turn.
class HelpSign : public Component {
public:
    // Where it stands: shares from the middle of the view to its edges.
    struct Place {
        Vector2 share;
        bool isInView;
    };
    // `fromEye`: in the directions of the eye, which looks along z. `slopes`: how far the view opens to its sides and upwards at a distance of 1.
    static Place PlaceOf(const Vector3& fromEye, Vector2 slopes);

    Ref<SceneObject> target;

private:
    Ref<SceneObject> _arrow;  // turns to him round the sign
    float _above = 0;         // meters over his feet

    void OnActivated() override { Follow(); }
    void OnAfterUpdates() override { Follow(); }
    void Follow();

    DESCRIBE(HelpSign, (Component), (target), (_arrow, _above))
};
