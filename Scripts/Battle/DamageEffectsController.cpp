/*
 * Runs the lasting harm that a weapon's perk brings. CheckEffects starts one Work routine for each
 * pair of effect and attacker, Work hurts once a second until its time is over, and StopEffects
 * breaks all of them off.
 */
#include "DamageEffectsController.h"

#include <algorithm>

#include "Engine/Data/GameData.h"

void DamageEffectsController::CheckEffects(int attackerId, const std::string& weapon) {
    const auto type = EffectType(GameData::Whole(weapon, "Perk"));
    if (type != EffectType::Poison && type != EffectType::Burner) return;
    // Finished effects have to go first, or the check below would take them for running and refuse
    // a new one.
    std::erase_if(_workingEffects, [](const Effect& effect) { return !effect.routine.IsRunning(); });
    if (std::ranges::any_of(_workingEffects, [&](const Effect& effect) { return effect.type == type && effect.attackerId == attackerId; })) return;
    // Its first step lies within Start, where nothing hurts yet.
    _workingEffects.push_back({type, attackerId, Start(Work(type, attackerId, weapon))});
}

void DamageEffectsController::StopEffects() {
    for (Effect& effect : std::exchange(_workingEffects, {})) effect.routine.Stop();
    // A routine stopped midway doesn't reach the end of Work, so what it showed and its slowing
    // are undone here.
    for (const Ref<SceneObject>& shown : Object()->Children())
        if (shown->Name() == "Effect") shown->Destroy();
    Slow(1);
}

// The weapon is taken by value, because the routine outlives the call that started it.
Routine DamageEffectsController::Work(EffectType type, int attackerId, std::string weapon) {
    const bool poisons = type == EffectType::Poison;
    const std::string perk = "ItemPerk_" + std::to_string(int(type));
    const float share = GameData::Number(perk, poisons ? "ExtraValue" : "Value") / 100, seconds = GameData::Number(perk, "Time");
    Ref<SceneObject> shown;
    if (IsSeen()) {
        shown = Copy(poisons ? "Effects/poison" : "Effects/burning", Object());
        shown->SetName("Effect");
    }
    if (poisons) Slow(1 - GameData::Number(perk, "Value") / 100);
    // A time of 3 gives hits after 1, 2 and 3 seconds; 2.5 gives three as well.
    for (float passed = 0; passed < seconds; passed++) {
        co_await Seconds(1);
        DoDamage(Whole() * share, attackerId, weapon);
    }
    if (shown) shown->Destroy();
    if (poisons) Slow(1);
}
