#include "ViewDistance.h"

#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Surroundings.h"
#include "QualityEffectsController.h"

static constexpr float WholeMap = 2000;

float ViewDistance::At(float height) {
    constexpr float onTheGround[] = {350, 600, 800, 800}, low = 60, high = 300;
    const float share = Clamp01((height - low) / (high - low));
    return Lerp(onTheGround[int(QualityEffectsController::currentQualityLevel)], WholeMap, share);
}

// Only the lower levels leave out what is behind the haze; the others show what rises above it.
void ViewDistance::OnAfterUpdates() {
    const Ref<Camera> camera = Camera::Main();
    const Ref<Surroundings> air = Object()->Get<Surroundings>();  // that of the storm is dense anyway
    if (!camera || !air) return;
    const float distance = At(camera->Object()->Position().y);
    const bool endsThere = QualityEffectsController::currentQualityLevel < QualityLevel::Hight;
    camera->farPlane = endsThere ? distance : WholeMap;
    air->fogStart = distance * 0.4f;
    air->fogEnd = distance;
    air->fogDensity = endsThere ? 1 : -1;
}
