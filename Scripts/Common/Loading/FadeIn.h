#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Overlay.h"

// Lets its scene come up out of the dark. It ends by itself, and is in nobody's way: what can be seen can be pressed.
class FadeIn : public Component, public OverlayNotices {
public:
    float seconds = 0.3f;

private:
    float _shown = 0;  // seconds, counted from the first picture

    void OnOverlay(Overlay& overlay) override;

    DESCRIBE(FadeIn, (Component), (seconds))
};
