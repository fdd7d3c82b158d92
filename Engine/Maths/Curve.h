#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Color.h"

// A value that goes evenly from key to key, and stays before the first and behind the last one.
template <class T>
struct KeyedValue {
    struct Key {
        float at;
        T value;
    };
    std::vector<Key> keys;  // rising

    T At(float place) const {
        if (keys.empty()) return T{};
        size_t next = 0;
        while (next < keys.size() && keys[next].at <= place) next++;
        if (next == 0 || next == keys.size()) return keys[next ? next - 1 : 0].value;
        const Key &from = keys[next - 1], &to = keys[next];
        const float share = (place - from.at) / (to.at - from.at);
        if constexpr (std::is_same_v<T, Color>) return Color::Lerp(from.value, to.value, share);
        else return Lerp(from.value, to.value, share);
    }
};

using Curve = KeyedValue<float>;     // written "0 1, 0.5 2.5, 1 0"
using Gradient = KeyedValue<Color>;  // written "0 #102040, 1 #ffe0a0"
void ReadText(std::string_view text, Curve& value);
void ReadText(std::string_view text, Gradient& value);
std::string PrintText(const Curve& value);
std::string PrintText(const Gradient& value);
