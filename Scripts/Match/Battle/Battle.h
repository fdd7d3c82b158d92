#pragma once
#include <memory>
#include <string>

#include "Engine/Time/RunState.h"

class SceneLoad;
enum class GameMode : int16_t;

// The player's way into a battle and out of it. Whoever leads him there or away says so here, and nobody else changes
// what ModeController tells of it. Whatever brings him into the garage ends his battle.
class Battle {
public:
    static void Enter(GameMode mode, const std::string& map);       // which comes up now
    static bool IsComing();                                         // it isn't there yet, and no other way may begin
    static bool IsStillOn();                                        // for him: he waits for his match, or is in it
    static bool IsOut();                                            // his result is there, or he looks on after it
    static void Begin(GameMode mode, const std::string& map = "");  // where he stands
    static void End();  // he stays where he is, to read how it went or to go on building
    // Leads the player into the garage, which tells him why, if he hasn't asked for it.
    static void Leave(const std::string& why = "");

private:
    static inline std::shared_ptr<SceneLoad> _coming;
    BEGINS_ANEW(_coming)
};
