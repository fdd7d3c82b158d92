#include "ShotPace.h"

#include <algorithm>

#include "Engine/Data/GameData.h"
#include "GameDataValues.h"
#include "GunPerk.h"

static float Best(const std::string& weapon, const char* field) {
    constexpr int upgrade = 100;
    return GameDataValues::GameDataGetProperty(weapon, field, upgrade);
}

// What bursts, or comes once more by mail, hits twice.
float ShotPace::ShareOfHit(const std::string& weapon) {
    const Perk::Type ability = GunPerk::GetByGunName(weapon).type;
    const bool isTwice = ability == Perk::Type::ExplosionAmmo || ability == Perk::Type::SurpriseAmmo;
    return 1.f / float(std::max(1, GameData::Whole(weapon, "pellets")) * (isTwice ? 2 : 1));
}

std::optional<double> ShotPace::Next(const std::string& weapon, const Moment& moment, float share) {
    constexpr double patience = 3;            // seconds: of a longer gap in the network no more counts
    constexpr float hair = 0.01f, lucky = 2;  // some rounds cost none
    const float pause = Best(weapon, "Rapid"), size = Best(weapon, "AmmoClip");
    const float holds = GunPerk::GetByGunName(weapon).type == Perk::Type::SaveBullet ? size * lucky : size;
    Magazine& magazine = _magazines[weapon];
    if (moment.now < magazine.isFullUntil) magazine.fired = 0;

    const double loaded = magazine.rested + double(Best(weapon, "reload"));
    double begins = std::max(_rested, moment.now - moment.late);
    const bool isEmpty = size > 0 && magazine.fired + share > holds + hair;
    if (isEmpty) begins = std::max(begins, loaded);
    const double wait = begins - moment.now - double(pause * (1 - share) + hair);  // what a shot hits it hits at once
    if (wait > patience) return {};
    if (isEmpty || moment.now >= loaded) magazine.fired = 0;
    magazine.fired += share;
    _rested = magazine.rested = begins + double(pause * share);
    return std::max(0., wait);
}

void ShotPace::SawKill(const std::string& weapon, const Moment& moment) {
    constexpr double badLine = 0.6;  // his next hits and the news of the kill come from two games
    const GunPerk& ability = GunPerk::GetByGunName(weapon);
    if (ability.type != Perk::Type::SmartReload && ability.type != Perk::Type::ReserveAmmo) return;
    _magazines[weapon].isFullUntil = moment.now + moment.late + badLine + double(ability.TimeInSeconds());
}
