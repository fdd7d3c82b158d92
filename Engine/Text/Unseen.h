#pragma once
#include <algorithm>
#include <utility>

// Marks that take no room or turn the direction of a text: with them it could look like another one.
inline bool IsUnseen(char32_t letter) {
    constexpr std::pair<char32_t, char32_t> unseen[] = {{0x80, 0x9f}, {0xad, 0xad}, {0x61c, 0x61c}, {0x200b, 0x200f},
        {0x2028, 0x202e}, {0x2060, 0x206f}, {0xfeff, 0xfeff}, {0xfff9, 0xfffb}, {0xe0000, 0xe0fff}};
    const auto holdsIt = [letter](const auto& range) { return letter >= range.first && letter <= range.second; };
    return std::ranges::any_of(unseen, holdsIt);
}
