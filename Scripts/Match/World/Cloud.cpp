#include "Cloud.h"

#include <algorithm>

#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Program/Screen.h"

void Cloud::OnOverlay(Overlay& overlay) {
    constexpr float thickest = 0.85f;
    constexpr float rim = 0.45f;  // share of the way to its middle in which it grows dense
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const Vector3 place = Object()->ToLocal(camera->Object()->Position());
    const float depth = 1 - std::max({std::abs(place.x) / size.x, std::abs(place.y) / size.y, std::abs(place.z) / size.z}) * 2;
    if (depth <= 0) return;
    // As bright as the air around it: at night it is dark in there.
    const Color air = Color::Lerp(Surroundings::Now().horizon, Color::White, 0.3f);
    overlay.Rectangle({0, 0, float(Screen::Width()), float(Screen::Height())}, air.WithAlpha(std::min(1.f, depth / rim) * thickest));
}
