#include "Acquaintance.h"

#include "AccountController.h"
#include "Dal/DAL/Api/FriendsAPI.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"

Acquaintance& Acquaintance::With(const std::string& player) {
    Acquaintance& one = _all[player];
    one._id = player;
    return one;
}
std::vector<std::string> Acquaintance::All(Standing standing) {
    std::vector<std::string> ids;
    for (const auto& [id, one] : _all)
        if (one.Is(standing)) ids.push_back(id);
    return ids;
}

void Acquaintance::Become(Standing standing) {
    _standing = standing;
    _changes++;
    member = {};
    missed = 0;
    isGone = isToldGone = wasAway = false;
}

// --- What lasts

static std::string LetInKey(const std::string& player) { return "LetIn_" + player; }
bool Acquaintance::IsLetIn() const { return StoredSettings::Account().Get(LetInKey(_id), false); }
void Acquaintance::LetIn() const {
    if (!IsLetIn()) StoredSettings::Account().Set(LetInKey(_id), true);
    if (AccountController::LetsFriendsIn) DAL::Common::FriendsAPI::LetIn(std::atoll(_id.c_str()));
}
void Acquaintance::SendOff() const { StoredSettings::Account().Delete(LetInKey(_id)); }

static std::string RefusalKey(const std::string& player) { return "DontGroup_" + player; }
bool Acquaintance::IsRefused() const {
    constexpr double DONT_GROUP_HOURS = 12;
    const std::string kept = StoredSettings::Account().Get(RefusalKey(_id), "");
    if (kept.empty()) return false;
    DateTime since;
    if (Json::Read(kept, since) && !GetServerDateTime::HaveHoursPassed(since, DONT_GROUP_HOURS)) return true;
    StoredSettings::Account().Delete(RefusalKey(_id));
    return false;
}
void Acquaintance::RefuseToday() const {
    StoredSettings::Account().Set(RefusalKey(_id), Json::Write(GetServerDateTime::dtm));
}
