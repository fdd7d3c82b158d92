/*
 * Active lights stand in one of two lists by kind: lamps for whoever goes through them, suns to
 * find the strongest.
 */
#include "Light.h"

#include <algorithm>

static std::vector<Light*> lamps, suns;

void Light::SetIntensity(float intensity) {
    // Put this way round, the test refuses NaN too.
    if (!(intensity >= 0)) throw BadValue("a light's intensity is at least 0");
    _intensity = intensity;
}

const std::vector<Light*>& Light::All() { return lamps; }
Ref<Light> Light::Sun() {
    const auto strongest = std::ranges::max_element(suns, {}, &Light::_intensity);
    return strongest == suns.end() ? nullptr : *strongest;
}

void Light::OnActivated() { (kind == LightKind::Sun ? suns : lamps).push_back(this); }
void Light::OnDeactivated() {
    // The kind may have changed since activation, so both lists are searched.
    std::erase(lamps, this);
    std::erase(suns, this);
}
