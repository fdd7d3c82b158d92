#pragma once
#include <optional>

#include "Engine/Models/ModelData.h"
#include "Engine/Objects/SceneObject.h"
#include "Material.h"

// The light and the air that are seen: those of a map, and what changes with the hour.
struct Air : ModelData::Surroundings {
    float lamps = 1;                 // how much their light counts that is baked into the maps
    Color stars = Color::Clear;      // as dense as they are seen
    std::optional<Quaternion> turn;  // of the sky; without it neither sun nor moon are seen in it
};

// The sun, the sky and the air of a scene. What is left out is as the map says; without a map it is a clear day.
// Of several scenes the active one's hold.
class Surroundings : public Component {
public:
    std::string map;  // "harbor": whose light it is
    bool fog = true;
    float fogStart = -1, fogEnd = -1, fogDensity = -1;  // below 0: as the map says
    Color fogColor = Color::Clear;                      // clear: that of the horizon
    float ambientIntensity = 1;
    float sunIntensity = 1;
    float lampIntensity = 1;  // of what is baked into the map
    bool shadows = true;

    // The light that comes from everywhere, as the color that it gives to something white.
    Color AmbientColor() const;
    void SetAmbientColor(const Color& color);

    // Its colors are "_Horizon", "_Middle", "_Zenith" and "_Glow" around the sun; the
    // map's hold where it has none. "_AtmosphereThickness" is 0.4 by day and 0.87 at
    // night, which darkens the map's colors. "_Stars" are as dense as their color is.
    const Material& SkyMaterial();
    void SetSkyMaterial(const Material& material) { _sky = material; }
    // The sky turns with this object, with the sun behind it and the moon ahead.
    void SetSky(const Ref<SceneObject>& heavens) { _heavens = heavens; }

    // How finely the sun's shadows are drawn in every scene: texels along each
    // side of their map, 0 for none. A scene's own sun may ask for fewer.
    static int ShadowTexels();
    static void SetShadowTexels(int count);

    // What is seen now, and what the scene has when nobody makes it dark or light.
    static Air Now();
    static Air OfScene();
    static Ref<Surroundings> Active();

private:
    Material _sky;
    Ref<SceneObject> _heavens;
    Color _ambient = Color::Clear;  // clear: as the map says

    void OnActivated() override;
    void OnDeactivated() override;
    Air Own() const;

    DESCRIBE(Surroundings, (Component),
        (map, fog, fogStart, fogEnd, fogDensity, fogColor, ambientIntensity, sunIntensity, lampIntensity, shadows,
            AmbientColor, SetAmbientColor, SkyMaterial, SetSkyMaterial),
        (_sky, _ambient, _heavens))
};
