/*
 * Registers a player or lets him in by login and password. The two calls differ only in their
 * route and share Ask, which checks the texts first and sends only those that pass.
 */
#include "QLoginAPI.h"

#include "Calls.h"

using namespace DAL::Common;

auto QLoginAPI::Registration(const std::string& login, const std::string& password)
    -> Reply<Marrow::Common::QLogin::QLoginResponse> {
    return Ask("api/QLogin/Registration", login, password);
}
auto QLoginAPI::Enter(const std::string& login, const std::string& password)
    -> Reply<Marrow::Common::QLogin::QLoginResponse> {
    return Ask("api/QLogin/Enter", login, password);
}
auto QLoginAPI::Ask(const std::string& route, const std::string& login, const std::string& password)
    -> Reply<Marrow::Common::QLogin::QLoginResponse> {
    using namespace Marrow::Common::QLogin;
    QLoginResponse wrong;
    // Nothing went wrong on the way, so Error says so; what is wrong with the login or the
    // password is in State.
    wrong.Error = Marrow::Enums::ErrorCode::NotError;
    wrong.State = QLoginHelper::Check(login, password);
    // Completed makes a reply that has its result already, so the caller handles this refusal like
    // an answer from the backend.
    if (wrong.State != QLoginState::Success) return ResponseHandler<QLoginResponse>::Completed(wrong);
    QLoginRequest request(route);
    request.Login = login;
    request.Password = password;
    return Send<QLoginResponse>(request, Param::Data);
}
