/*
 * Lets a step wait five seconds in its present state before ResetState makes it ready to start
 * again.
 */
#include "GameStep.h"

#include "Engine/Routines/LastingWork.h"
#include "WaitingRoutines.h"

void GameStep::TryAgainSoon() {
    constexpr float pause = 5;
    LastingWork::Start(WaitingRoutines::WaitWhile(pause, Handler<>(this, &GameStep::ResetState)));
}
