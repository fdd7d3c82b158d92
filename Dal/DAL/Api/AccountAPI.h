#pragma once
#include "Dal/Marrow/Common/Account.h"
#include "Replies.h"

namespace DAL::Common {
    // Signing in.
    class AccountAPI {
    public:
        // When it succeeds, the settings know the player from then on.
        static Reply<Marrow::Common::Account::AuthorizationResponse> Authorization();
        static Reply<Marrow::Common::Account::AuthorizationResponse> CreateNewUser();
    };
}
