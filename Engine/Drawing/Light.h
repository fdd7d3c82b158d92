#pragma once
#include "Engine/Maths/Color.h"
#include "Engine/Objects/SceneObject.h"

enum class LightKind { Lamp, Sun };
DESCRIBE_ENUM(LightKind, (Lamp, Sun))
enum class ShadowDetail { High, VeryHigh };
DESCRIBE_ENUM(ShadowDetail, (High, VeryHigh))

// A light that can change. A lamp has a glow around it; what never changes is baked into the maps.
// A sun shines along +z of its object, from everywhere, in place of the map's own; of several the strongest is seen.
class Light : public Component {
public:
    LightKind kind = LightKind::Lamp;
    Color color{1, 0.7f, 0.38f};
    float range = 6;    // meters
    float halo = 0.9f;  // size of its glow, in meters
    // Only a sun casts shadows.
    bool shadows = true;
    ShadowDetail shadowDetail = ShadowDetail::VeryHigh;

    float Intensity() const { return _intensity; }
    void SetIntensity(float intensity);

    static const std::vector<Light*>& All();  // active lamps
    static Ref<Light> Sun();                  // there may be none

private:
    float _intensity = 1;

    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(
        Light, (Component), (kind, color, range, halo, shadows, shadowDetail, Intensity, SetIntensity), (_intensity))
};
