/*
 * Works out from the game's data what each level of a weapon changes, and prints it. Of makes a
 * row of values for each foe and for each other property that grows, Unfelt compares neighbouring
 * levels across these rows, and Print shows both and answers false once a level without a change
 * turned up.
 */
#include "Upgrades.h"

#include <cmath>
#include <cstdio>
#include <map>

#include "BotPanel.h"
#include "Engine/Data/GameData.h"
#include "GameDataValues.h"

static std::map<std::string, float> HealthOfFoes(const std::string& weapon) {
    constexpr int waves = 6;  // a player of middling skill comes so far with his first weapons
    if (GameData::SchemaOf(weapon) == "BR_Guns") return {{"somebody", 100.f}};
    std::map<std::string, float> foes;
    // A kind that comes in several waves is kept once, as the map goes by its name.
    for (int wave = 1; wave <= waves; wave++)
        for (const std::string& kind : BotPanel::GetBotsByWave(wave)) foes[kind] = GameData::Number(kind, "Health");
    return foes;
}

std::vector<Upgrades::Change> Upgrades::Of(const std::string& weapon) {
    constexpr float hair = 0.001f;
    // The entries of Damage decide how many levels are read of the other properties too.
    const size_t levels = GameDataValues::GameDataGetStringArray(weapon, "Damage").size();
    const auto read = [&](const char* field, size_t level) {
        return GameDataValues::GameDataGetProperty(weapon, field, int(level));
    };
    const float atOnce = std::max(1.f, GameData::Number(weapon, "pellets"));
    const auto along = [&](const std::string& what, const std::function<float(size_t level)>& at) {
        Change change{what, {}};
        for (size_t level = 0; level < levels; level++) change.values.push_back(at(level));
        return change;
    };
    std::vector<Change> changes;
    // A part of a hit costs a whole one, so it is rounded up, with all pellets counted as hitting.
    // The hair keeps a rounding error from adding a hit: health 100 and damage 25 give 4, damage
    // 24 gives 5.
    for (const auto& [foe, health] : HealthOfFoes(weapon))
        changes.push_back(along(foe,
            [&, life = health](size_t level) { return std::ceil(life / (read("Damage", level) * atOnce) - hair); }));
    const std::pair<const char*, const char*> others[] = {
        {"AmmoClip", "rounds"}, {"Rapid", "pause"}, {"reload", "reload"}, {"blast", "blast"}};
    for (const auto& [field, what] : others) {
        const Change its = along(what, [&, name = field](size_t level) { return read(name, level); });
        // What has the same value at the first and the last level gets no row, so Unfelt does not
        // see it either.
        if (its.values.front() != its.values.back()) changes.push_back(its);
    }
    return changes;
}

std::vector<int> Upgrades::Unfelt(const std::string& weapon) {
    const std::vector<Change> changes = Of(weapon);
    std::vector<int> levels;
    // The first level has none before it to compare with. Index 1 is level 2, hence the + 1 below:
    // a single row 3 2 2 2 answers 3 and 4.
    for (size_t level = 1; level < GameDataValues::GameDataGetStringArray(weapon, "Damage").size(); level++) {
        const auto isFelt = [level](const Change& its) { return its.values[level] != its.values[level - 1]; };
        if (std::ranges::none_of(changes, isFelt)) levels.push_back(int(level) + 1);
    }
    return levels;
}

bool Upgrades::Print(const std::string& table) {
    bool areFelt = true;
    for (const std::string& weapon : GameData::Items(table)) {
        std::printf("%-13s %-15s", weapon.c_str(), GameData::Text(weapon, "model").c_str());
        for (const Change& change : Of(weapon)) {
            std::printf("  %s", change.what.c_str());
            for (const float value : change.values) std::printf(" %g", double(value));
        }
        for (const int level : Unfelt(weapon)) {
            std::printf("  ! nothing at level %d", level);
            areFelt = false;
        }
        std::printf("\n");
    }
    std::printf("\n");
    return areFelt;
}
