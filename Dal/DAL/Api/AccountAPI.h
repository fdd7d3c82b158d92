#pragma once
#include "Calls.h"
#include "Dal/Marrow/Common/Account.h"

namespace DAL::Common {
    // Signing in.
    class AccountAPI {
    public:
        // When it succeeds, the settings know the player from then on.
        static Reply<Marrow::Common::Account::AuthorizationResponse> Authorization();
        static auto CreateNewUser() { return Get<Marrow::Common::Account::AuthorizationResponse>("api/Account/Create/", Param::Token); }
    };
}
