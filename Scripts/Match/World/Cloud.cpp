#include "Cloud.h"

#include <algorithm>

#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Program/Screen.h"

void Cloud::OnOverlay(Overlay& overlay) {
    constexpr float thickest = 0.85f;
    // Meters from it where its sides go thinner, where the mist begins, and until that is thickest
    constexpr float thins = 18, mist = 4, grows = 10;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const Vector3 place = Object()->ToLocal(camera->Object()->Position()), scale = Object()->WorldPose().scale;
    const float away = std::max({(std::abs(place.x) - size.x / 2) * scale.x, (std::abs(place.y) - size.y / 2) * scale.y,
        (std::abs(place.z) - size.z / 2) * scale.z});
    // As bright as the air around it: at night it is dark, also in there.
    const Color horizon = Surroundings::Now().horizon, air = Color::Lerp(horizon, Color::White, 0.3f);
    const float light = Lerp(0.6f, 1, Clamp01((horizon.r + horizon.g + horizon.b - 1) / 1.5f));
    if (const Ref<Model> sides = Object()->Get<Model>())
        sides->tint = {light, light, light, Clamp01((away - mist / 2) / thins)};
    if (away >= mist) return;
    overlay.Rectangle({0, 0, float(Screen::Width()), float(Screen::Height())},
        air.WithAlpha(Clamp01((mist - away) / grows) * thickest));
}
