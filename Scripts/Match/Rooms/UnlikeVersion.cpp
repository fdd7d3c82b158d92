/*
 * Keeps a version for the host and for guests under their account ids, but only if its number
 * differs from this game's, so that a stored value is itself the verdict. HearOfHost merely stores
 * it, and the endless TellOfHost picks it up and shows the message when the player can read it.
 * HasGuest stores, tells through TellOf and answers in one go.
 */
#include "UnlikeVersion.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "Crowd.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "GameSettings.h"
#include "Garage.h"
#include "Messages.h"
#include "UserData.h"

using DAL::GameVersion;
using enum Crowd::News;

static const char* TextAbout(const GameVersion& theirs) {
    const GameVersion mine = GameSettings::Version();
    if (theirs.IsOlderThan(mine)) return "version.older";
    // Neither is older when the two can't be ranked; then the text says only that they differ.
    return mine.IsOlderThan(theirs) ? "version.newer" : "version.other";
}
void UnlikeVersion::Tell(const std::string& name, const std::string& version) {
    const GameVersion theirs = GameVersion::Read(version);
    // A version without a readable number is left out of the sentence.
    const std::string title = theirs.Number.empty() ? "" : " (" + theirs.Title() + ")";
    Messages::Show(Localization::Text(TextAbout(theirs), StringExtender::CleanName(name), title), 10);
}
void UnlikeVersion::TellOf(const std::string& player, const std::string& name, const std::string& version, int home) {
    // The insertion succeeds once for each address. Friends are asked about first, so a friend's
    // message doesn't use up that one time.
    const auto isFirst = [home] { return Crowd::From(home).told.insert(GuestHasUnlikeVersion).second; };
    if (FriendsSystem::FriendsController::IsOurFriend(player) || isFirst()) Tell(name, version);
}

static std::string Host() { return std::to_string(AccountController::HostId); }
bool UnlikeVersion::Has(const std::string& player) { return Acquaintance::Of(player).unlikeVersion.has_value(); }
bool UnlikeVersion::Is(const std::string& version) {
    return GameVersion::Read(version).Number != GameSettings::Version().Number;
}
static std::optional<std::string> Unlike(const std::string& version) {
    // Empty means alike, so storing it also wipes out an earlier difference.
    return UnlikeVersion::Is(version) ? std::optional(version) : std::nullopt;
}
void UnlikeVersion::HearOfHost(const std::string& version) {
    if (AccountController::HostId) Acquaintance::With(Host()).unlikeVersion = Unlike(version);
}
Routine UnlikeVersion::TellOfHost() {
    const auto its = [] { return Acquaintance::Of(Host()).unlikeVersion; };
    const auto haveNames = [] { return !UserData::Name.empty() && !AccountController::HostName.empty(); };
    for (std::optional<std::string> told;;) {
        // Waits for the garage and both names, as the sentence needs them. The same version isn't
        // told twice, even if it was wiped out in between; another one is.
        co_await Until([&] { return its() && its() != told && Garage::IsHere() && haveNames(); });
        told = its();
        Tell(AccountController::HostName, *told);
    }
}

// Anybody may come again and again, each time with another one.
bool UnlikeVersion::HasGuest(const std::string& guest, const std::string& name, const std::string& version, int home) {
    // Has to be read before the next line overwrites it, or no guest would seem new.
    const bool isKnown = Has(guest);
    Acquaintance::With(guest).unlikeVersion = Unlike(version);
    if (Has(guest) && !isKnown) TellOf(guest, name, version, home);
    return Has(guest);
}
