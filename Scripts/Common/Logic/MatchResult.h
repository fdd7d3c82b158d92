#pragma once
#include "Engine/Describe/Describe.h"

// How a match ended for this machine's player.
enum class MatchResult : uint8_t { Win = 1, Lose, Draw, Leave };
DESCRIBE_ENUM(MatchResult, (Win, Lose, Draw, Leave))
