#pragma once
#include "PointingSign.h"

// Calls for help below somebody, or from that edge of the view to which one has to turn. It goes where it would cover
// something: the crosshair, what one shoots at, other parts of the screen, another sign.
class HelpSign : public PointingSign {
    std::optional<ScreenBox> _room;  // that it takes

    Vector2 Beside(Vector2 place) const override;
    bool MayStandIn(const ScreenBox&) const override { return true; }
    void ShowIn(const ScreenBox& room, bool isSeen) override;
    bool CoversOther(const ScreenBox& room) const;
    static bool CoversAim(const ScreenBox& room, float ring);

    DESCRIBE(HelpSign, (PointingSign), ())
};
