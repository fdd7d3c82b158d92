#pragma once
#include "SingletonComponent.h"

// Brings the player into a battle: so far into those without other people. What isn't there yet says so.
class RelayController : public SingletonComponent<RelayController> {
public:
    RelayController() { Persistent = true; }

    // One that has the mode and is open to the player; empty when there is none.
    static std::string GetRandomMap(int mode);

    static void PrepareOfflineGame(int modeNum);  // as the player asks for it
    static void StartOfflineGame(int modeNum);    // chance chooses the map
    static void StartOfflineGameOn(const std::string& map, int modeNum);

    // With other people. Without a map any one will do; `custom`: one that a player has built.
    static void JoinMap(int mode, bool custom) { JoinMap(mode, "", custom); }
    static void JoinMap(int mode, const std::string& map, bool custom);
    static void CreateRoom(const std::string& map, int maxPlayers, const std::string& roomName, const std::string& password);

private:
    Routine _entering;

    static Routine Enter(std::string map);

    DESCRIBE(RelayController, (SingletonComponent<RelayController>), (GetRandomMap, PrepareOfflineGame, StartOfflineGame, StartOfflineGameOn))
};
