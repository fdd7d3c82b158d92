#pragma once
#include "PointingSign.h"

// Shows the player of the story where he is to go next, and how far that is. It stands above the crosshair rather than
// under it, so that he sees it also while he goes straight there.
class WaySign : public PointingSign {
    Ref<SceneObject> _sign;  // all of it
    std::vector<Ref<Label>> _meters;

    void OnAfterUpdates() override;
    Vector2 Beside(Vector2 place) const override;
    Vector2 AtEdge(Vector2 wanted, Vector2 half) const override;
    bool MayStandIn(const ScreenBox& room) const override;
    void ShowIn(const ScreenBox& room, bool isSeen) override;

    DESCRIBE(WaySign, (PointingSign), (), (_sign, _meters))
};
