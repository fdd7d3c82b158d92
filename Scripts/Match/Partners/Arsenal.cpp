/*
 * Rates weapons by the damage to be expected at a distance, and works medkits and grenades through
 * their controllers' buttons. TakeFor asks BestFor, which asks Strength, and Take makes the
 * change, at most one in 0.8 seconds and none with a grenade in hand. A grenade goes through
 * MayThrow, HoldGrenade and Throw in this order, with Update called all the while.
 */
#include "Arsenal.h"

#include "Ammo.h"
#include "CarriedConsumables.h"
#include "ConsumableHealthController.h"
#include "ConsumableWeaponController.h"
#include "Engine/Data/GameData.h"
#include "GameDataValues.h"
#include "Life.h"
#include "UserWeaponExt.h"
#include "WeaponData.h"

// --- Weapons

float Arsenal::Strength(const std::string& weapon, float away) {
    constexpr float dodged = 0.5f;            // the share that what flies still does
    constexpr float body = 200;               // units of the screen that somebody one meter away is wide
    constexpr float luck = 0.3f, arm = 1.3f;  // hits beyond the range
    const auto read = [&](const char* field) { return GameDataValues::GameDataGetProperty(weapon, field, 1); };
    const float range = read("Distance"), blast = read("blast");
    // A blast of 4 rates the weapon at 0 for anybody nearer than 6 m, which keeps him out of it
    // himself.
    if (away < blast * 1.5f) return 0;
    // Up to twice the range a hit still counts 0.3, unless the range is 5 or less. A negative
    // AmmoMax stretches the full range by 30 percent: 3 becomes 3.9.
    float reached = away < 2 * range && range > 5 ? luck : 0;
    if (away <= range * (read("AmmoMax") < 0 ? arm : 1)) reached = 1;
    // At 20 m a spread of 20 leaves 200 / (20 * 20) = 0.5. Both divisors are at least 1, so a
    // distance or a spread of 0 does no harm.
    const float aimed = std::min(1.f, body / (std::max(away, 1.f) * std::max(read("Spread"), 1.f)));
    const float arrives = GameData::Text(weapon, "projectile").empty() ? 1 : dodged;
    return float(UserWeaponExt::GetDamagePerSecondForShop(weapon, 1)) * reached * aimed * arrives;
}
int Arsenal::BestFor(float away) {
    int best = Tools;
    float most = 0;
    for (int slot = 0; slot < WeaponData::SLOTS_COUNT; slot++) {
        const std::string& weapon = WeaponData::Instance().currentWeapons[size_t(slot)];
        if (WeaponData::IsSlotEmpty(slot) || !Ammo::HaveAmmo(weapon)) continue;
        const float strength = Strength(weapon, away);
        // Equals leave the lower slot in place, and where nothing has any strength the tool
        // remains.
        if (strength <= most) continue;
        most = strength;
        best = slot;
    }
    return best;
}
bool Arsenal::IsArmed() {
    for (int slot = 0; slot < WeaponData::SLOTS_COUNT; slot++) {
        const std::string& weapon = WeaponData::Instance().currentWeapons[size_t(slot)];
        // The tool doesn't count here, though BestFor falls back on it.
        if (slot != Tools && !WeaponData::IsSlotEmpty(slot) && Ammo::HaveAmmo(weapon)) return true;
    }
    return false;
}

void Arsenal::Take(int slot) {
    constexpr double pause = 0.8;
    if (Time::Now() < _changes || HoldsGrenade()) return;
    if (WeaponData::IsSlotEmpty(slot) || WeaponData::Instance().LastSlot == slot) return;
    _changes = Time::Now() + pause;
    WeaponData::onSelect(slot);
}
// The partner stays with what is nearly as good.
void Arsenal::TakeFor(float away) {
    constexpr float better = 1.3f;
    const int now = WeaponData::Instance().LastSlot, best = BestFor(away);
    const std::string& weapon = WeaponData::Instance().currentWeapons[size_t(now)];
    const float strength = weapon != WeaponData::None && Ammo::HaveAmmo(weapon) ? Strength(weapon, away) : 0;
    // From 40 he changes for more than 52. An empty slot or one without rounds counts 0, so
    // whatever has some strength replaces it.
    if (Strength(WeaponData::Instance().currentWeapons[size_t(best)], away) > strength * better) Take(best);
}

// --- Medkits and grenades

void Arsenal::Heal(float share) {
    if (Life::Mine().HealthLeft() > share) return;
    const auto* const item = CarriedConsumables::Instance().GetNotEmpty(CONSUMABLE_TYPE::Health);
    if (!item) return;
    // One controller serves until its amount is used up; then a new one is made for the next item.
    if (!_medkit || !_medkit->GetAmount()) _medkit = std::make_unique<ConsumableHealthController>(item->Id, 0);
    _medkit->OnButtonDown();
}

bool Arsenal::MayThrow() const {
    return !HoldsGrenade() && CarriedConsumables::Instance().GetNotEmpty(CONSUMABLE_TYPE::Grenades);
}
void Arsenal::HoldGrenade() {
    const auto* const item = CarriedConsumables::Instance().GetNotEmpty(CONSUMABLE_TYPE::Grenades);
    // The item is read without a test: MayThrow must have said yes just before.
    _grenade = std::make_unique<ConsumableWeaponController>(item->Id, 0);
    _grenade->OnButtonDown();
}
void Arsenal::Throw() { _grenade->OnButtonUp(); }
void Arsenal::Update() {
    if (_grenade) _grenade->Update();
}
