#pragma once
#include "Engine/Models/ModelData.h"
#include "Engine/Objects/SceneObject.h"

// The sun, the sky and the air of a scene. What is left out is as the map says; without a map it is a clear day.
class Surroundings : public Component {
public:
    std::string map;  // "harbor": whose light it is
    bool fog = true;
    float fogStart = -1, fogEnd = -1, fogDensity = -1;  // below 0: as the map says
    Color fogColor = Color::Clear;                      // clear: that of the horizon
    float ambientIntensity = 1;
    float sunIntensity = 1;
    bool shadows = true;

    // What holds now: the surroundings that became active last, or a clear day.
    static ModelData::Surroundings Now();
    static Ref<Surroundings> Active();

private:
    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(Surroundings, (Component), (map, fog, fogStart, fogEnd, fogDensity, fogColor, ambientIntensity, sunIntensity, shadows))
};
