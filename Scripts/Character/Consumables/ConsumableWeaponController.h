#pragma once
#include "AbstractConsumableController.h"

// A grenade: the press takes it into the hand, the release throws it. Then the weapon from before comes back, as it
// does for whoever has to put it away.
class ConsumableWeaponController : public AbstractConsumableController {
public:
    ConsumableWeaponController(int consumableId, int numUse);
    void OnButtonDown() override;
    void OnButtonUp() override;
    void PutAway() override;
    void Update() override { _isUsing = _isUsing && _clip && IsInHand(); }
    bool IsInUse() const override { return _isUsing; }

private:
    bool _isUsing = false;  // it is in the hand, and not thrown yet
    int _clip = 0;          // rounds; who throws has one less

    bool IsInHand() const;
    void CountThrow(const std::string& weapon);
};
