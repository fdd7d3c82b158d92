/*
 * Passes the messages of the backend client on to one shared logger, and masks values in texts
 * that are to be logged. WithoutSecrets walks from one ':' or '=' to the next, asks IsSecret about
 * the name before it, and lets FindQuote or FindEnd say where the value stops. It looks at signs
 * and quotes and parses no JSON, so broken, cut off and nested texts can go through it too.
 */
#include "InnerLogger.h"

#include <algorithm>
#include <cctype>
#include <iostream>

#include "Engine/Time/RunState.h"

namespace {
    std::shared_ptr<DAL::IInnerLogger> logger;
    BEGINS_ANEW(logger)

    // How names end whose values prove who somebody is, or what he has paid for.
    constexpr std::string_view secrets[] = {
        "token", "password", "uid", "guid", "innersign", "receipt", "payload", "signature"};
    // How people are called. Of other names most tell what went wrong.
    constexpr std::string_view people[] = {"name", "hostname", "nickname"};
    constexpr std::string_view blanks = " \t\r\n";

    // Case is ignored, but the lists themselves must be in small letters, as only the name is
    // converted. A secret may end a longer word: "sessionToken" counts. A people word must stand
    // alone: "user_name" counts, "fileName" does not.
    bool IsSecret(std::string_view name) {
        const auto small = [](char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 32) : letter; };
        const auto ends = [&](std::string_view one) {
            if (name.size() < one.size()) return false;
            return std::ranges::equal(name.substr(name.size() - one.size()), one, {}, small);
        };
        const auto isWhole = [&](std::string_view one) {
            return name.size() == one.size() || !std::isalnum(uint8_t(name[name.size() - one.size() - 1]));
        };
        // The order matters: isWhole subtracts the sizes, which would wrap around for a name
        // shorter than the word if ends had not ruled that out.
        const auto isIt = [&](std::string_view one) { return ends(one) && isWhole(one); };
        return std::ranges::any_of(secrets, ends) || std::ranges::any_of(people, isIt);
    }

    size_t CountBackslashes(std::string_view text, size_t before) {
        size_t first = before;
        while (first > 0 && text[first - 1] == '\\') first--;
        return before - first;
    }

    // Where the value ends that begins here. Of a text that was cut off, all the rest is value.
    size_t FindEnd(std::string_view text, size_t first) {
        // A list is value up to its first ']', which stays in the text.
        if (first < text.size() && text[first] == '[') return std::min(text.find(']', first), text.size());
        return std::min(text.find_first_of(" \t\r\n,;&}]\"<", first), text.size());
    }
    // A quoted text inside of quoted text has a backslash before
    // its quotes, and so on. It ends with the outer one, too.
    size_t FindQuote(std::string_view text, size_t first, size_t backslashes) {
        // With 0 backslashes before the opening quote, a quote after 0 or 2 of them closes and one
        // after 1 belongs to the value. With 1 before it, a quote after 1 closes (1 % 4 == 1), one
        // after 3 is inside, and one after 0 is the outer quote, which ends both.
        for (size_t quote = text.find('"', first); quote != text.npos; quote = text.find('"', quote + 1)) {
            const size_t before = std::min(CountBackslashes(text, quote), quote - first);
            if (before < backslashes || before % (2 * (backslashes + 1)) == backslashes)
                return quote - std::min(before, backslashes);
        }
        return text.size();
    }
}

void DAL::InnerLogger::Init(std::shared_ptr<IInnerLogger> innerLogger) { logger = std::move(innerLogger); }
void DAL::InnerLogger::Error(const std::string& message) {
    if (logger) logger->Error(message);
}
void DAL::InnerLogger::Information(const std::string& message) {
    if (logger) logger->Information(message);
}

void DAL::InnerLogger::Warning(const std::string& message) { Information("warning: " + message); }

std::string DAL::InnerLogger::WithoutSecrets(std::string json) {
    const std::string_view text = json;
    std::string shown;
    size_t done = 0;
    for (size_t sign = text.find_first_of(":="); sign != text.npos;
         sign = text.find_first_of(":=", std::max(sign + 1, done))) {
        const std::string_view before = text.substr(done, sign - done);
        // The name's own closing quote and backslashes are cut off first. A harmless name leaves
        // done where it is, so its text is copied later, and signs inside its value are still
        // looked at.
        if (!IsSecret(before.substr(0, before.find_last_not_of(" \t\r\n\"\\") + 1))) continue;
        size_t first = std::min(text.find_first_not_of(blanks, sign + 1), text.size());
        const size_t quote = std::min(text.find_first_not_of('\\', first), text.size());
        const bool isQuoted = quote < text.size() && text[quote] == '"';
        const size_t end = isQuoted ? FindQuote(text, quote + 1, quote - first) : FindEnd(text, first);
        if (isQuoted) first = quote + 1;
        (shown += text.substr(done, first - done)) += "***";
        // The search goes on behind the value, so a '=' within it is not taken for a sign.
        // {"token":"abc","id":5} becomes {"token":"***","id":5}.
        done = end;
    }
    return shown += text.substr(done);
}

void DAL::ConsoleInnerLogger::Error(const std::string& message) { std::cout << "[DAL] " << message << std::endl; }
void DAL::ConsoleInnerLogger::Information(const std::string& message) { std::cout << "[DAL]" << message << std::endl; }
