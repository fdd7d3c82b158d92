/*
 * Runs one routine for each pair of ability and attacker, which hurts, slows and shows the effect
 * until its time is over. CheckEffects starts them; Working packs the running ones into a string,
 * and Show makes only their looks from such a string.
 */
#include "DamageEffectsController.h"

#include <algorithm>

#include "GunPerk.h"

void DamageEffectsController::CheckEffects(int attackerId, const std::string& weapon) {
    const Perk::Type type = GunPerk::GetByGunName(weapon).type;
    if (type != Perk::Type::Poison && type != Perk::Type::Burner) return;
    // Ended ones must go first, since the search below doesn't ask whether an effect still runs
    // and would refuse a new one of the same attacker.
    std::erase_if(_workingEffects, [](const Effect& effect) { return !effect.routine.IsRunning(); });
    const auto isSame = [&](const Effect& effect) { return effect.type == type && effect.attackerId == attackerId; };
    if (std::ranges::any_of(_workingEffects, isSame)) return;
    // Its first step lies within Start, where nothing hurts yet.
    _workingEffects.push_back({type, attackerId, Start(Work(type, attackerId, weapon))});
}

void DamageEffectsController::StopEffects() {
    for (Effect& effect : std::exchange(_workingEffects, {})) effect.routine.Stop();
    // A stopped routine doesn't reach its own clean-up, so what it showed is found by the name
    // that MakeSeen gave it.
    for (const Ref<SceneObject>& shown : Object()->Children())
        if (shown->Name() == "Effect") shown->Destroy();
    _told.clear();
    Slow(1);
}

// Two attackers with poison give its byte twice; Show still makes a single look of it.
std::string DamageEffectsController::Working() const {
    std::string types;
    for (const Effect& effect : _workingEffects)
        if (effect.routine.IsRunning()) types += char(effect.type);
    return types;
}
void DamageEffectsController::Show(const std::string& effects) {
    if (effects == _told) return;
    StopEffects();
    // Only after StopEffects, which clears it.
    _told = effects;
    for (const Perk::Type type : {Perk::Type::Poison, Perk::Type::Burner})
        if (effects.find(char(type)) != std::string::npos) MakeSeen(type);
}

Ref<SceneObject> DamageEffectsController::MakeSeen(Perk::Type type) {
    const Ref<SceneObject> made = Copy(type == Perk::Type::Poison ? "Effects/poison" : "Effects/burning", Object());
    made->SetName("Effect");
    return made;
}

// The weapon comes by value because the routine outlives the call that started it.
Routine DamageEffectsController::Work(Perk::Type type, int attackerId, std::string weapon) {
    const bool poisons = type == Perk::Type::Poison;
    const Perk& perk = GunPerk::Get(type);
    // A percentage of the whole for each second: 5 with 200 points of health and armor is 10 a
    // second.
    const float share = (poisons ? perk.ExtraValue() : perk.Value()) / 100, seconds = perk.TimeInSeconds();
    const Ref<SceneObject> shown = MakeSeen(type);
    if (poisons) Slow(1 - perk.Value() / 100);
    // Each wait comes before its hit, and a part of a second counts as a full one: 3 seconds bring
    // 3 hits, 2.5 as well.
    for (float passed = 0; passed < seconds; passed++) {
        co_await Seconds(1);
        DoDamage(Whole() * share, attackerId, weapon);
    }
    if (shown) shown->Destroy();
    const auto goesOn = [&](const Effect& other) {
        return other.type == type && other.attackerId != attackerId && other.routine.IsRunning();
    };
    // While somebody else's poison still runs he stays slow; the last one to end gives him his
    // speed back.
    if (poisons && std::ranges::none_of(_workingEffects, goesOn)) Slow(1);
}
