#pragma once
#include "Engine/Maths/Color.h"
#include "Engine/Objects/SceneObject.h"

// A lamp that can change, with the glow around it. What never changes is baked into the maps.
class Light : public Component {
public:
    Color color{1, 0.7f, 0.38f};
    float range = 6;    // meters
    float halo = 0.9f;  // size of its glow, in meters

    float Intensity() const { return _intensity; }
    void SetIntensity(float intensity);

    static const std::vector<Light*>& All();  // active ones

private:
    float _intensity = 1;

    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(Light, (Component), (color, range, halo, Intensity, SetIntensity), (_intensity))
};
