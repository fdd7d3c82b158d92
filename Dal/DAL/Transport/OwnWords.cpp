/*
 * Reads the error code out of a reply's body and turns a failed request into text whose ending can
 * later be recognised as account damage.
 */
#include "OwnWords.h"

#include "Dal/Marrow/Common/Response.h"
#include "Engine/Data/Json.h"

Marrow::Enums::ErrorCode DAL::OwnWords::ErrorIn(const HttpRequest& request) {
    Marrow::Common::Response said;
    return Json::Read(request.Body(), said) ? said.Error : ErrorCode::NotQuery;
}

// Becomes ", error 1016". ProblemOf appends it and IsDamage looks for it at the very end, so
// nothing may be added behind a problem text before that test.
static const std::string ofDamage = ", error " + std::to_string(int(DAL::OwnWords::AccountsAreDamaged));
std::string DAL::OwnWords::ProblemOf(const HttpRequest& request) {
    return request.Error() + (ErrorIn(request) == AccountsAreDamaged ? ofDamage : "");
}
bool DAL::OwnWords::IsDamage(const std::string& problem) { return problem.ends_with(ofDamage); }
