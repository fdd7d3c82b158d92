#include "Light.h"

static std::vector<Light*> active;

void Light::SetIntensity(float intensity) {
    if (!(intensity >= 0)) throw BadValue("a light's intensity is at least 0");
    _intensity = intensity;
}

const std::vector<Light*>& Light::All() { return active; }
void Light::OnActivated() { active.push_back(this); }
void Light::OnDeactivated() { std::erase(active, this); }
