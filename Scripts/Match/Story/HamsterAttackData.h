#pragma once
#include <string>

// How strong the raid is that one plays, by the table StoryMode. What
// fights the player grows with his power, what only moves doesn't.
struct HamsterAttackData {
    float droneHp = 0;
    float droneSpeed = 0;     // meters a second
    float droneAccuracy = 0;  // share of 1
    float droneRapid = 0;     // seconds between shots
    float droneDamage = 0;
    float droneHunts = 0;  // the share of those with nobody to fetch that goes for the player, not for the soldier
    float droneMends = 1;  // of what a kill mends of the player's armor, as they come in swarms
    int peopleAtOnce = 4;  // whom drones want at the same moment; the others have nobody to fetch
    float turretDamage = 0;
    float turretRapid = 0;  // shots a minute
    float bossHp = 0;
    float bossRapidHamsters = 0;
    float bossRapidParaHamsters = 0;
    float bossDamageHamster = 0;
    float bossDamageParaHamster = 0;
    float bossDroneDamage = 0;

    static int DifficultyAt(int level);  // 0 to 4
    static HamsterAttackData Of(int difficulty, float powerCoeff);
};
