#include "FadeIn.h"

#include "Engine/Program/Screen.h"

void FadeIn::OnOverlay(Overlay& overlay) {
    const Color ink{0.11f, 0.11f, 0.15f};
    const float dark = 1 - _shown / seconds;
    if (dark <= 0) return Destroy();
    const Area screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    overlay.Rectangle(screen, ink.WithAlpha(dark * dark * (3 - 2 * dark)));
    // The frames in which a scene is made are long; they must not swallow it.
    _shown += std::min(Time::RealDelta(), 1 / 30.f);
}
