/*
 * Keeps a list of faults and hands them out to requests. Read makes a fault of a sentence, Add
 * puts it at the end, and Take finds one for a path and uses up one of its times. The lock guards
 * each access to the list.
 */
#include "Faults.h"

#include <algorithm>

#include "Engine/Text/Text.h"

Faults::Fault Faults::Read(const std::string& text) {
    static constexpr std::pair<const char*, Kind> kinds[] = {
        {"delay", Kind::Delay},
        {"late", Kind::Late},
        {"404", Kind::NotFound},
        {"500", Kind::Broken},
        {"1000", Kind::SignedOut},
        {"blank", Kind::Blank},
        {"nonsense", Kind::Nonsense},
        {"cut", Kind::Cut},
        {"older", Kind::Older},
    };
    const std::vector<std::string> words = Text::Split(text, ' ');
    const auto kind = std::ranges::find(kinds, words[0], [](const auto& one) { return std::string(one.first); });
    if (kind == std::end(kinds) || words.size() < 2)
        throw BadValue(
            "a fault is \"KIND ROUTE [TIMES] [SECONDS]\","
            " with the kinds delay, late, 404, 500, 1000, blank, nonsense, cut and older");
    Fault fault{kind->second, words[1]};
    if (words.size() > 2) fault.times = Value(words[2]).As<int>();
    if (words.size() > 3) fault.seconds = Value(words[3]).As<double>();
    return fault;
}

void Faults::Add(const Fault& fault) {
    const std::lock_guard guard(_lock);
    _faults.push_back(fault);
}
void Faults::Clear() {
    const std::lock_guard guard(_lock);
    _faults.clear();
}

std::optional<Faults::Fault> Faults::Take(const std::string& path) {
    const std::lock_guard guard(_lock);
    const auto isForIt = [&](const Fault& fault) { return fault.route == "*" || fault.route == path; };
    // The oldest that fits wins: while one for "*" stands first, later ones for a single route
    // wait.
    const auto found = std::ranges::find_if(_faults, isForIt);
    if (found == _faults.end()) return {};
    // Copied first, since erase makes found invalid. With times at 3 it is handed out three times,
    // and the third removes it.
    const Fault fault = *found;
    if (--found->times <= 0) _faults.erase(found);
    return fault;
}
