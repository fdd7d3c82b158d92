#pragma once
#include <coroutine>
#include <functional>
#include <string>

#include "Engine/Objects/Ref.h"

class Component;

// What a routine can wait for. These hold no state of a wait:
// several routines may wait for the same one, and again later.
struct NextFrame {};
struct EndOfFrame {};
struct NextPhysicsStep {};
struct Seconds {  // of game time
    float seconds;
    explicit Seconds(float seconds) : seconds(seconds) {}
};
struct RealSeconds {  // whatever the time scale
    float seconds;
    explicit RealSeconds(float seconds) : seconds(seconds) {}
};
struct Until {  // looked at once a frame
    std::function<bool()> condition;
    explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
};

// Work that takes time, written from top to bottom: a function that returns Routine and waits with co_await.
// A component starts it with Start(...), and it ends with that component. This is also the handle to it, which never
// turns empty. `co_await Other()` runs another routine as a part of this one.
class Routine {
public:
    struct promise_type;

    Routine() = default;
    Routine(const Routine& other);
    Routine(Routine&& other) noexcept;
    Routine& operator=(Routine other) noexcept;
    ~Routine() {
        if (_run) LetGo();
    }

    explicit operator bool() const { return _run; }
    bool IsRunning() const;
    // The current stretch still ends; nothing after its next wait is run.
    void Stop();

    bool operator==(const Routine& other) const = default;

private:
    friend class Component;
    friend class Routines;
    struct Run;
    explicit Routine(Run* run);
    void LetGo();
    static void Free(Run& run);

    Run* _run = nullptr;
};

// Starts, resumes and ends all routines. Game code starts them through a component.
class Routines {
public:
    // Not on an inactive object, and not as a part of a routine that was stopped: then it ends unbegun.
    static Routine Start(Component& host, Routine routine, bool allowed = true);
    static void StopAll(Component& host);

    static void BeginFrame();
    static void ResumeAfterPhysicsStep();
    static void ResumeDue();
    static void ResumeAtEndOfFrame();
    static size_t Running();

private:
    friend class Routine;
    friend struct Routine::promise_type;
    static bool IsOver(Routine::Run& run);
    static void Resume(Routine::Run& run);
    static void End(Routine::Run& run);
};

struct Routine::promise_type {
    // Arguments are taken by value (see below). The body's own object stays in memory until the routine has ended.
    promise_type() : promise_type(nullptr, 0) {}
    template <class First, class... Others>
    explicit promise_type(First& first, Others&...) : promise_type(Body(first), 0) {}

    static void* operator new(size_t size);
    static void operator delete(void*) {}  // the memory goes with the last handle
    Routine get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    std::suspend_always await_transform(NextFrame);
    std::suspend_always await_transform(EndOfFrame);
    std::suspend_always await_transform(NextPhysicsStep);
    std::suspend_always await_transform(Seconds wait);
    std::suspend_always await_transform(RealSeconds wait);
    std::suspend_always await_transform(Until wait);
    std::suspend_always await_transform(Routine other);
    // Lets other code define waits of its own: anything with a member ToWait() that gives one of the above.
    template <class W>
        requires requires(const W& wait) { wait.ToWait(); }
    std::suspend_always await_transform(const W& wait) {
        return await_transform(wait.ToWait());
    }

    Run* run = nullptr;

private:
    promise_type(const Referable* body, int);
    template <class First>
    static const Referable* Body(First& first) {
        if constexpr (std::is_base_of_v<Referable, First>) return &first;
        else return nullptr;
    }
    Keeper _body;
};

// A routine outlives the call that made it, so a reference among its arguments would soon point at nothing: take them
// by value. A lambda may be a routine only without captures, for the same reason.
template <class Argument, class Own = std::remove_cvref_t<Argument>>
constexpr bool SafeForRoutines =
    !std::is_reference_v<Argument> || std::is_base_of_v<Referable, Own> || std::is_empty_v<Own>;

template <class... Arguments>
struct std::coroutine_traits<Routine, Arguments...> {
    static_assert((SafeForRoutines<Arguments> && ...),
        "a routine takes its arguments by value, and a lambda that is one captures nothing");
    using promise_type = Routine::promise_type;
};
