/*
 * Handles UTF-8 text by characters instead of bytes, and fills values into formats. Take decodes
 * one character and Add encodes one; Cut and the changes of case are built on them. FormatList
 * looks for braces and hands what is inside to FormatNumber, FormFor or the value's own text. The
 * one thing kept between calls is the locale for upper and lower case.
 */
#include "Text.h"

#include <algorithm>
#include <charconv>
#include <clocale>
#include <cmath>
#include <cwctype>

namespace {
    bool IsContinuation(char c) { return (uint8_t(c) & 0xC0) == 0x80; }

    // The letters of all languages, whatever language the system speaks.
    locale_t Letters() {
        // Opened at the first use and kept until the program ends.
        static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
        return letters;
    }

    template <class Change>
    std::string Each(std::string_view text, Change change) {
        std::string changed;
        changed.reserve(text.size());
        while (!text.empty()) {
            const char first = text[0];
            const size_t before = text.size();
            const char32_t character = Text::Take(text);
            // A real character from 0x80 on takes at least two bytes, so one byte means that Take
            // met a broken one. Encoding it would turn the byte E9 into the letter é.
            if (character >= 0x80 && before - text.size() == 1) changed += first;  // no UTF-8: stays as it is
            else Text::Add(changed, change(character));
        }
        return changed;
    }

    // "00" is at least two digits, "0.0" exactly one decimal,
    // "0.##" at most two, "D3" a whole number of at least three.
    std::string FormatNumber(double number, std::string_view pattern) {
        constexpr size_t mostDigits = 99;  // patterns come from outside, too
        size_t whole = 0, least = 0, most = 0;
        if (pattern.starts_with('D') || pattern.starts_with('d')) {
            // Without digits behind the D, whole stays 0 and nothing is filled up.
            std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), whole);
        } else {
            const size_t point = std::min(pattern.find('.'), pattern.size());
            whole = size_t(std::ranges::count(pattern.substr(0, point), '0'));
            if (point < pattern.size()) {
                // "0.0#" gives least 1 and most 2: the second decimal is shown only if it isn't
                // zero.
                least = size_t(std::ranges::count(pattern.substr(point), '0'));
                most = pattern.size() - point - 1;
            }
        }
        whole = std::min(whole, mostDigits);
        most = std::min<size_t>(most, 15);
        const double scale = std::pow(10., double(most));
        // Halves go away from zero here, as people write it.
        const double rounded = std::round(std::abs(number) * scale) / scale;
        // The largest double has 309 digits before the point; with the point and 15 decimals that
        // is 325.
        char digits[400];
        char* const beyond = digits + sizeof digits;
        std::string text(digits, std::to_chars(digits, beyond, rounded, std::chars_format::fixed, int(most)).ptr);
        // For "0.##", "1.50" loses one zero, and "2.00" both zeros and then its point.
        const size_t point = std::min(text.find('.'), text.size());
        while (text.size() > point + 1 + least && text.back() == '0') text.pop_back();
        if (text.ends_with('.')) text.pop_back();
        // 7 with "00" has its point at 1, so one zero goes in front.
        if (point < whole) text.insert(0, whole - point, '0');
        // The minus is left out when nothing but zero remains: -0.3 with "0" is "0", not "-0".
        return (number < 0 && rounded != 0 ? "-" : "") + text;
    }
}

// The text must not be empty. The top bits of the first byte tell the length, and its lower bits
// begin the character: C3 A9 is 3 * 64 + 41 = 233, é.
char32_t Text::Take(std::string_view& text) {
    const auto first = uint8_t(text[0]);
    const size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 1;
    char32_t character = length == 1 ? first : first & (0x7F >> length);
    for (size_t i = 1; i < length; i++) {
        // Takes off just the first byte of a broken sequence, so that the next call starts right
        // behind it and swallows no good character.
        if (i >= text.size() || !IsContinuation(text[i])) {
            text.remove_prefix(1);
            return first;
        }
        character = character << 6 | (uint8_t(text[i]) & 0x3F);
    }
    text.remove_prefix(length);
    return character;
}

void Text::Add(std::string& text, char32_t c) {
    if (c < 0x80) return void(text += char(c));
    // The first byte says how many follow; each of them has 6 bits.
    constexpr char32_t marks[] = {0, 0xC0, 0xE0, 0xF0};
    int left = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    // U+0439 needs one more byte: C0 with 10 gives D0, then 80 with 39 gives B9.
    text += char(marks[left] | c >> 6 * left);
    while (left-- > 0) text += char(0x80 | (c >> 6 * left & 0x3F));
}

size_t Text::Length(std::string_view text) {
    return size_t(std::ranges::count_if(text, [](char c) { return !IsContinuation(c); }));
}

