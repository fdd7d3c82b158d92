/*
 * Signs the player in and keeps the outcome in the settings. Authorization fills its request from
 * them, and the callback writes the player's id, token, ban and version back.
 */
#include "AccountAPI.h"

#include "Calls.h"

using namespace Marrow::Common::Account;

DAL::Reply<AuthorizationResponse> DAL::Common::AccountAPI::Authorization() {
    AuthorizationRequest request("api/Account/Authorization");
    // No Param::Token here, unlike in CreateNewUser: the token comes with the reply.
    request.Params = Param::Data;
    request.AccountUid = Settings::AccountId();
    request.DeviceUid = Settings::DeviceId();
    request.Platform = Settings::Platform();
    request.Store = Settings::Store();
    request.Version = Settings::Version();
    request.Language = Settings::Language();
    request.InnerSign = Settings::InnerSign;
    request.Headers = Settings::SignInNotes;
    return BaseServerApi::CallServerAsync<AuthorizationResponse>(request, [](const AuthorizationResponse& reply) {
        // After an error the settings stay as they were, with the former id and token.
        if (reply.IsError()) return;
        Settings::SetUserId(reply.UserId);
        Settings::Token = reply.Token;
        Settings::SetBan(reply.IsBanned, reply.Rogue, reply.BanReason);
        Settings::SetVersionId(reply.VersionId);
    });
}
DAL::Reply<AuthorizationResponse> DAL::Common::AccountAPI::CreateNewUser() {
    return Get<AuthorizationResponse>("api/Account/Create/", Param::Token);
}
