#pragma once
#include "Dal/Marrow/Common/Account.h"
#include "Replies.h"

namespace DAL::Common {
    // Signing in with a name and a password.
    class QLoginAPI {
    public:
        // What can't be right is not sent.
        static Reply<Marrow::Common::QLogin::QLoginResponse> Registration(
            const std::string& login, const std::string& password);
        static Reply<Marrow::Common::QLogin::QLoginResponse> Enter(
            const std::string& login, const std::string& password);

    private:
        static Reply<Marrow::Common::QLogin::QLoginResponse> Ask(
            const std::string& route, const std::string& login, const std::string& password);
    };
}
