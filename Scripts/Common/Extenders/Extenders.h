#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "Engine/Drawing/Texture.h"
#include "Engine/Maths/Random.h"
#include "Engine/Maths/Vector.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Text/Text.h"

// Small things that the language and the engine lack.

enum class AxisName { x, y, z };
class VectorExtender {
public:
    static Vector3 ChangeAxis(Vector3 me, AxisName axis, float newValue);
    static Vector3 AddAxisValue(Vector3 me, AxisName axis, float addValue);
};

class IntExtender {
public:
    static bool InRange(int me, int min, int max, bool includeMin = true, bool includeMax = false) {
        return (includeMin ? me >= min : me > min) && (includeMax ? me <= max : me < max);
    }
};

class StringExtender {
public:
    static std::string CleanBBCode(std::string_view me);  // without "[...]"; empty brackets stay
    // The same of a player's name, but its number stays: "Ann[1]" is somebody else than "Ann".
    static std::string CleanName(std::string_view name);
    static std::string RemoveQuotes(const std::string& quotedString) { return Text::Replace(quotedString, "\"", ""); }
};

class DateTimeExtension {
public:
    // Seen from the server's clock.
    static bool IsThisPast(const DateTime& dateTime);
    static bool IsToday(const DateTime& dateTime);
};

class TextureExtender {
public:
    // Lays the overlay over the upper rows.
    static Texture CombineWithTexture(Texture target, const Texture& overlayTexture);
};

// A member by its name in any letter case, also in quotes, or
// by its number. Everything else is the one that counts as 0.
template <class T>
T ToEnum(const std::string& value) {
    for (const std::string& text : {value, StringExtender::RemoveQuotes(value)}) try {
            return T(ReadMember(text, MembersOf(T())));
        } catch (const BadValue&) {
        }
    return T(0);
}

template <class T>
T GetRandomElement(const std::vector<T>& list) {
    return list.empty() ? T() : list[size_t(Random::Between(0, int(list.size())))];
}

// The first one with the smallest key. A key may be absent: such an element is only taken when there is no other.
template <class T, class Selector>
T MinBy(const std::vector<T>& source, Selector selector) {
    if (source.empty()) throw BadValue("MinBy exception: source is empty");
    return *std::ranges::min_element(source, [&](const T& a, const T& b) {
        const std::optional keyOfA = selector(a), keyOfB = selector(b);
        return keyOfA && (!keyOfB || *keyOfA < *keyOfB);
    });
}
