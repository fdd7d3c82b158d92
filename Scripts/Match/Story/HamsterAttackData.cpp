/*
 * Picks the difficulty for a player's level and reads that row of the game data into one set of
 * values, scaling hit points and damage by the player's power.
 */
#include "HamsterAttackData.h"

#include <algorithm>

#include "GameDataValues.h"

int HamsterAttackData::DifficultyAt(int level) {
    constexpr int thresholds[] = {4, 7, 11, 14};
    // Counts the thresholds reached: level 3 gives 0, level 7 passes 4 and 7 and gives 2, and from
    // 14 on it is 4.
    return int(std::ranges::count_if(thresholds, [level](int from) { return level >= from; }));
}

HamsterAttackData HamsterAttackData::Of(int difficulty, float powerCoeff) {
    const std::string key = "HamsterAttack_" + std::to_string(difficulty);
    const auto get = [&](const char* field) { return GameDataValues::GameDataGetFloat(key, field); };
    // With a powerCoeff of 1.5, 100 in the table becomes 150. Speeds, rates and shares stay as
    // they are.
    return {.droneHp = get("DroneHP") * powerCoeff,
        .droneSpeed = get("DroneSpeed"),
        .droneAccuracy = get("DroneAcc"),
        .droneRapid = get("DroneRapid"),
        .droneDamage = get("DroneAtt") * powerCoeff,
        .droneHunts = get("DroneHunts"),
        .droneMends = get("DroneMends"),
        .peopleAtOnce = int(get("PeopleAtOnce")),
        .turretDamage = get("TurretAtt") * powerCoeff,
        .turretRapid = get("TurretRapid"),
        .bossHp = get("BossHP") * powerCoeff,
        .bossRapidHamsters = get("BossHamRapid"),
        .bossRapidParaHamsters = get("BossParaHamRapid"),
        .bossDamageHamster = get("BossHamAtt") * powerCoeff,
        .bossDamageParaHamster = get("BossParaHamAtt") * powerCoeff,
        .bossDroneDamage = get("BossDroneAtt") * powerCoeff};
}
