#pragma once
#include "Engine/Describe/Describe.h"

// What is played. Negative ones are played without other people.
enum class GameMode : int16_t {
    None = -10,
    BuilderMode = -6,
    HamsterInvasion = -5,
    BotDeathMatch = -3,
    Arena = -2,
    TeamBattle = 4,
    DeathMatch = 5,
    CapturePoint = 6,
    BattleRoyale = 7,
    Tutorial = 50
};
DESCRIBE_ENUM(GameMode,
    (None, BuilderMode, HamsterInvasion, BotDeathMatch, Arena, TeamBattle, DeathMatch, CapturePoint, BattleRoyale,
        Tutorial))
