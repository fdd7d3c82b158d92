#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "ZonePlan.h"

// The storm on the map of a battle royale: the circle that is safe
// now, the next one, and the way there for whoever is outside of that.
class MinimapStorm : public Component {
    Ref<Ring> _now, _next;
    Ref<Widget> directionMove;  // its width is how far it is

    void OnCreated() override { Hide(); }
    void OnAfterUpdates() override;
    void Hide() const;
    static void Show(const Ref<Ring>& ring, const ZoneCycles& circle);

    DESCRIBE(MinimapStorm, (Component), (), (_now, _next, directionMove))
};
