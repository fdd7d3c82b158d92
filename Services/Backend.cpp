#include "Backend.h"

#include "Engine/Log/Log.h"

Backend::Backend(const std::string& file) : _accounts(file) { AddRoutes(); }

std::vector<std::string> Backend::Paths() const {
    std::vector<std::string> paths;
    for (const auto& [path, route] : _routes) paths.push_back(path);
    return paths;
}

static std::string Error(Marrow::Enums::ErrorCode code) { return "{\"Error\":" + std::to_string(int(code)) + "}"; }

int64_t Backend::Prove(Proof proof, const Request& request) {
    if (proof == Proof::Nothing) return 0;
    const Database::Transaction transaction = _accounts.Begin();
    if (proof == Proof::Token) {
        const std::optional<int64_t> user = _accounts.FindByToken(request.Field("token"));
        return user ? *user : throw Refusal{ErrorCode::TokenNotValid};
    }
    const int64_t user = Caller{0, request}.Number<int64_t>("userId");
    return _accounts.Exists(user) ? user : throw Refusal{ErrorCode::UserNotExist};
}

Answer Backend::Call(const Request& request) {
    const auto route = _routes.find(request.path);
    if (route == _routes.end()) return {404, Error(ErrorCode::NotCorrectParams)};
    try {
        const Caller caller{Prove(route->second.proof, request), request};
        Database::Transaction transaction = _accounts.Begin();
        const std::string body = route->second.deed(caller);
        // A game that had to wait too long has asked anew by now: a late change would undo newer ones, and a late sign-in end that one.
        if (request.isGivenUp()) throw Refusal{ErrorCode::ServerTimeout};
        transaction.Commit();
        return {200, body};
    } catch (const Refusal& refusal) {
        return {200, Error(refusal.error)};
    } catch (const std::exception& error) {
        Log::Error(request.path + ": " + error.what());
        return {500, Error(ErrorCode::ServerTimeout)};
    }
}

bool Backend::Holds(const std::string& token) {
    const Database::Transaction transaction = _accounts.Begin();
    return bool(_accounts.FindByToken(token));
}
