/*
 * Gives static access to what other classes hold about the local player. The functions ask the
 * owner anew at each call and keep no copy, so a change there shows at the next call. The one
 * state held here is listDestroy, which collects objects during a battle and is emptied when it is
 * left.
 */
#pragma once
#include "BuilderController.h"
#include "Defines.h"
#include "Garage.h"
#include "Life.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "PlayerTeam.h"
#include "TestParams.h"

// What this machine's player has, under one name. Each line leads to whoever owns it; ask him.
class GlobalVariables {
public:
    static constexpr Storage::Game GAME = Defines::Game;
    static constexpr Vector3 GravityDefault{0, -20, 0};

    static float playerHealth() { return Life::Mine().Health(); }
    static float playerArmor() { return Life::Mine().Armor(); }
    static float maxPlayerHealth() { return Life::Mine().mostHealth; }
    static float maxPlayerArmor() { return Life::Mine().mostArmor; }
    static bool isDead() { return Life::Mine().isOver; }
    static Ref<SceneObject> myPlayer() { return Life::Mine().body; }
    static Ref<PlayerManager_2> myPlayerManager() { return PlayerManager_2::Mine(); }
    // Comes from PlayerEyes and not from Life, so it need not be the same object as myPlayer.
    static Ref<SceneObject> currentPlayer() { return PlayerEyes::followed; }
    static int myTeam() { return PlayerTeam::Mine; }
    // Without a player manager the answer is false, and the trigger isn't read.
    static bool isFire() { return myPlayerManager() && myPlayerManager()->trigger.isHeld; }
    static bool isFireAuto() { return myPlayerManager() && myPlayerManager()->trigger.isHeldForHim; }
    static bool isWalking() { return BuilderController::isWalking; }
    static bool InGaragePlayer() { return Garage::IsHere(); }
    static bool debug() { return TestParams::IsDevelopment; }

    // Entries that are null by then are skipped.
    static inline std::vector<Ref<SceneObject>> listDestroy;  // goes when the player leaves the battle
    BEGINS_ANEW(listDestroy)
};
