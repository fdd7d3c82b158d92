/*
 * Makes one coloured line out of a name and a message, and limits how often one person may write.
 */
#include "ChatText.h"

#include <algorithm>

#include "Engine/Interface/TextBlock.h"
#include "Engine/Text/Text.h"
#include "Engine/Text/Unseen.h"

std::string ChatText::Tidy(std::string_view message) {
    std::string line;
    while (!message.empty()) {
        const char32_t letter = Text::Take(message);
        // Line breaks and tabs become spaces instead of vanishing, so the words around them stay
        // apart.
        if (!IsUnseen(letter)) Text::Add(line, letter < ' ' || letter == 0x7f ? U' ' : letter);
    }
    return Text::Cut(Text::Trim(line), 0, Longest);
}

std::string ChatText::InColor(const Color& color, std::string_view words) {
    return "[" + PrintText(color).substr(1) + "]" + TextBlock::Plain(words);
}

std::string ChatText::Compose(
    std::string_view name, const Color& nameColor, std::string_view message, const Color& messageColor) {
    const std::string tidy = Tidy(name);
    // A name of 24 letters stays whole; one of 30 shows its first 24 and an ellipsis.
    const std::string shown = Text::Length(tidy) > LongestName ? Text::Cut(tidy, 0, LongestName) + "…" : tidy;
    return InColor(nameColor, shown + ":") + InColor(messageColor, " " + std::string(message));
}

bool WritingPace::MayWrite(double now) {
    constexpr float together = 3;
    // Each message moves _from on by 2 seconds, and it may run up to 4 ahead. At second 10 three
    // messages pass and set it to 12, 14 and 16; the fourth has to wait until second 12.
    if (_from > now + (together - 1) * Pause) return false;
    _from = std::max(_from, now) + Pause;
    return true;
}
