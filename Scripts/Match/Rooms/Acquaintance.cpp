/*
 * Keeps the standing towards each player in memory, and the lasting yes to him in the account's
 * settings.
 */
#include "Acquaintance.h"

#include "AccountController.h"
#include "Dal/DAL/Api/FriendsAPI.h"
#include "Engine/Data/StoredSettings.h"

const Acquaintance& Acquaintance::Of(const std::string& player) {
    static const Acquaintance nobody;
    const auto known = _all.find(player);
    return known == _all.end() ? nobody : known->second;
}
// The ids are copies, so a caller may change standings while he goes through them.
std::vector<std::string> Acquaintance::All(Standing standing) {
    std::vector<std::string> ids;
    for (const auto& [id, one] : _all)
        if (one.Is(standing)) ids.push_back(id);
    return ids;
}

void Acquaintance::Become(Standing standing) {
    _standing = standing;
    // Counts even a change to the same standing, so a routine that waits on an old invitation can
    // tell it from a new one.
    _changes++;
    answered = -1000;
    together = {};
}

// --- What lasts

static std::string LetInKey(const std::string& player) { return "LetIn_" + player; }
bool Acquaintance::IsLetIn(const std::string& player) { return StoredSettings::Account().Get(LetInKey(player), false); }
void Acquaintance::LetIn(const std::string& player) {
    if (!IsLetIn(player)) StoredSettings::Account().Set(LetInKey(player), true);
    if (AccountController::LetsFriendsIn) DAL::Common::FriendsAPI::LetIn(std::atoll(player.c_str()));
}
void Acquaintance::SendOff(const std::string& player) { StoredSettings::Account().Delete(LetInKey(player)); }
