#pragma once
#include <condition_variable>
#include <mutex>

// A lock that goes to whoever has waited longest. A std::mutex goes to whoever is quickest: somebody who writes without a pause would get it again and
// again, while all others wait.
class QueueLock {
public:
    void lock() {
        std::unique_lock guard(_lock);
        const uint64_t number = _last++;
        _isNext.wait(guard, [&] { return number == _now; });
    }
    void unlock() {
        const std::lock_guard guard(_lock);
        _now++;
        _isNext.notify_all();
    }

private:
    std::mutex _lock;
    std::condition_variable _isNext;
    uint64_t _last = 0, _now = 0;
};
