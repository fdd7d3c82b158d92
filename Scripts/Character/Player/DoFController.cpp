/*
 * Each frame it decides whether the camera blurs at all, and if so focuses on the first thing a
 * ray straight ahead hits, or at 300 meters when it hits nothing.
 */
#include "DoFController.h"

#include "PlayerManager_2.h"

float DoFController::Focus() const {
    constexpr float farthest = 300, ownHands = 0.3f;  // meters
    if (typeCamera == TypeCamera::TrainingBedCamera) return ownHands;
    const std::optional<Hit> seen = Physics::Ray(Object()->Position(), Object()->Forward(), farthest);
    return seen ? seen->distance : farthest;
}

void DoFController::OnFrame() {
    const Ref<PostEffects> effects = Object()->Get<PostEffects>();
    effects->depthOfFieldEnabled = enabledDof && (typeCamera != TypeCamera::KillerCamera || playerManager->dead());
    if (!effects->depthOfFieldEnabled) return;
    constexpr float close = 5;  // what is nearer is easier to keep sharp together with all around it
    effects->focusDistance = Focus();
    // From 5 meters on the full length holds; nearer, each meter takes off 2. With 50, a focus at
    // 3 meters gives 46.
    effects->focalLength = FocalLength - 2 * (close - std::min(effects->focusDistance, close));
}
