#pragma once
#include "Engine/Engine.h"

// For a gesture a figure in the garage needs both hands: the weapon that it holds goes onto its back and comes again.
class SlungWeapon : public Component {
    float _slung = 0;  // 1: it hangs there

    void OnAfterUpdates() override;

    DESCRIBE(SlungWeapon, (Component), ())
};
