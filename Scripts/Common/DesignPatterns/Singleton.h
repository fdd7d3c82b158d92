#pragma once
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "Engine/Time/RunState.h"

// The base of plain services: one object, made when it is first asked for,
// anew in each run. Its constructor may be private if it befriends this class.
template <class T>
class Singleton {
public:
    static T& Instance() {
        static auto& made = *new std::vector<T*>;  // never destroyed: others may need them to the end
        static int run = -1;
        if (std::exchange(run, RunState::Run()) != RunState::Run()) made.push_back(new T);
        return *made.back();
    }
};

// One object that is made when it is first asked for, by any thread, and that can be replaced.
template <class T>
class SingletonLazy {
public:
    static std::shared_ptr<T> Instance() {
        const std::lock_guard guard(_lock);
        if (std::exchange(_madeIn, RunState::Run()) != RunState::Run()) _instance = std::make_shared<T>();
        return _instance;
    }
    static void SetInstance(std::shared_ptr<T> instance) {
        const std::lock_guard guard(_lock);
        _instance = std::move(instance);
        _madeIn = RunState::Run();
    }

private:
    static inline std::mutex _lock;
    static inline std::shared_ptr<T> _instance;
    static inline int _madeIn = -1;  // the run
};
