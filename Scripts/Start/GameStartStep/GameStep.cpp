#include "GameStep.h"

#include "DateManager.h"
#include "WaitingRoutines.h"

void GameStep::TryAgainSoon() {
    constexpr float pause = 5;
    DateManager::Instance()->Start(WaitingRoutines::WaitWhile(pause, Handler<>(this, &GameStep::ResetState)));
}
