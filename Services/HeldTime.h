#pragma once
#include <algorithm>
#include <chrono>
#include <cmath>
#include <map>
#include <mutex>
#include <string>

// How long those who come from each address have held the accounts of late, while everybody else had to wait. All of
// one address may have a tenth of the time that the others leave free, so neither one of them nor some together take it
// all. A little is free for everybody: a whole evening of friends takes less. What is long ago is forgotten bit by bit.
class HeldTime {
public:
    // Times are in seconds.
    void Add(const std::string& address, double held, double now = Now()) {
        const std::lock_guard guard(_lock);
        Forget(now);
        _held[address] += held;
    }
    double BeyondLittle(const std::string& address, double now = Now()) {
        const std::lock_guard guard(_lock);
        Forget(now);
        return std::max(0., Of(address) - little);
    }
    bool IsTooLong(const std::string& address, double now = Now()) {
        const std::lock_guard guard(_lock);
        Forget(now);
        double leftByOthers = memory + Of(address);
        for (const auto& [who, held] : _held) leftByOthers -= held;
        return Of(address) > std::max(little, leftByOthers / 10);
    }

private:
    static constexpr double little = 0.5, memory = 30;  // whoever holds them all the time comes to so much

    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    double Of(const std::string& address) const {
        const auto known = _held.find(address);
        return known == _held.end() ? 0 : known->second;
    }
    void Forget(double now) {
        constexpr double nothing = 0.001;
        const double left = std::exp((_last - now) / memory);
        for (auto& [who, held] : _held) held *= left;
        std::erase_if(_held, [](const auto& one) { return one.second < nothing; });
        _last = now;
    }

    std::mutex _lock;
    std::map<std::string, double> _held;
    double _last = 0;
};
