#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "Engine/Maths/Random.h"

// One item by chance, the more likely the more it weighs; the default of T when there is none to take.
template <class T>
T GetWeightedRandomItem(
    const std::vector<T>& items, const std::function<int(const T&)>& weightFunc, const std::vector<T>& excluded = {}) {
    T result{};
    int total = 0;
    for (const T& item : items) {
        if (std::ranges::count(excluded, item)) continue;
        const int sum = total + weightFunc(item);
        if (Random::Between(0, sum) >= total) result = item;
        total = sum;
    }
    return result;
}
