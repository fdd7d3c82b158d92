#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Overlay.h"

// A cloud that one falls through. Its faces are only seen from outside:
// whoever is in it sees white, the deeper the less of anything else.
class Cloud : public Component, public OverlayNotices {
public:
    Vector3 size{24, 5, 18};  // of what is thick, in its own space

private:
    void OnOverlay(Overlay& overlay) override;

    DESCRIBE(Cloud, (Component), (size))
};