std::string Text::Cut(std::string_view text, size_t from, size_t count) {
    const auto skip = [](std::string_view rest, size_t characters) {
        while (characters-- && !rest.empty()) Text::Take(rest);
        return rest;
    };
    // Skips to the start, then skips count more; the difference in length is the piece in bytes.
    // Past the end, both stop and the piece is shorter or empty.
    const std::string_view rest = skip(text, from);
    return std::string(rest.substr(0, rest.size() - skip(rest, count).size()));
}

std::string Text::ToLower(std::string_view text) {
    return Each(text, [](char32_t c) { return char32_t(towlower_l(c, Letters())); });
}
std::string Text::ToUpper(std::string_view text) {
    return Each(text, [](char32_t c) { return char32_t(towupper_l(c, Letters())); });
}

std::string Text::Trim(std::string_view text) {
    // The cast matters: where char is signed, the bytes of non-English letters are negative and
    // would be cut off as blanks.
    const auto isBlank = [](char c) { return uint8_t(c) <= ' '; };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return std::string(text);
}

std::vector<std::string> Text::Split(std::string_view text, char between) {
    std::vector<std::string> parts;
    // Reaching the size itself still adds a part, so "a,b," has an empty third one, and an empty
    // text gives one empty part. FormFor relies on there being at least one.
    for (size_t from = 0; from <= text.size();) {
        const size_t to = std::min(text.find(between, from), text.size());
        parts.emplace_back(text.substr(from, to - from));
        from = to + 1;
    }
    return parts;
}

std::string Text::Join(const std::vector<std::string>& parts, std::string_view between) {
    std::string text;
    // Compares addresses, not contents, so that a later part equal to the first still gets its
    // separator.
    for (const std::string& part : parts) (text += &part == parts.data() ? std::string_view() : between) += part;
    return text;
}

std::string Text::Replace(std::string_view text, std::string_view what, std::string_view with) {
    std::string replaced;
    // Goes on behind each find, so inserted text is not searched again. An empty search text
    // changes nothing.
    for (size_t at; !what.empty() && (at = text.find(what)) != text.npos; text.remove_prefix(at + what.size()))
        (replaced += text.substr(0, at)) += with;
    return replaced += text;
}

std::string Text::Grouped(int64_t number) {
    std::string text = std::to_string(number);
    const size_t first = number < 0 ? 1 : 0;  // behind the minus
    // Works from the end: 1234567 becomes "1234 567", then "1 234 567". With a minus the limit
    // moves by one, so -123 stays whole.
    for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, " ");
    return text;
}

// Where there are three forms, the last digit decides, but for 11 to 19.
static std::string FormFor(const Value& value, std::string_view forms) {
    const std::vector<std::string> all = Text::Split(forms, '|');
    double number;
    if (!value.ToNumber(number)) return all.back();
    const auto count = int64_t(std::abs(number));
    // With three forms, 21 takes the first, 22 the second, and 12 counts as 0 and takes the last.
    // With two forms, 21 takes the last.
    const int64_t decides = all.size() < 3 ? count : count / 10 % 10 == 1 ? 0 : count % 10;
    return decides == 1 ? all.front() : decides >= 2 && decides <= 4 && all.size() > 2 ? all[1] : all.back();
}

std::string Text::FormatList(std::string_view format, const std::vector<Value>& values) {
    std::string text;
    while (!format.empty()) {
        const size_t open = std::min(format.find('{'), format.size());
        text += format.substr(0, open);
        format.remove_prefix(open);
        // Searches behind the opening brace. If another one opens first, inside stays empty and
        // this brace is printed, so "{{0}" gives a brace and then the value.
        const size_t close = format.find_first_of("{}", 1);
        if (close == format.npos) return text += format;

        size_t number = 0;
        const std::string_view inside = format[close] == '}' ? format.substr(1, close - 1) : "";
        const auto [end, error] = std::from_chars(inside.data(), inside.data() + inside.size(), number);
        // The number ends at the first character that is no digit; the rest must be empty or start
        // with a colon or a bar.
        const std::string_view pattern = inside.substr(size_t(end - inside.data()));
        const bool isPattern = pattern.empty() || pattern[0] == ':' || pattern[0] == '|';
        if (inside.empty() || error != std::errc() || number >= values.size() || !isPattern) {
            // Moves on by this one brace, so that the rest is looked through as usual; "{x}" comes
            // out unchanged.
            text += '{';
            format.remove_prefix(1);
            continue;
        }
        double value;
        if (pattern.starts_with('|')) text += FormFor(values[number], pattern.substr(1));
        else if (pattern.size() > 1 && values[number].ToNumber(value)) text += FormatNumber(value, pattern.substr(1));
        else text += values[number].Text();
        // The two are the braces. The value went straight into the result, so braces within it are
        // not filled in.
        format.remove_prefix(inside.size() + 2);
    }
    return text;
}
