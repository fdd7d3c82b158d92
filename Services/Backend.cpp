#include "Backend.h"

#include "Engine/Log/Log.h"

Backend::Backend(const std::string& file) : _accounts(file) { AddRoutes(); }

static std::string Error(Marrow::Enums::ErrorCode code) { return "{\"Error\":" + std::to_string(int(code)) + "}"; }

Answer Backend::Call(const Request& request) {
    const auto route = _routes.find(request.path);
    if (route == _routes.end()) return {404, Error(ErrorCode::NotCorrectParams)};
    try {
        Database::Transaction transaction = _accounts.Begin();
        Caller caller{0, request};
        if (route->second.proof == Proof::Token) {
            const std::optional<int64_t> user = _accounts.FindByToken(request.Field("token"));
            if (!user) throw Refusal{ErrorCode::TokenNotValid};
            caller.user = *user;
        } else if (route->second.proof == Proof::UserId) {
            caller.user = caller.Number<int64_t>("userId");
            if (!_accounts.Exists(caller.user)) throw Refusal{ErrorCode::UserNotExist};
        }
        const std::string body = route->second.deed(caller);
        transaction.Commit();
        return {200, body};
    } catch (const Refusal& refusal) {
        return {200, Error(refusal.error)};
    } catch (const std::exception& error) {
        Log::Error(request.path + ": " + error.what());
        return {500, Error(ErrorCode::ServerTimeout)};
    }
}
