/*
 * Reduces a name to a key that is equal for names the eye can't tell apart; Room::CallByName
 * compares these keys to number such players.
 */
#include "LookAlikes.h"

#include <clocale>
#include <cwctype>
#include <string_view>

#include "Engine/Text/Text.h"
#include "Engine/Text/Unseen.h"

static char32_t OneForAll(char32_t letter) {
    // Both strings go together by position. "Bill" and "Bi11" both end as "biii".
    constexpr std::u32string_view alike = U"авекмнорстухзіјѕ0l1|", ones = U"abekmhopctyx3ijsoiii";
    const size_t found = alike.find(letter);
    return found == alike.npos ? letter : ones[found];
}

std::string AsSeen(const std::string& name) {
    constexpr int mostShown = 16;  // letters, where there is least room
    static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    const std::string lower = Text::ToLower(Text::Trim(name));
    std::string seen;
    int shown = 0;
    for (std::string_view left = lower; !left.empty() && shown < mostShown;) {
        const char32_t letter = OneForAll(Text::Take(left));
        if (IsUnseen(letter)) continue;
        if (iswalnum_l(wint_t(letter), letters)) Text::Add(seen, letter);
        // Behind the first letter a sign takes up room too, though it isn't added; signs before it
        // don't count.
        shown += !seen.empty();
    }
    return seen.empty() ? lower : seen;  // some are called "***"
}
