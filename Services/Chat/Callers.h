#pragma once
#include <map>
#include <set>
#include <string>
#include <utility>

// Who has turned to whom in a day. An account costs nothing, so what counts is from where somebody comes: a family may
// write to a friend, and all of them together complain about him once.
class Callers {
public:
    bool MayTell(const std::string& to, const std::string& caller, const std::string& origin, double now) {
        constexpr size_t most = 16;  // as many as one meets in a match
        std::set<std::string>& callers = Of(to, origin, now).callers;
        return callers.contains(caller) || (callers.size() < most && callers.insert(caller).second);
    }
    bool MayComplain(const std::string& about, const std::string& origin, double now) {
        return !std::exchange(Of(about, origin, now).haveComplained, true);
    }

private:
    struct Neighbors {
        std::set<std::string> callers;
        bool haveComplained = false;
    };
    Neighbors& Of(const std::string& user, const std::string& origin, double now) {
        constexpr double day = 24 * 3600;
        if (now > _begun + day) {
            _today.clear();
            _begun = now;
        }
        return _today[{user, origin}];
    }

    std::map<std::pair<std::string, std::string>, Neighbors> _today;  // by whom they turn to, and from where
    double _begun = -1e9;
};
