#pragma once
#include "Engine/Interface/Interface.h"
#include "ScreenBox.h"

// Calls for help below somebody, or from that edge of the view to which one has to turn. It goes where it would cover something: the crosshair,
// what one shoots at, other parts of the screen, another sign.
class HelpSign : public Component {
public:
    Ref<SceneObject> target;

    // Where something is seen, as shares of the way from the middle of the view to its edges; beyond 1 it isn't. `fromEye` is in the directions of the
    // eye, which looks along z; `slopes` is how far the view opens to its sides and upwards at a distance of 1.
    static Vector2 PlaceOf(const Vector3& fromEye, Vector2 slopes);

private:
    Ref<SceneObject> _seen, _unseen;  // what is shown while he is in the view, and while he isn't
    Ref<SceneObject> _arrow;          // of the second one; it turns to him round the sign
    Ref<Widget> _counters;            // of the story
    std::optional<ScreenBox> _room;   // that it takes

    void OnActivated() override { Follow(); }
    void OnAfterUpdates() override { Follow(); }
    void Follow();
    void ShowIn(const ScreenBox& room, bool isSeen);
    bool CoversOther(const ScreenBox& room) const;
    static bool CoversAim(const ScreenBox& room, float ring);

    DESCRIBE(HelpSign, (Component), (target), (_seen, _unseen, _arrow, _counters))
};
