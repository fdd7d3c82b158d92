#pragma once
#include "AbstractConsumableController.h"

// A medkit: gives back a share of the health, the armor or both. Who lacks neither keeps it.
class ConsumableHealthController : public AbstractConsumableController {
public:
    ConsumableHealthController(int consumableId, int numUse)
        : AbstractConsumableController(consumableId, numUse, "ConsumablesHealthLimit") {}
    void OnButtonDown() override;

private:
    static bool CheckCanUse(float health, float armor);
};
