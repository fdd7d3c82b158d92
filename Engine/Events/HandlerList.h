#pragma once
#include <algorithm>
#include <atomic>
#include <cstring>
#include <functional>
#include <memory>
#include <typeinfo>
#include <vector>

#include "Engine/Objects/Ref.h"
#include "Engine/Time/RunState.h"

// Something to call. Two are equal when they call the same method of the same target, or the same function; pieces of
// code too, if they have taken along the same pointers. Code that took along anything else equals only its copies: add
// it once, or clear the list first. One that belongs to an owner is silent once that owner is destroyed.
template <class... A>
class Handler {
public:
    Handler(void (*function)(A...)) : _call(function) { Sign(function); }
    template <class T, class C>
    Handler(T* owner, void (C::*method)(A...))
        : _owner(owner), _owned(true), _call([owner, method](A... arguments) { (owner->*method)(arguments...); }) {
        Sign(method);
    }
    template <class T, class F>
        requires std::is_invocable_v<F, A...>
    Handler(T* owner, F function) : _owner(owner), _owned(true), _call(function) {
        SignCode(function);
    }
    template <class F>
        requires(std::is_invocable_v<F, A...> && !std::is_pointer_v<F> && !std::same_as<F, Handler>)
    Handler(F function) : _call(function) {
        SignCode(function);
    }

    bool IsSilent() const { return (_owned && !_owner) || _run.IsOver(); }
    void operator()(A... arguments) const {
        if (!IsSilent()) _call(arguments...);
    }
    bool operator==(const Handler& other) const {
        return *_type == *other._type && SameTarget(_owner, other._owner) &&
            !std::memcmp(_signature, other._signature, sizeof _signature);
    }

private:
    template <class M>
    void Sign(M method) {
        static_assert(sizeof method <= sizeof _signature);
        std::memcpy(_signature, &method, sizeof method);
        _type = &typeid(M);
    }

    template <class F>
    void SignCode(const F& code) {
        static std::atomic<uint64_t> made = 0;
        _type = &typeid(F);
        if constexpr (std::is_empty_v<F>) return;
        else if constexpr (std::has_unique_object_representations_v<F> && sizeof code <= sizeof _signature)
            std::memcpy(_signature, &code, sizeof code);
        else {
            const uint64_t number = ++made;
            std::memcpy(_signature, &number, sizeof number);
        }
    }

    Ref<const Referable> _owner;
    bool _owned = false;
    OfRun _run;
    std::function<void(A...)> _call;
    const std::type_info* _type = nullptr;
    char _signature[2 * sizeof(void*)] = {};
};

// Whom to tell of something, in the order in which they came. Who is added twice is told twice; removing takes the last
// equal one. Any thread may add and remove: both swap the whole list at once, and telling walks the list that it began
// with. A handler that fails ends the round, and its error reaches whoever told.
template <class... A>
class HandlerList {
public:
    void Add(Handler<A...> handler) {
        Change([&](auto& handlers) { handlers.push_back(handler); });
    }
    void Remove(const Handler<A...>& handler) {
        Change([&](auto& handlers) {
            for (size_t i = handlers.size(); i-- > 0;)
                if (handlers[i] == handler) return void(handlers.erase(handlers.begin() + long(i)));
        });
    }
    void Clear() { _handlers.store(nullptr); }

    void operator()(A... arguments) const {
        if (const auto handlers = _handlers.load())
            for (const auto& handler : *handlers) handler(arguments...);
    }
    size_t Count() const {  // who would hear of it
        const auto handlers = _handlers.load();
        if (!handlers) return 0;
        return size_t(std::ranges::count_if(*handlers, [](const auto& handler) { return !handler.IsSilent(); }));
    }

private:
    using Handlers = std::vector<Handler<A...>>;

    template <class F>
    void Change(F change) {
        auto before = _handlers.load();
        while (true) {
            auto after = before ? std::make_shared<Handlers>(*before) : std::make_shared<Handlers>();
            change(*after);
            std::erase_if(*after, [](const auto& handler) { return handler.IsSilent(); });
            if (_handlers.compare_exchange_weak(before, std::move(after))) return;
        }
    }

    std::atomic<std::shared_ptr<const Handlers>> _handlers;  // none as long as nobody was added
};
