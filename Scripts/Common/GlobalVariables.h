#pragma once
#include "Defines.h"
#include "Engine/Engine.h"

namespace Storage {
    // The games of the maker. The number goes into rooms and chat messages.
    enum class Game : uint8_t { Kordash = 2, KorBattleRoyale = 3 };
}

// What the parts of a battle share about the player of this machine. It outlives scenes: whoever starts a battle sets it anew.
class GlobalVariables {
public:
    static constexpr Storage::Game GAME = Storage::Game::Kordash;
    static constexpr Vector3 GravityDefault{0, -20, 0};

    // Changes are told by Events::onHealthChanged and onArmorChanged.
    static float playerHealth() { return _health; }
    static void SetPlayerHealth(float health);
    static float playerArmor() { return _armor; }
    static void SetPlayerArmor(float armor);
    static inline float maxPlayerHealth = 50, maxPlayerArmor = 0;

    static inline Ref<SceneObject> myPlayer;       // of this machine's player, while it is there
    static inline Ref<SceneObject> currentPlayer;  // whom the camera follows

    static inline int myTeam = 1;
    static inline bool isFire = false;      // the fire control is held
    static inline bool isFireAuto = false;  // automatic fire shoots
    static inline bool isWalking = false;   // in the map builder
    static inline bool isDead = false;
    static inline bool debug = Defines::Debug;  // for developers

    static inline std::vector<Ref<SceneObject>> listDestroy;  // goes when the player leaves the battle
    static bool InGaragePlayer();

private:
    static inline float _health = 0, _armor = 0;
    BEGINS_ANEW(maxPlayerHealth, maxPlayerArmor, myTeam, isFire, isFireAuto, isWalking, isDead, debug, listDestroy, _health, _armor)
};
