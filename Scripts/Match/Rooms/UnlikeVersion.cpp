#include "UnlikeVersion.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "GameSettings.h"
#include "Garage.h"
#include "Messages.h"
#include "UserData.h"

using DAL::GameVersion;
using enum Acquaintance::News;

void UnlikeVersion::Tell(const std::string& name, const std::string& version) {
    const GameVersion mine = GameSettings::Version(), theirs = GameVersion::Read(version);
    const char* const text = theirs.IsOlderThan(mine) ? "version.older"
        : mine.IsOlderThan(theirs)                    ? "version.newer"
                                                      : "version.other";
    Messages::Show(Localization::Text(
                       text, StringExtender::CleanName(name), theirs.Number.empty() ? "" : " (" + theirs.Title() + ")"),
        10);
}
void UnlikeVersion::TellOf(const std::string& player, const std::string& name, const std::string& version, int home) {
    if (FriendsSystem::FriendsController::IsOurFriend(player) ||
        Acquaintance::WithAllFrom(home).told.insert(GuestHasUnlikeVersion).second)
        Tell(name, version);
}

static std::string Host() { return std::to_string(AccountController::HostId); }
bool UnlikeVersion::Has(const std::string& player) { return Acquaintance::With(player).unlikeVersion.has_value(); }
bool UnlikeVersion::Is(const std::string& version) {
    return GameVersion::Read(version).Number != GameSettings::Version().Number;
}
static std::optional<std::string> Unlike(const std::string& version) {
    return UnlikeVersion::Is(version) ? std::optional(version) : std::nullopt;
}
void UnlikeVersion::HearOfHost(const std::string& version) {
    if (AccountController::HostId) Acquaintance::With(Host()).unlikeVersion = Unlike(version);
}
Routine UnlikeVersion::TellOfHost() {
    for (std::optional<std::string> told;;) {
        const auto its = [] { return Acquaintance::With(Host()).unlikeVersion; };
        co_await Until([&] {
            return its() && its() != told && Garage::IsHere() && !UserData::Name.empty() &&
                !AccountController::HostName.empty();
        });
        told = its();
        Tell(AccountController::HostName, *told);
    }
}

// Anybody may come again and again, each time with another one.
bool UnlikeVersion::HasGuest(const std::string& guest, const std::string& name, const std::string& version, int home) {
    const bool isKnown = Has(guest), isUnlike = bool(Acquaintance::With(guest).unlikeVersion = Unlike(version));
    if (isUnlike && !isKnown) TellOf(guest, name, version, home);
    return isUnlike;
}
