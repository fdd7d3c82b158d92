#include "TestParams.h"

#include "Engine/Program/Setting.h"

static const Setting<bool> development("Development", false), friendlyBots("FriendlyBots", false),
    testLevels("TestLevelUpData", false), rifleLoading("IsShowRifleLoading", false);
static const Setting<int> warmUpTime("WarmUpTime", 0), neededPlayers("NeededPlayersForStart", 0),
    gunPerk("ForceGunPerk", 0);

void TestParams::OnCreated() {
    IsDevelopment = development;
    if (!development) return;
    WarmUpTime = warmUpTime;
    NeededPlayersForStart = neededPlayers;
    FriendlyBots = friendlyBots;
    TestLevelUpData = testLevels;
    ForceGunPerk = gunPerk;
    IsShowRifleLoading = rifleLoading;
}
