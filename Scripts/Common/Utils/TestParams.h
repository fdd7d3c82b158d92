#pragma once
#include "Defines.h"
#include "Engine/Engine.h"

// Switches for developers. `./play --set Development=1` makes it a development run:
// the garage leads to their console, and the others may be set by their names, such
// as `--set WarmUpTime=5`. In any other run they stay as they are here, which is off.
class TestParams : public Component {
public:
    static inline bool IsDevelopment = Defines::Debug;  // the setting "Development"
    static inline int WarmUpTime = 0;                   // seconds that a battle royale waits for players
    static inline int NeededPlayersForStart = 0;        // of a battle royale
    static inline bool FriendlyBots = false;            // they leave the player alone
    static inline bool TestLevelUpData = false;         // a short ladder of levels
    static inline int ForceGunPerk = 0;                 // the ability of all weapons, by its number in ItemPerks
    static inline bool IsShowRifleLoading = false;      // with all weapons, the ring for how soon they go on firing
    BEGINS_ANEW(IsDevelopment, WarmUpTime, NeededPlayersForStart, FriendlyBots, TestLevelUpData, ForceGunPerk,
        IsShowRifleLoading)

private:
    void OnCreated() override;

    DESCRIBE(TestParams, (Component), ())
};
