#pragma once
#include "Engine/Models/ModelData.h"
#include "Engine/Objects/SceneObject.h"
#include "Material.h"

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
    bool shadows = true;

    // The light that comes from everywhere, as the color that it gives to something white.
    Color AmbientColor() const;
    void SetAmbientColor(const Color& color);

    // Its colors are "_Horizon", "_Middle", "_Zenith" and "_Glow" around the sun; the map's hold where it has none.
    // "_AtmosphereThickness" is 0.4 by day and 0.87 at night.
    const Material& SkyMaterial();
    void SetSkyMaterial(const Material& material) { _sky = material; }

    // How finely the sun's shadows are drawn in every scene: texels along each side of their map, 0 for none. A scene's own sun may ask for fewer.
    static int ShadowTexels();
    static void SetShadowTexels(int count);

    // What is seen now, and what the scene has when nobody makes it dark or light.
    static ModelData::Surroundings Now();
    static ModelData::Surroundings OfScene();
    static Ref<Surroundings> Active();

private:
    Material _sky;
    Color _ambient = Color::Clear;  // clear: as the map says

    void OnActivated() override;
    void OnDeactivated() override;
    ModelData::Surroundings Own() const;

    DESCRIBE(Surroundings, (Component),
        (map, fog, fogStart, fogEnd, fogDensity, fogColor, ambientIntensity, sunIntensity, shadows, AmbientColor, SetAmbientColor, SkyMaterial, SetSkyMaterial),
        (_sky, _ambient))
};
