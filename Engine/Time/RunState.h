#pragma once
#include <atomic>
#include <functional>
#include <type_traits>

// The program has one run; each test is one of its own, and finds everything as a start of the
// game does. BEGINS_ANEW(coins, keys) behind static variables, in a class or in a file, gives
// them back their first values when a run begins. Handlers and callbacks end with their run,
// and references with their targets: lists of handlers and single references need no line.
#define BEGINS_ANEW(...)                                  \
    static inline const ::RunState runState{__VA_ARGS__}; \
    using HasRunState = ::RunState::Made<runState>;  // or it would be missing in class templates

class RunState {
public:
    template <class... T>
    explicit RunState(T&... values) {
        (Add(values), ...);
    }
    // For state that is no variable: runs at the beginning of each run.
    explicit RunState(std::function<void()> begin);
    template <const RunState&>
    struct Made;

    // 0 before the first one.
    static int Run() { return _run.load(std::memory_order_relaxed); }
    static void BeginAnew();

private:
    // The first call keeps the value that the variable has, each further one gives it back.
    using Deed = void (*)(void* variable, void*& first);
    // Nearly every file compiles this, for many types, so it is kept small.
    template <class T>
    void Add(T& variable) {
        static_assert(!std::is_const_v<T>, "a constant needs no BEGINS_ANEW");
        Add(&variable, [](void* its, void*& first) {
            T& value = *static_cast<T*>(its);
            if constexpr (std::is_copy_assignable_v<T>) {
                if (first) value = *static_cast<T*>(first);
                else first = new T(value);
            } else {
                if (first) value = T();
                else first = its;
            }
        });
    }
    static void Add(void* variable, Deed deed);

    static inline std::atomic<int> _run = 0;
};

// To be kept by what has no business in later runs. What was made before the first one stays.
class OfRun {
public:
    bool IsOver() const { return _run && _run != RunState::Run(); }

private:
    int _run = RunState::Run();
};
