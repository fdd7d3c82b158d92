#include "Backend.h"

#include <cstdio>

#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Dal/DAL/Transport/OwnWords.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"
#include "FormLimits.h"

namespace Notes = DAL::Notes;
using DAL::OwnWords;

Backend::Backend(const std::string& file, std::optional<DAL::ServerKey> key)
    : _key(std::move(key)),
      _accounts(file, _key ? _key->Public() : ""),
      _complaints(std::filesystem::path(file).replace_filename("complaints.txt")) {
    AddRoutes();
}

std::vector<std::string> Backend::Paths() const {
    std::vector<std::string> paths;
    for (const auto& [path, route] : _routes) paths.push_back(path);
    return paths;
}

static std::string Error(Marrow::Enums::ErrorCode code) { return "{\"Error\":" + std::to_string(int(code)) + "}"; }

int64_t Backend::Prove(Proof proof, const Request& request) {
    if (proof == Proof::Nothing) return 0;
    const Database::Transaction transaction = _accounts.Begin(request.address);
    const std::optional<int64_t> user = _accounts.FindByToken(request.Field("token"));
    if (!user) throw Refusal{ErrorCode::TokenNotValid};
    // The host's own games wait for nobody's sake.
    if (_accounts.AreHeldLongFor(request.address) && !_accounts.IsHosts(*user)) throw NoTimeNow{};
    const std::string& asksFor = request.Field("userId");
    const bool isOther = !asksFor.empty() && asksFor != std::to_string(*user);
    if (proof == Proof::Owner && isOther) throw Refusal{ErrorCode::TokenNotValid};
    return *user;
}

Json Backend::Caller::ReadData(const Request& request) {
    Json data;
    if (const std::string& text = request.Field("data"); !text.empty()) Json::Parse(text, data);
    return data;
}

Accounts::Login Backend::ReadLogin(const std::string& name, const Request& request) const {
    const std::string& proof = request.Note(Notes::AtHome);
    const bool isHome = _key && !proof.empty() && proof == _key->Prove(name);
    std::vector<std::string> goesOnFrom;
    for (const auto& [note, token] : request.notes)
        if (note == Notes::GoesOnFrom) goesOnFrom.push_back(token);
    return {
        .name = name,
        .before = Text::Split(request.Note(Notes::KnownAs), ','),
        .goesOnFrom = goesOnFrom,
        .isHome = isHome,
        .asGuest = isHome ? request.Note(Notes::AsGuest) : "",
        .address = isHome ? "" : request.address,
    };
}

void Backend::CheckLimit(const std::string& deeds, int mostInADay, ErrorCode error) {
    if (_limits.Allow(deeds, mostInADay)) return;
    TellHost("For a while no more " + deeds + ": there were " + std::to_string(mostInADay) + " within a day");
    throw Refusal{error};
}
// Once a day, so that it hides nothing else in the log.
void Backend::TellHost(const std::string& refused) {
    if (_limits.Allow(refused, 1)) Log::Warning(refused);
}

std::string Backend::Change(const Deed& deed, const Caller& caller) {
    const std::string &token = caller.request.Field("token"), &madeUnder = caller.request.Note(Notes::MadeUnder);
    // Somebody may have signed in a moment ago.
    if (_accounts.FindByToken(token) != caller.user) throw Refusal{ErrorCode::TokenNotValid};
    // What was made before another game changed the account would undo that.
    if (!madeUnder.empty() && !_accounts.StillHolds(caller.user, madeUnder, token))
        throw Refusal{ErrorCode::ChangedElsewhere};
    const int64_t size = _accounts.SizeOf(caller.user);
    int part = 1, count = 1;
    char whole[40] = "";
    std::sscanf(caller.request.Note(Notes::Part).c_str(), "%d/%d %39s", &part, &count, whole);
    if (part < count) {
        const std::string body = KeepForLater(caller, part, whole);
        CheckSize(caller, size);
        return body;
    }
    const int before = _accounts.CountChanges();
    const std::string body = count > 1 ? MakeAll(deed, caller, count, whole) : deed(caller);
    if (_accounts.CountChanges() == before) return body;
    CheckSize(caller, size);
    _accounts.NoteChange(token);
    return body;
}

namespace {
    // A change that waits for those that belong to it.
    struct Part {
        std::string Path;
        Request::Fields Form;
        std::string Whole;  // its number

