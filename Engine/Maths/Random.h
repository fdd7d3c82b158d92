#pragma once
#include <concepts>
#include <cstdint>
#include <utility>
#include <vector>

#include "Vector.h"

// A sequence of chance that is the same on every machine for the same seed.
class RandomSequence {
public:
    explicit RandomSequence(uint64_t seed) { Seed(seed); }
    void Seed(uint64_t seed);

    float Share();  // 0 to 1, both included
    // Of two whole numbers one without the upper end, and an empty
    // range gives its lower end. Else a float that may be either end.
    template <class A, class B>
    auto Between(A lowest, B highest) {
        if constexpr (std::integral<A> && std::integral<B>)
            return std::common_type_t<A, B>(Whole(int64_t(lowest), int64_t(highest)));
        else return Fraction(float(lowest), float(highest));
    }
    Vector3 InSphere();  // at most 1 from the middle, all places equally likely
    template <class T>
    void Shuffle(std::vector<T>& list) {
        for (int left = int(list.size()); left > 1; left--)
            std::swap(list[size_t(left - 1)], list[size_t(Between(0, left))]);
    }

private:
    int64_t Whole(int64_t lowest, int64_t beyond);
    float Fraction(float lowest, float highest);
    uint32_t Next();
    uint64_t _state = 0;
};

// The chance that the whole game shares. Another one each time it starts, until someone gives a seed.
class Random {
public:
    static void Seed(uint64_t seed) { Shared().Seed(seed); }
    static float Share() { return Shared().Share(); }
    template <class A, class B>
    static auto Between(A lowest, B highest) {
        return Shared().Between(lowest, highest);
    }
    static Vector3 InSphere() { return Shared().InSphere(); }
    template <class T>
    static void Shuffle(std::vector<T>& list) {
        Shared().Shuffle(list);
    }

private:
    static RandomSequence& Shared();
};
