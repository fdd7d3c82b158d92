#pragma once
#include "Calls.h"
#include "Dal/Marrow/Common/Account.h"

namespace DAL::Common {
    // Signing in with a name and a password.
    class QLoginAPI {
    public:
        // What can't be right is not sent.
        static auto Registration(const std::string& login, const std::string& password) { return Ask("api/QLogin/Registration", login, password); }
        static auto Enter(const std::string& login, const std::string& password) { return Ask("api/QLogin/Enter", login, password); }

    private:
        static Reply<Marrow::Common::QLogin::QLoginResponse> Ask(const std::string& route, const std::string& login, const std::string& password) {
            using namespace Marrow::Common::QLogin;
            QLoginResponse wrong;
            wrong.Error = Marrow::Enums::ErrorCode::NotError;
            wrong.State = QLoginHelper::Check(login, password);
            if (wrong.State != QLoginState::Success) return ResponseHandler<QLoginResponse>::Completed(wrong);
            QLoginRequest request(route);
            request.Login = login;
            request.Password = password;
            return Send<QLoginResponse>(request, Param::Data);
        }
    };
}
