#pragma once
#include <functional>

#include "Engine/Objects/Ref.h"
#include "Engine/Time/RunState.h"

// What a question or a request is given, to be called with its answer. It is no entry of a list: it runs even when its
// owner was destroyed meanwhile, and can still read the owner's own fields then. Until it is dropped its owner stays in
// memory, so don't keep one in a field of the owner itself.
template <class... A>
class Callback {
public:
    Callback() = default;
    template <class T, class C>
    Callback(T* owner, void (C::*method)(A...))
        : _owner(owner), _call([owner, method](A... arguments) { (owner->*method)(std::move(arguments)...); }) {}
    template <class T, class F>
        requires std::is_invocable_v<F, A...>
    Callback(T* owner, F function) : _owner(owner), _call(std::move(function)) {}
    template <class F>
        requires(std::is_invocable_v<F, A...> && !std::same_as<F, Callback>)
    Callback(F function) : _call(std::move(function)) {}

    explicit operator bool() const { return bool(_call); }
    void operator()(A... arguments) const {
        const Callback now = *this;  // the call may replace this one
        if (now._call && !now._run.IsOver()) now._call(std::move(arguments)...);
    }

private:
    Keeper _owner;
    OfRun _run;
    std::function<void(A...)> _call;
};