        DESCRIBE(Part, (), (Path, Form, Whole))
    };
    constexpr const char* parts = "waiting changes";
}
std::string Backend::KeepForLater(const Caller& caller, int part, const std::string& whole) {
    if (part == 1) _accounts.Clear(caller.user, parts);
    Part kept{caller.request.path, caller.request.fields, whole};
    // Nobody shall read it in the file.
    std::erase_if(kept.Form, [](const auto& field) { return field.first == "token"; });
    Write(caller.user, parts, Json::Write(kept), part);
    return Error(ErrorCode::WaitsForRest);
}
std::string Backend::MakeAll(const Deed& last, const Caller& caller, int count, const std::string& whole) {
    std::vector<Part> all;
    for (const std::string& text : _accounts.ReadAll(caller.user, parts)) Json::Read(text, all.emplace_back());
    std::erase_if(all, [&](const Part& part) { return part.Whole != whole; });  // of one that was never finished
    if (int(all.size()) != count - 1) throw Refusal{ErrorCode::ServerTimeout};  // the game has to begin anew
    _accounts.Clear(caller.user, parts);
    // One that can never be made, as it is wrong in itself, keeps nobody
    // from the others. The game hears of it with the last answer.
    std::vector<int> leftOut;
    size_t bytes = 0;
    const auto make = [&](const Request& request, int part, const std::function<std::string()>& change) {
        try {
            for (const auto& [name, value] : request.fields) bytes += value.size();
            if (bytes > FormLimits::OfWhole) throw Refusal{ErrorCode::NotCorrectParams};
            return change();
        } catch (const Refusal& refusal) {
            const std::string error = std::to_string(int(refusal.error));
            Log::Error(request.path + " is left out of what belongs together: error " + error);
            leftOut.push_back(part);
            return Error(refusal.error);
        }
    };
    for (int part = 1; const Part& kept : all) {
        const Request request{kept.Path, kept.Form};
        make(request, part++, [&] { return RouteOf(kept.Path).deed({caller.user, request}); });
    }
    std::string answer = make(caller.request, count, [&] { return last(caller); });
    if (!leftOut.empty()) answer.insert(answer.rfind('}'), ",\"LeftOut\":" + Json::Write(leftOut));
    return answer;
}

// A newer game has what is unknown here. As a part of a whole it is left out like anything that can never be made.
const Backend::Route& Backend::RouteOf(const std::string& path) const {
    static const Route unknown{
        Proof::Token, [](const Caller&) -> std::string { throw Refusal{OwnWords::UnknownRoute}; }};
    const auto route = _routes.find(path);
    return route == _routes.end() ? unknown : route->second;
}

Answer Backend::Call(const Request& request) {
    if (!_routes.contains(request.path) && request.Note(Notes::Part).empty())
        return {404, Error(OwnWords::UnknownRoute)};
    if (request.isTooLong) return {200, Error(ErrorCode::NotCorrectParams)};  // an HTTP error would be sent again
    const Route& route = RouteOf(request.path);
    try {
        _written = 0;
        const Caller caller{Prove(route.proof, request), request};
        Database::Transaction transaction = _accounts.Begin(request.address);
        const int before = _accounts.CountChanges();
        const std::string body = route.proof == Proof::Token ? Change(route.deed, caller) : route.deed(caller);
        // A game that had to wait too long has asked anew by now: a late
        // change would undo newer ones, and a late sign-in end that one.
        if (request.isGivenUp()) throw Refusal{ErrorCode::ServerTimeout};
        if (_areDamaged && _accounts.CountChanges() != before)
            throw Database::Unusable("the accounts are damaged, so nothing more is kept in them", true);
        transaction.Commit();
        return {200, body};
    } catch (const Refusal& refusal) {
        return {200, Error(refusal.error)};
    } catch (const NoTimeNow&) {
        TellHost("Whoever comes from " + request.address + " waits for a while: he has kept all others waiting");
        return {OwnWords::NoRoomNow, ""};
    } catch (const NoRoomForStrangers&) {
        constexpr int notForStrangers = 403;  // as HTTP calls it
        return {notForStrangers, Error(ErrorCode::ServerTimeout)};
    } catch (const Database::Unusable& problem) {
        constexpr int isFull = 507, isOutOfService = 503;  // as HTTP calls it
        Log::Error(request.path + ": " + problem.what());
        if (!problem.isDamaged) return {isFull, Error(ErrorCode::ServerTimeout)};
        KeepNothingMore();
        return {isOutOfService, Error(OwnWords::AccountsAreDamaged)};
    } catch (const std::exception& error) {
        Log::Error(request.path + ": " + error.what());
        return {500, Error(ErrorCode::ServerTimeout)};
    }
}

Sessions::SignIn Backend::Look(const std::string& token, const std::string& address) {
    if (_accounts.AreHeldLongFor(address)) return Sessions::SignIn::Holds;  // nobody waits for that
    const Database::Transaction transaction = _accounts.Begin(address);
    if (_accounts.FindByToken(token)) return Sessions::SignIn::Holds;
    return _accounts.Remembers(token) ? Sessions::SignIn::Replaced : Sessions::SignIn::Unknown;
}
