#pragma once
#include "Engine/Engine.h"
#include "Engine/Models/ModelData.h"
#include "UserMaps.h"

// The land of the map that is built, its surface, its sky and what stands around it. Each is named like its row:
// "Terrain_2", "Texture_4", "Sky_1", "Environment_3".
class TerrainController : public Component {
public:
    static inline Ref<TerrainController> instance;

    std::string currentTerrain, currentMaterial, currentSky, currentEnvironment;

    void ChangeTerrain(const std::string& name);
    void ChangeMaterial(const std::string& name);
    void ChangeSky(const std::string& name);
    void ChangeEnvironment(const std::string& name);

    float SeaLevel() const { return _land->Get<::Model>()->Data()->surroundings.waterLevel; }

    void Show(const UserMaps::Map& map);
    void WriteTo(UserMaps::Map& map) const;

private:
    Ref<SceneObject> _land, _sky, _surroundings;

    void OnCreated() override { instance = this; }
    void ShowLand() const;
    static void Changed();

    DESCRIBE(TerrainController, (Component),
        (currentTerrain, currentMaterial, currentSky, currentEnvironment, ChangeTerrain, ChangeMaterial, ChangeSky,
            ChangeEnvironment),
        (_land, _sky, _surroundings))
};
