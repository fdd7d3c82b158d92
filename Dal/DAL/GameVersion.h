#pragma once
#include <string>

namespace DAL {
    // What games tell each other of themselves. Only those with the same
    // number meet in matches; the date says which of two is the older one.
    struct GameVersion {
        std::string Number;  // of all that games share in a match: "4F02A9"
        std::string Date;    // when it was made, in UTC: "2026-12-29T14:05". Empty when nobody knows

        // What is no version has no number: anybody may have written it.
        static GameVersion Read(const std::string& text);
        std::string Print() const;
        std::string Title() const;  // for people: "4F02A9, 2026-12-29 14:05"

        bool IsOlderThan(const GameVersion& other) const;  // for sure
    };
}
