#pragma once
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <set>
#include <utility>

// A lock that goes to whoever has held it least of late, and among equals to whoever has waited longest. A std::mutex
// goes to whoever is quickest: somebody who writes without a pause would get it again and again. Nor does anybody wait
// for ever: a second for which he has held it lets those before him who come up to ten seconds later.
class QueueLock {
public:
    // How long a caller has held it, in seconds, knows whoever asks for him.
    void lock(double held = 0) {
        constexpr double weight = 10;
        std::unique_lock guard(_lock);
        const std::chrono::duration<double> now = std::chrono::steady_clock::now().time_since_epoch();
        const auto place = _waiting.emplace(now.count() + weight * held, _last++).first;
        _isNext.wait(guard, [&] { return !_isHeld && place == _waiting.begin(); });
        _waiting.erase(place);
        _isHeld = true;
    }
    void unlock() {
        const std::lock_guard guard(_lock);
        _isHeld = false;
        _isNext.notify_all();
    }

private:
    std::mutex _lock;
    std::condition_variable _isNext;
    std::set<std::pair<double, uint64_t>> _waiting;
    uint64_t _last = 0;
    bool _isHeld = false;
};
