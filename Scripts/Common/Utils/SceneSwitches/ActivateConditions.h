#pragma once
#include "Engine/Engine.h"

// Things that are only there on some platforms and in some modes of the game.
class ActivateConditions : public Component {
public:
    bool IsPlatformRight() const;
    bool IsModeRight() const;

private:
    std::vector<Ref<SceneObject>> objectsToActive;
    std::vector<Ref<Component>> componentsToActive;
    std::vector<Ref<Collider>> collidersToActive;
    bool deactivateSelfIfNoObjectsToActive = true;

    bool allPlatform = true, android = true, ios = true, standalone = true, webglMobile = true;
    // In modes of a kind that is false here they are off.
    bool allModes = false;
    bool isOnline = true;
    bool isOffline = true;
    bool isTeamMode = true;
    bool isTeamBattle = true;
    bool isDeathMode = true;
    bool isDeathMatch = true;
    bool isArena = true;
    bool isCapturePoint = true;
    bool isBattleRoyale = true;
    bool lastOneWins = true;
    std::vector<int> diactivateModes;  // by number; these count in any case

    void OnCreated() override { Apply(); }
    void OnActivated() override { Apply(); }
    void Apply();

    DESCRIBE(ActivateConditions, (Component), (IsPlatformRight, IsModeRight),
        (objectsToActive, componentsToActive, collidersToActive, deactivateSelfIfNoObjectsToActive, allPlatform,
            android, ios, standalone, webglMobile, allModes, isOnline, isOffline, isTeamMode, isTeamBattle, isDeathMode,
            isDeathMatch, isArena, isCapturePoint, isBattleRoyale, lastOneWins, diactivateModes))
};
