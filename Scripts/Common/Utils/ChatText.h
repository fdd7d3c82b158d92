#pragma once
#include <string>
#include <string_view>

#include "Engine/Maths/Color.h"

// What people write to each other, wherever they do. They may write
// anything: it comes out as one short line that is shown as it stands.
class ChatText {
public:
    static constexpr size_t Longest = 150, LongestName = 24;  // letters; no honest game has more

    static std::string Tidy(std::string_view message);
    // "Name: message" for a label, which colors nothing by itself.
    static std::string Compose(
        std::string_view name, const Color& nameColor, std::string_view message, const Color& messageColor);
    static std::string InColor(const Color& color, std::string_view words);
};

// Nobody writes faster than others read. What was written in time may
// arrive together over a bad line, so a few may follow each other.
class WritingPace {
public:
    static constexpr float Pause = 2;  // seconds between two messages of the same person

    bool MayWrite(double now);  // counts as written when he may

private:
    double _from = 0;  // when he has kept all pauses
};
