#pragma once
#include <functional>
#include <memory>
#include <mutex>

// The base of plain services: one object, made when it is first asked for. Its constructor may be private if it befriends this class.
template <class T>
class Singleton {
public:
    static T& Instance() {
        static T& instance = *new T;  // never destroyed: others may need it to the end
        return instance;
    }
};

// One object that is made when it is first asked for, by any thread, and that can be replaced.
template <class T>
class SingletonLazy {
public:
    static std::shared_ptr<T> Instance() {
        const std::lock_guard guard(_lock);
        if (!_made) _instance = std::make_shared<T>(), _made = true;
        return _instance;
    }
    static void SetInstance(std::shared_ptr<T> instance) {
        const std::lock_guard guard(_lock);
        _instance = std::move(instance), _made = true;
    }

private:
    static inline std::mutex _lock;
    static inline std::shared_ptr<T> _instance;
    static inline bool _made = false;
};
