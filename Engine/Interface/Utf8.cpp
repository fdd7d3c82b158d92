/*
 * Reads, writes, shortens and counts UTF-8 text by the leading bits of its bytes.
 */
#include "Utf8.h"

#include <algorithm>

char32_t Utf8::Take(std::string_view& text) {
    // Zero past the end, so a character that is cut off doesn't read beyond the text.
    const auto byte = [&](size_t i) { return i < text.size() ? (unsigned char)text[i] : 0u; };
    const unsigned first = byte(0);
    const size_t length = first >= 0xf0 ? 4 : first >= 0xe0 ? 3 : first >= 0xc0 ? 2 : 1;
    // For 0xc3 0xa9 the length is 2: 0xc3 & 0x1f leaves 3, and 3 << 6 | 0x29 gives 0xe9.
    char32_t code = length == 1 ? first : first & (0x7f >> length);
    for (size_t i = 1; i < length; i++) code = code << 6 | (byte(i) & 0x3f);
    text.remove_prefix(std::min(length, text.size()));
    return code;
}

void Utf8::Append(std::string& text, char32_t code) {
    if (code < 0x80) return text.push_back(char(code));
    const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    // The first byte carries the length in its upper bits: 0xe9 needs one more byte, so 0xc0 | 3
    // gives 0xc3, and 0xa9 follows.
    text += char((0xff00 >> (more + 1) & 0xff) | code >> 6 * more);
    for (int i = more - 1; i >= 0; i--) text += char(0x80 | (code >> 6 * i & 0x3f));
}

static bool Continues(char c) { return (c & 0xc0) == 0x80; }

void Utf8::RemoveLast(std::string& text) {
    while (!text.empty() && Continues(text.back())) text.pop_back();
    if (!text.empty()) text.pop_back();
}

size_t Utf8::Length(std::string_view text) {
    return size_t(std::ranges::count_if(text, [](char c) { return !Continues(c); }));
}
