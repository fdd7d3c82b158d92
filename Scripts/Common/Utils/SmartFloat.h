#pragma once
#include <string>
#include <vector>

// A number with bonuses, each under a name: (base + all summators) * all multipliers.
class SmartFloat {
public:
    explicit SmartFloat(float newValue) : baseValue(newValue) {}
    float baseValue;

    float Value() const;
    float GetDifference() const { return Value() - baseValue; }

    // A name that is there gets the new value and stays what it was.
    void SetSummator(const std::string& id, float value) { SetMod(Mod::Type::Summator, id, value); }
    void SetMultiplier(const std::string& id, float value) { SetMod(Mod::Type::Multiplier, id, value); }
    void RemoveMod(const std::string& id);
    void RemoveModsContains(const std::string& keyPart);
    void RemoveAllMods() { _mods.clear(); }
    std::string Print() const;  // how it comes about: "6 * SCOPE 0.5 = 3"

    struct Mod {
        enum class Type : uint8_t { Summator = 1, Multiplier = 2 };
        Type type;
        std::string id;
        float value;
    };
    void SetMod(Mod::Type type, const std::string& id, float value);

private:
    std::vector<Mod> _mods;  // summators first
};
