#pragma once
#include "Engine/Interface/Interface.h"
#include "ScreenBox.h"

// Stands on the screen where something of the world is seen, or else at that edge of the view to which one has to turn.
class PointingSign : public Component {
public:
    Ref<SceneObject> target;

    // Where something is seen, as shares of the way from the middle of the view to its
    // edges; beyond 1 it isn't. `fromEye` is in the directions of the eye, which looks along
    // z; `slopes` is how far the view opens to its sides and upwards at a distance of 1.
    static Vector2 PlaceOf(const Vector3& fromEye, Vector2 slopes);

protected:
    static constexpr float SeenSize = 16, UnseenSize = 60;  // units from its middle

    Ref<SceneObject> _seen, _unseen;  // what is shown while it is in the view, and while it isn't
    Ref<SceneObject> _arrow;          // of the second one; it turns to it round the sign
    Ref<Widget> _counters;            // of the story

    void OnActivated() override { Follow(); }
    void OnAfterUpdates() override { Follow(); }
    void Follow();
    ScreenBox RoomAt(Vector2 place, float size) const;
    bool CoversPart(const ScreenBox& room) const;  // of the screen of the battle

    // Where it stands for what is seen there; units from the middle.
    virtual Vector2 Beside(Vector2 place) const = 0;
    virtual Vector2 AtEdge(Vector2 wanted, Vector2 half) const;   // nearest to it; half of the screen
    virtual bool MayStandIn(const ScreenBox&) const = 0;          // else it goes to the edge
    virtual void ShowIn(const ScreenBox& room, bool isSeen) = 0;  // switches what is shown

    DESCRIBE(PointingSign, (Component), (target), (_seen, _unseen, _arrow, _counters))
};
