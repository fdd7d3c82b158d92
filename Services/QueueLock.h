#pragma once
#include <condition_variable>
#include <mutex>
#include <set>
#include <utility>

// A lock that goes to whoever has held it least of late, and among equals to whoever has waited longest. A std::mutex goes to whoever is quickest:
// somebody who writes without a pause would get it again and again, while all others wait.
class QueueLock {
public:
    // How long he has held it, in seconds, knows whoever asks for him.
    void lock(double held = 0) {
        std::unique_lock guard(_lock);
        const auto place = _waiting.emplace(held, _last++).first;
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
