#include "BossFight.h"

void BossFight::Setup() {}
void BossFight::StartFight() {}
void BossFight::EndFight() {}
