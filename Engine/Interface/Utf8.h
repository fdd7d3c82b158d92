#pragma once
#include <string>
#include <string_view>

// Texts character by character.
struct Utf8 {
    // Takes the first one off. What is no such text is taken byte by byte.
    static char32_t Take(std::string_view& text);
    static void Append(std::string& text, char32_t code);
    static void RemoveLast(std::string& text);
    static size_t Length(std::string_view text);
};
