#include "AccountController.h"

#include <algorithm>

#include "Dal/DAL/Api/AccountAPI.h"
#include "Dal/DAL/ServerKey.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Json.h"
#include "Engine/Network/Http.h"
#include "Engine/Text/Guid.h"
#include "Engine/Text/Text.h"
#include "PostponeController.h"
#include "ServerConfigHelper.h"
#include "SharedSettings.h"
#include "TransferController.h"

using Marrow::Common::Account::AuthorizationResponse;

// --- The id

// Every server was told the old one. It proves nothing any more, and only the services of this machine still hear it.
static constexpr const char *idFile = "player-id", *oldIdFile = "device-id";
static constexpr size_t idLength = 36;

// With one wrong bit it would still be an id, and he somebody else.
// So a sum stands in the second line, which files from before lack.
static std::string WithSum(const std::string& id) { return id + "\n" + Bytes::Md5(id); }
static bool IsWholeId(const std::string& text) {
    const bool hasSum = text.find_first_not_of("0123456789. ", idLength) != text.npos;
    return Guid::Read(text.substr(0, idLength)) && (!hasSum || text == WithSum(text.substr(0, text.find('\n'))));
}
static std::optional<std::string> ReadId(const char* file) {
    const std::optional<std::string> text = Files::ReadEither(file, &IsWholeId);
    return text ? std::optional(text->substr(0, text->find('\n'))) : std::nullopt;
}
bool AccountController::IsLost() {
    const auto isDamaged = [](const char* file) { return Files::ExistsEither(file) && !ReadId(file); };
    return isDamaged(idFile) || (!Files::ExistsEither(idFile) && isDamaged(oldIdFile));
}
// Behind the id stands for which folder it was made.
static std::string IdWithPlace() {
    const Files::Turn turn;  // two games that start at once are one player
    if (const auto known = ReadId(idFile)) {
        if (Files::Read(idFile) == known) Files::WriteTwice(idFile, WithSum(*known));
        return *known;
    }
    if (AccountController::IsLost()) return "";
    const std::string made = PrintText(Guid::Make()) + " " + Files::MarkOf(Files::Folder());
    if (Files::WriteTwice(idFile, WithSum(made))) return made;
    Files::DeleteBoth(idFile);
    return "";
}
static bool IsCopied(const std::string& id) { return id.substr(idLength) != " " + Files::MarkOf(Files::Folder()); }

// --- His names

static std::string NameAt(const std::string& server) {
    const std::string id = IdWithPlace().substr(0, idLength);
    return id.empty() ? "" : Bytes::Hash(server, id);
}

// The server by its key, and those by whose keys it was known before. One
// that only the system's authorities vouch for is known by its address.
static std::vector<std::string> Servers() {
    const std::vector<std::string> keys = DAL::ServerKey::PublicIn(Http::TrustedCertificates());
    return keys.empty() ? std::vector{ServerConfigHelper::CONFIG_ROOT()} : keys;
}
// At this machine's own services he has another name than a copy of this game would have that comes from elsewhere.
static std::string lastHome;  // the certificates of the services that have proved to be this machine's own
BEGINS_ANEW(lastHome)
static std::optional<DAL::ServerKey> Home() {
    const std::string& services = Http::TrustedCertificates();
    const std::optional<DAL::ServerKey> key = DAL::ServerKey::Beside(services);
    if (key) lastHome = services;
    return key;
}
bool AccountController::IsHomeGone() { return !Home() && !lastHome.empty() && lastHome == Http::TrustedCertificates(); }
bool AccountController::IsAtHome() { return Home() || IsHomeGone(); }
AccountController::Login AccountController::GetLogin() {
    const std::string name = NameAt(Servers()[0] + (Home() ? " at home" : ""));
    return {name, name};
}

// By which those have known him, the last one first: they have a new
// key when their folder was copied, and he has a new id when his was.
static constexpr const char* namesAtHome = "NamesAtHome";
static std::vector<std::string> NamesAtHome() {
    std::vector<std::string> names;
    Json::Read(StoredSettings::Protected().Get(namesAtHome, "[]"), names);
    return names;
}
static void RememberAtHome(const std::string& name) {
    constexpr size_t most = 20;
    std::vector<std::string> names = NamesAtHome();
    if (!names.empty() && names[0] == name) return;
    std::erase(names, name);
    names.insert(names.begin(), name);
    names.resize(std::min(names.size(), most));
    StoredSettings::Protected().Set(namesAtHome, Json::Write(names));
}

static std::vector<std::string> NamesBefore(bool isHome) {
    if (isHome) return NamesAtHome();
    std::vector<std::string> names, servers = Servers();
    for (size_t i = 1; i < servers.size(); i++) names.push_back(NameAt(servers[i]));
    return names;
}

// What can't be read today may be whole tomorrow, or be mended: with it he would lose all that he has, at one press.
void AccountController::BeginAnew() {
    Files::PutAside(oldIdFile);
    Files::PutAside(idFile);
    StoredSettings::Protected().Delete(namesAtHome);
}
void AccountController::LeaveIdToOthers() {
    StoredSettings::Protected().Set(IsCopy, true);
    Files::DeleteBoth(idFile);
}

// --- The sign-in

static constexpr const char *lastSignIn = "SignIn", *madeAt = "AccountMadeAt";
static std::string PlaceOf(const std::string& name) { return Bytes::Md5(name); }

