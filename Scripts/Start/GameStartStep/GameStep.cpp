#include "GameStep.h"

#include "DateManager.h"
#include "PropManager.h"

void GameStep::TryAgainSoon() {
    constexpr float pause = 5;
    DateManager::Instance()->Start(PropManager::WaitWhile(pause, Handler<>(this, &GameStep::ResetState)));
}
