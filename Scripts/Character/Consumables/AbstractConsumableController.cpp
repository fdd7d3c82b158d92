/*
 * Keeps count of a consumable's uses in one life and of the pause after each. CountUse notes both,
 * GetAmount and DelayPercent work out from them what CanApply asks, and BeginLife clears them.
 */
#include "AbstractConsumableController.h"

#include "CarriedConsumables.h"
#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Time/Time.h"
#include "ModeController.h"
#include "ModeRules.h"

static int LimitOf(const std::string& name) {
    constexpr int usual = 2;
    return ConfigurationValues::HasConfigurationString(name) ? ConfigurationValues::GetConfigInt(name, usual) : usual;
}

AbstractConsumableController::AbstractConsumableController(int consumableId, int numUse, const std::string& limit)
    : _consumableId(consumableId),
      _item(GameData::Text(CarriedConsumables::KeyOf(consumableId), "id")),
      _limitCount(LimitOf(limit)),
      _numUse(numUse) {
    onNewLife.Add({this, &AbstractConsumableController::BeginLife});
}

void AbstractConsumableController::BeginLife() {
    _numUse = 0;
    _delayComplete = 0;
}

bool AbstractConsumableController::WorkingLimit() { return ModeController::Rules().limitsSupplies; }
int AbstractConsumableController::GetAmount() const {
    const int owned = CarriedConsumables::Instance().GetAmount(_consumableId);
    // With a limit of 2, one use and 5 owned, 1 is left; with none owned it is 0.
    return WorkingLimit() ? std::clamp(_limitCount - _numUse, 0, owned) : owned;
}

float AbstractConsumableController::DelayToApply() const { return GameData::Number(_item, "WaitTime"); }
float AbstractConsumableController::DelayPercent() const {
    const double left = _delayComplete - Time::Now();
    // With 4 seconds left of 10 this gives 0.6. Once nothing is left it gives 1 without dividing.
    return left > 0 ? 1 - float(left) / DelayToApply() : 1;
}

void AbstractConsumableController::CountUse() {
    // Uses count only in modes with a limit, but the pause follows in every mode.
    if (WorkingLimit()) _numUse++;
    _delayComplete = Time::Now() + DelayToApply();
}
