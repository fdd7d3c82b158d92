#include "Cloud.h"

#include <algorithm>

#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Program/Screen.h"

void Cloud::OnOverlay(Overlay& overlay) {
    constexpr float thickest = 0.85f;
    constexpr float thins = 18;  // meters from it where its sides go thinner
    constexpr float mist = 4;    // where the mist begins
    constexpr float grows = 10;  // until that is thickest
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const Vector3 place = Object()->ToLocal(camera->Object()->Position()), scale = Object()->WorldPose().scale;
    const float x = (std::abs(place.x) - size.x / 2) * scale.x;
    const float y = (std::abs(place.y) - size.y / 2) * scale.y;
    const float z = (std::abs(place.z) - size.z / 2) * scale.z;
    const float away = std::max({x, y, z});
    // As bright as the air around it: at night it is dark, also in there.
    const Color horizon = Surroundings::Now().horizon, air = Color::Lerp(horizon, Color::White, 0.3f);
    const float light = Lerp(0.6f, 1, Clamp01((horizon.r + horizon.g + horizon.b - 1) / 1.5f));
    if (const Ref<Model> sides = Object()->Get<Model>())
        sides->tint = {light, light, light, Clamp01((away - mist / 2) / thins)};
    if (away >= mist) return;
    const float thick = Clamp01((mist - away) / grows) * thickest;
    overlay.Rectangle({0, 0, float(Screen::Width()), float(Screen::Height())}, air.WithAlpha(thick));
}
