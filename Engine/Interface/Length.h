#pragma once
#include <string>
#include <string_view>

// How wide or high a widget is, in units of the screen: "64", "50%" of the room it has, "64+" at least, "480-" at most,
// "fill" all the room, or nothing: as large as what it shows.
struct Length {
    enum class Kind { Natural, Fixed, Share, AtLeast, AtMost, Fill };

    Kind kind = Kind::Natural;
    float value = 0;

    static constexpr Length Fixed(float value) { return {Kind::Fixed, value}; }
    static constexpr Length Fill() { return {Kind::Fill}; }
    bool operator==(const Length&) const = default;
};
void ReadText(std::string_view text, Length& value);
std::string PrintText(const Length& value);
