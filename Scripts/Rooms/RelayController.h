#pragma once
#include "SingletonComponent.h"

// Brings the player into a battle: so far into those without other people.
class RelayController : public SingletonComponent<RelayController> {
public:
    RelayController() { Persistent = true; }

    // One that has the mode and is open to the player; empty when there is none.
    static std::string GetRandomMap(int mode);
    static void StartOfflineGame(int modeNum);  // chance chooses the map
    static void StartOfflineGameOn(const std::string& map, int modeNum);

private:
    DESCRIBE(RelayController, (SingletonComponent<RelayController>), (GetRandomMap, StartOfflineGame, StartOfflineGameOn))
};
