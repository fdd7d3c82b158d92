#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>

class Referable;

// Tells references whether what they point at still lives. Marks are never freed, so a reference may outlast anything.
struct LifeMark {
    std::atomic<uint32_t> generation = 1;
    Referable* owner = nullptr;
};

// What Ref can point at: scene objects and components.
class Referable {
public:
    Referable();
    virtual ~Referable();
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

    bool IsAlive() const { return _life->generation.load(std::memory_order_relaxed) == _generation; }

protected:
    // From here on every reference reads none. The memory stays until no code of it runs and nobody keeps it.
    void Die();

private:
    template <class T>
    friend class Ref;
    friend class Keeper;
    friend class Burial;
    friend class Copying;

    Referable* _twin = nullptr;  // while this is being copied: its copy
    LifeMark* _life;
    uint32_t _generation;
    std::atomic<int> _keepers = 0;
};

// Stands for a type, which may be declared only. Its address tells types apart, also those of one name in two files.
struct TypeMark {
    const char* signature;     // of a function that has the type as its T
    std::string Name() const;  // "ItemPerks.Perk"
};
template <class T>
constexpr const char* SignatureWith() {
    return __PRETTY_FUNCTION__;
}
template <class T>
inline constexpr TypeMark MarkOf{SignatureWith<T>()};

[[noreturn]] void FailAbsent(const TypeMark& what);

// Points at a scene object, a component or an interface of one, and reads none once that is destroyed.
// Using it then is an ordinary error.
template <class T>
class Ref {
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (target) Point(target, *static_cast<const Referable*>(target));
    }
    // For interfaces: `target` is a face of `whole`.
    Ref(T* target, const Referable& whole) { Point(target, whole); }
    template <class U>
        requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
    Ref(const Ref<U>& other) : _target(other._target), _life(other._life), _generation(other._generation) {}

    T* Get() const {
        return _life && _life->generation.load(std::memory_order_relaxed) == _generation ? _target : nullptr;
    }
    explicit operator bool() const { return Get(); }
    T* operator->() const {
        T* target = Get();
        if (!target) [[unlikely]]
            FailAbsent(MarkOf<T>);
        return target;
    }
    T& operator*() const { return *operator->(); }

    // The object or component that the target belongs to; none once it is destroyed.
    Referable* Whole() const { return Get() ? _life->owner : nullptr; }

    // Whatever is destroyed equals none.
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.Get(); }

    // Tells targets apart for as long as the program runs, also destroyed ones: for keys of tables.
    friend bool SameTarget(const Ref& a, const Ref& b) { return a._life == b._life && a._generation == b._generation; }
    friend bool TargetBefore(const Ref& a, const Ref& b) {
        return a._life != b._life ? std::less<>()(a._life, b._life) : a._generation < b._generation;
    }

private:
    template <class U>
    friend class Ref;

    void Point(T* target, const Referable& whole) {
        _target = target;
        _life = whole._life;
        _generation = whole._generation;
    }

    T* _target = nullptr;
    const LifeMark* _life = nullptr;
    uint32_t _generation = 0;
};

// Orders references by what they were made to point at: std::map<Ref<Label>, Routine, ByTarget>.
struct ByTarget {
    template <class T>
    bool operator()(const Ref<T>& a, const Ref<T>& b) const {
        return TargetBefore(a, b);
    }
};

// Holds the memory of something that may be destroyed meanwhile, so that a callback can still read its owner's fields.
class Keeper {
public:
    Keeper() = default;
    Keeper(const Referable* kept) : _kept(kept) { Add(1); }
    Keeper(const Keeper& other) : _kept(other._kept) { Add(1); }
    Keeper(Keeper&& other) noexcept : _kept(std::exchange(other._kept, nullptr)) {}
    Keeper& operator=(Keeper other) noexcept {
        std::swap(_kept, other._kept);
        return *this;
    }
    ~Keeper() { Add(-1); }

private:
    void Add(int count) const {
        if (_kept) const_cast<Referable*>(_kept)->_keepers.fetch_add(count, std::memory_order_acq_rel);
    }
    const Referable* _kept = nullptr;
};

// Where destroyed things wait until nothing of them runs any more.
class Burial {
public:
    static void Take(Referable* dead);
    // Frees what nobody keeps. Only for moments when no code of the game is running.
    static void Clear();
};
