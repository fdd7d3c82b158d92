#pragma once
#include <atomic>
#include <functional>
#include <thread>
#include <utility>
#include <vector>

// Does the work for 0 to count - 1 on all processors. Work that is itself part of such work stays on its thread.
inline void ForAll(size_t count, const std::function<void(size_t)>& work) {
    static thread_local bool inside = false;
    const size_t threads = inside ? 1 : std::min<size_t>(count, std::thread::hardware_concurrency());
    std::atomic<size_t> next = 0;
    const auto run = [&] {
        const bool before = std::exchange(inside, true);
        for (size_t i; (i = next++) < count;) work(i);
        inside = before;
    };
    if (threads <= 1) {
        for (size_t i = 0; i < count; i++) work(i);
        return;
    }
    std::vector<std::jthread> helpers;
    for (size_t i = 1; i < threads; i++) helpers.emplace_back(run);
    run();
}
