/*
 * Computes a number from its base and a list of named bonuses. Value and Print apply the list from
 * front to back, so both rely on SetMod to keep summators before multipliers: base 6 with +2 and
 * *0.5 is 4, but would be 5 the other way round.
 */
#include "SmartFloat.h"

#include <algorithm>

#include "Engine/Describe/Type.h"

float SmartFloat::Value() const {
    float value = baseValue;
    for (const Mod& mod : _mods) value = mod.type == Mod::Type::Multiplier ? value * mod.value : value + mod.value;
    return value;
}

std::string SmartFloat::Print() const {
    std::string text = PrintText(baseValue);
    for (const Mod& mod : _mods)
        text += (mod.type == Mod::Type::Multiplier ? " * " : " + ") + mod.id + " " + PrintText(mod.value);
    return text + " = " + PrintText(Value());
}

void SmartFloat::SetMod(Mod::Type type, const std::string& id, float value) {
    const auto found = std::ranges::find(_mods, id, &Mod::id);
    // The type passed in is ignored here, because the place in the list was chosen by the old one.
    if (found != _mods.end()) found->value = value;
    else _mods.insert(std::ranges::upper_bound(_mods, type, {}, &Mod::type), {type, id, value});
}

void SmartFloat::RemoveMod(const std::string& id) {
    std::erase_if(_mods, [&](const Mod& mod) { return mod.id == id; });
}
// An empty keyPart is found in every name and so removes all bonuses.
void SmartFloat::RemoveModsContains(const std::string& keyPart) {
    std::erase_if(_mods, [&](const Mod& mod) { return mod.id.find(keyPart) != std::string::npos; });
}
