#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <string>

// How often somebody has done each thing lately. Over a bad line much
// arrives at once, so what he may do in ten seconds may come together.
class Paces {
public:
    // Whether somebody may do it once more. Each thing is known by the address of its rate: never pass a temporary.
    bool Allow(const double& eachSecond, double now) {
        double& free = _free[&eachSecond];
        const double then = std::max(free, now) + 1 / eachSecond;
        if (then > now + together) return false;
        free = then;
        return true;
    }
    bool AreForgotten(double now) const {
        return std::ranges::all_of(_free, [now](const auto& entry) { return entry.second < now; });
    }

private:
    static constexpr double together = 10;  // seconds
    std::map<const double*, double> _free;  // when all that he has done will be long ago
};

// Those of each account, also of those who have just left.
class PacesOfAll {
public:
    std::shared_ptr<Paces> Of(const std::string& userId, double now) {
        std::erase_if(_paces,
            [now](const auto& entry) { return entry.second.use_count() == 1 && entry.second->AreForgotten(now); });
        std::shared_ptr<Paces>& paces = _paces[userId];
        if (!paces) paces = std::make_shared<Paces>();
        return paces;
    }

private:
    std::map<std::string, std::shared_ptr<Paces>> _paces;
};