// For the accounts by whose names he may be known: what he had there last comes first.
static std::vector<SharedSettings::Entries> KeptBefore(bool isHome) {
    std::vector<SharedSettings::Entries> all;
    for (const std::string& name : NamesBefore(isHome)) all.push_back(StoredSettings::AllOfAccount(PlaceOf(name)));
    std::erase_if(all, [](const SharedSettings::Entries& kept) { return kept.empty(); });
    return all;
}
// For the one that the server has found, which both know by when it was
// made. Older games kept nothing of that, and older services don't say it.
static SharedSettings::Entries KeptFor(const AuthorizationResponse& reply, bool isHome) {
    const std::vector<SharedSettings::Entries> all = KeptBefore(isHome);
    const auto isIts = [&](const SharedSettings::Entries& kept) {
        const auto made = kept.find(madeAt);
        return made != kept.end() && made->second == StoredSettings::Value(Json::Write(reply.MadeAt));
    };
    const auto mayBeIts = [&](const SharedSettings::Entries& kept) {
        return reply.MadeAt == DateTime() || !kept.contains(madeAt);
    };
    auto its = std::ranges::find_if(all, isIts);
    if (its == all.end()) its = std::ranges::find_if(all, mayBeIts);
    return its == all.end() ? SharedSettings::Entries() : *its;
}

DAL::Reply<AuthorizationResponse> AccountController::SignIn(bool isPlaying) {
    const std::string& name = DAL::Settings::AccountId();
    const std::optional<DAL::ServerKey> home = Home();
    PostponeController::OpenAccount(PlaceOf(name));
    std::vector<std::string> before = NamesBefore(home.has_value());
    DAL::Notes::All notes;
    if (home) {
        notes.emplace_back(DAL::Notes::AtHome, home->Prove(name));
        if (LetsFriendsIn) notes.emplace_back(DAL::Notes::LetsFriendsIn, "1");
        if (!IsCopied(IdWithPlace())) notes.emplace_back(DAL::Notes::AsGuest, NameAt(Servers()[0]));
        if (const auto old = ReadId(oldIdFile)) before.push_back(*old);
    }
    std::ranges::transform(before, before.begin(), [](const std::string& one) { return Bytes::Hash(one); });
    notes.emplace_back(DAL::Notes::KnownAs, Text::Join(before, ","));
    std::vector<SharedSettings::Entries> all{StoredSettings::Account().All()};
    if (!all[0].contains(lastSignIn)) all = KeptBefore(home.has_value());
    for (const SharedSettings::Entries& kept : all)
        if (const auto last = kept.find(lastSignIn); last != kept.end())
            notes.emplace_back(DAL::Notes::GoesOnFrom, std::get<std::string>(last->second));
    DAL::Settings::SignInNotes = notes;
    const auto keep = [isHome = home.has_value(), isPlaying](const AuthorizationResponse& reply) {
        if (reply.NoError()) Keep(reply, isHome, isPlaying);
    };
    return DAL::Common::AccountAPI::Authorization()->Subscribe(keep);
}

// Only the first answer says that the account is new. It may have got
// lost, or gone to another machine of the player, so the time counts too.
static bool IsOfFormer(const SharedSettings::Entries& kept, const AuthorizationResponse& reply) {
    if (!kept.contains(lastSignIn)) return false;
    const auto made = kept.find(madeAt);
    const bool isOther = made != kept.end() && reply.MadeAt != DateTime() &&
        made->second != StoredSettings::Value(Json::Write(reply.MadeAt));
    return reply.IsNewUser || isOther;
}

void AccountController::Keep(const AuthorizationResponse& reply, bool isHome, bool isPlaying) {
    HostId = reply.HostId;
    HostName = reply.HostName;
    StoredSettings& its = StoredSettings::Account();
    const bool isOfFormer = IsOfFormer(its.All(), reply);
    HasEnded = isOfFormer && isPlaying;
    if (HasEnded) return;
    std::map<std::string, std::optional<StoredSettings::Value>> entries;
    if (isOfFormer) {
        Log::Information("The account of before has ended. What was kept for it goes.");
        TransferController::StopTransfer();
        PostponeController::ForgetAll();
        for (const auto& [name, value] : its.All()) entries[name] = std::nullopt;
        if (isHome) Files::Delete("partners");  // they have grown with it, and a newcomer meets newcomers
    }
    // The first time that he has another name than before, what was kept for him goes over.
    const bool goesOver =
        reply.IsMigratedNow && !its.Has(lastSignIn) && !std::ranges::count(NamesAtHome(), DAL::Settings::AccountId());
    if (goesOver) {
        SharedSettings::Entries kept = KeptFor(reply, isHome);
        if (isHome && NamesAtHome().empty()) kept = SharedSettings::Of(reply.UserId);
        entries = {kept.begin(), kept.end()};
    }
    entries[lastSignIn] = reply.Token;
    if (reply.MadeAt != DateTime()) entries[madeAt] = Json::Write(reply.MadeAt);
    its.Change(entries);
    if (goesOver) PostponeController::Reload();
    if (isHome) RememberAtHome(DAL::Settings::AccountId());
}

bool AccountController::IsOpenedAgain() {
    const SharedSettings::Entries kept = StoredSettings::AllOfAccount(StoredSettings::OpenedAccount());
    const auto last = kept.find(lastSignIn);
    return last != kept.end() && last->second != StoredSettings::Value(DAL::Settings::Token);
}
