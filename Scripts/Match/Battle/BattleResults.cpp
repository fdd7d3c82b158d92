#include "BattleResults.h"

#include "GameMode.h"

GameMode BattleResults::LastGameMode = GameMode::None;
