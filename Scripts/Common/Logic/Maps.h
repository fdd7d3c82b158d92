#pragma once
#include <string>
#include <vector>

#include "Engine/Maths/Pose.h"

// The maps that the game's tables name, with the modes that they can be played in.
class Maps {
public:
    struct MapData {
        std::string LocalizationKey;
        std::vector<int> Modes;
        float Height = 0;  // below it one has fallen out of the map
        int Level = 0;     // of a player who may play there
        int MaxPlayers = 0;
        float MinimapScale = 0;
        std::string MinimapOffset;
        int MinimapSize = 0;
        std::string Scene;  // to play it in
    };

    static void GetMaps();  // reads the tables
    static bool MapExistInGameData(const std::string& map);
    // With this mode and a scene to play it in, for a player of this level.
    static std::vector<std::string> GetMapsAvailable(int mode);
    static const MapData& Get(const std::string& map);  // fails when there is none
    static std::string GetLocalizedName(const std::string& map);
    static std::string SceneOf(const std::string& map);  // the one of its name, unless the tables name another one
    static std::string GetLocalizedDescription(const std::string& map);

    // --- Of the current scene
    static std::string Here();                                     // the map; where the tables know none, the scene
    static Vector2 SizeHere();                                     // meters; zero where the tables don't know it
    static std::vector<Pose> PlacesHere(const std::string& name);  // that it has for something
    static float LowestHere();                                     // who is below has fallen out of it
};
