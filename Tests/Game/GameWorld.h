#pragma once
#include "Engine/Data/GameData.h"
#include "Engine/Data/StoredSettings.h"
#include "Tests/World.h"
#include "SingletonComponent.h"
#include "ConfigLoader.h"
#include "GetServerDateTime.h"

// A world in which the game begins anew: with new services, no configuration, and the server's clock at noon.
struct GameWorld : World {
    GameWorld() {
        SingletonRun::number++;
        ConfigLoader::ConfigData.clear();
        GetServerDateTime::dtm = *DateTime::Of(2024, 3, 5, 12);
        StoredSettings::Protected().DeleteAll();
        StoredSettings::Plain().DeleteAll();
        GameData::Clear();
    }
};
