/*
 * Judges a login and a password by length and characters, and returns the first rule broken, with
 * the name's rules before the password's.
 */
#include "Account.h"

#include <algorithm>

#include "Engine/Text/Text.h"

using namespace Marrow::Common::QLogin;

// One letter, digit or space is enough. The unsigned char matters: std::isalnum is undefined for
// negative values.
static bool HoldsLatin(const std::string& text) {
    return std::ranges::any_of(text, [](unsigned char one) { return std::isalnum(one) || std::isspace(one); });
}

QLoginState QLoginHelper::Check(const std::string& login, const std::string& pass) {
    constexpr size_t longestLogin = 35, shortestLogin = 3, longestPassword = 50;
    // Only the name is trimmed. Spaces around the password count towards its 50 characters.
    const std::string name = Text::Trim(login);
    if (Text::Length(name) > longestLogin) return QLoginState::NameToLong;
    if (Text::Length(name) < shortestLogin) return QLoginState::NameToShort;
    if (!HoldsLatin(name)) return QLoginState::NoLatinLogin;
    if (Text::Length(pass) > longestPassword) return QLoginState::PasswordToLong;
    if (pass.empty()) return QLoginState::PasswordToShort;
    return HoldsLatin(pass) ? QLoginState::Success : QLoginState::NoLatinPass;
}
