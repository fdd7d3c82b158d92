/*
 * Stores the squad in the account's settings, and holds the stored one in memory for a while so
 * that its members can find each other again.
 */
#include "LastSquad.h"

#include "Engine/Data/StoredSettings.h"
#include "SquadWaits.h"

static constexpr const char *lastSquad = "Squad", *lastLeader = "SquadLeader";

void LastSquad::Remember(const std::string& members, const std::string& leader) {
    if (!members.empty()) _members.clear();  // he is back, or elsewhere: whoever leaves that one stays alone
    if (StoredSettings::Account().Get(lastSquad, "") != members)
        StoredSettings::Account().Change({{lastSquad, members}, {lastLeader, leader}});
}
Routine LastSquad::Forget() {
    _members = StoredSettings::Account().Get(lastSquad, "");
    _leader = StoredSettings::Account().Get(lastLeader, "");
    // Until then GuestWelcome can see in Members whom to wait for.
    co_await RealSeconds(SquadWaits::comeback);
    _members.clear();
}
