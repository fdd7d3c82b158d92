#pragma once
#include "Engine/Text/Text.h"

// Compares versions of the game such as "2.4.10", number by number, as far as both go.
class Versions {
public:
    // Below 0: the first one is older. Fails with BadValue when a part is no number.
    static int Compare(const std::string& first, const std::string& second) {
        const std::vector<std::string> a = Text::Split(first, '.'), b = Text::Split(second, '.');
        for (size_t i = 0; i < std::min(a.size(), b.size()); i++)
            if (const int mine = Value(a[i]).As<int>(), other = Value(b[i]).As<int>(); mine != other)
                return mine < other ? -1 : 1;
        return 0;
    }
};
