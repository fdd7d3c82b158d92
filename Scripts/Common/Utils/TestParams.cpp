/*
 * Copies the developers' settings into the static switches of TestParams when the component is
 * created. Other code reads the switches, so a setting has no effect through them before that.
 */
#include "TestParams.h"

#include "Engine/Program/Setting.h"

static const Setting<bool> development("Development", false);
static const Setting<bool> friendlyBots("FriendlyBots", false);
static const Setting<bool> testLevels("TestLevelUpData", false);
static const Setting<bool> rifleLoading("IsShowRifleLoading", false);
static const Setting<int> warmUpTime("WarmUpTime", 0);
static const Setting<int> neededPlayers("NeededPlayersForStart", 0);
static const Setting<int> gunPerk("ForceGunPerk", 0);

void TestParams::OnCreated() {
    // From here on the setting counts and no longer the initial value from Defines::Debug.
    IsDevelopment = development;
    if (!development) return;
    WarmUpTime = warmUpTime;
    NeededPlayersForStart = neededPlayers;
    FriendlyBots = friendlyBots;
    TestLevelUpData = testLevels;
    ForceGunPerk = gunPerk;
    IsShowRifleLoading = rifleLoading;
}
