/*
 * Steps through the beats by a value in each model's own material, where 1 is dark: a share of 0.4
 * sets 0.6.
 */
#include "LightsOut.h"

Routine LightsOut::Flicker() {
    // How bright, and for how many seconds.
    constexpr std::pair<float, float> beats[] = {{0, 0.25f}, {0.8f, 0.05f}, {0, 0.18f}, {0.4f, 0.04f}};
    for (const auto& [share, seconds] : beats) {
        Leave(share);
        co_await Seconds(seconds);
    }
    // The last beat leaves a share of 0.4, so darkness has to be set once more.
    Leave(0);
}
void LightsOut::Leave(float share) {
    for (const Ref<Model>& model : Object()->GetAllBelow<Model>()) {
        Material look = model->OwnMaterial();
        look.SetFloat("_LightsOut", 1 - share);
    }
}
