/*
 * Runs deeds away from the main loop in two ways. Helpers::Do queues them for a small crew of
 * lasting threads, which take them out in order of arrival; Helpers::DoApart begins a detached
 * thread for a single deed, so a long one keeps no crew member busy.
 */
#include "Helpers.h"

#include <pthread.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>

#include "Engine/Log/Log.h"

namespace {
    // They wait for work until the program ends.
    class Crew {
    public:
        Crew() {
            const int processors = int(std::thread::hardware_concurrency());
            // One processor is left to the main loop: 4 give three threads, 16 give six. An
            // unknown count is reported as 0 and still gives one.
            for (int i = std::clamp(processors - 1, 1, 6); i > 0; i--) std::thread([this] { Work(); }).detach();
        }
        void Add(std::function<void()> deed) {
            std::lock_guard guard(_lock);
            _waiting.push_back(std::move(deed));
            _wake.notify_one();
        }

    private:
        [[noreturn]] void Work() {
            while (true) Guard("a helper", Take());
        }
        std::function<void()> Take() {
            std::unique_lock guard(_lock);
            _wake.wait(guard, [this] { return !_waiting.empty(); });
            const std::function<void()> deed = std::move(_waiting.front());
            _waiting.pop_front();
            return deed;
        }

        std::mutex _lock;
        std::condition_variable _wake;
        std::deque<std::function<void()>> _waiting;
    };
}

void Helpers::Do(std::function<void()> deed) {
    // Never deleted, because the detached threads go on using its lock and queue while the program
    // ends.
    static Crew& crew = *new Crew;
    crew.Add(std::move(deed));
}

// The thread is nobody's from its beginning. The C library can crash where one is let go of in the moment of its end.
void Helpers::DoApart(std::function<void()> deed) {
    pthread_attr_t kind;
    pthread_attr_init(&kind);
    pthread_attr_setdetachstate(&kind, PTHREAD_CREATE_DETACHED);
    auto work = std::make_unique<std::function<void()>>(std::move(deed));
    const auto run = [](void* work) -> void* {
        const std::unique_ptr<std::function<void()>> own(static_cast<std::function<void()>*>(work));
        Guard("a helper", *own);
        return nullptr;
    };
    pthread_t thread;
    const int problem = pthread_create(&thread, &kind, run, work.get());
    pthread_attr_destroy(&kind);
    if (problem) throw std::system_error(problem, std::generic_category(), "No thread can begin");
    // The new thread owns the deed from here on. If none could begin, the throw above leaves it
    // with this pointer, which frees it.
    work.release();
}
