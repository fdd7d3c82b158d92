#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Describe/Value.h"

// What texts need that bytes don't: texts are UTF-8, and people count characters.
class Text {
public:
    static size_t Length(std::string_view text);  // in characters
    static std::string Cut(std::string_view text, size_t from, size_t count = std::string::npos);
    // Takes the next character off. Bytes that are no UTF-8 count as characters of their own.
    static char32_t Take(std::string_view& text);
    static void Add(std::string& text, char32_t character);
    static std::string ToLower(std::string_view text);  // also Cyrillic
    static std::string ToUpper(std::string_view text);
    static bool EqualsIgnoringCase(std::string_view a, std::string_view b) { return ToLower(a) == ToLower(b); }

    static std::string Trim(std::string_view text);
    static bool IsBlank(std::string_view text) { return Trim(text).empty(); }
    static std::vector<std::string> Split(std::string_view text, char between);
    static std::string Join(const std::vector<std::string>& parts, std::string_view between);
    static std::string Replace(std::string_view text, std::string_view what, std::string_view with);

    static std::string Grouped(int64_t number);  // "12 480", as people read it

    // Puts values into "{0}", "{0:00}" or "{2:D3}", and a form that fits the number into "{0|coin|coins}". Braces that
    // mean nothing stay; it never fails.
    template <class... Values>
    static std::string Format(std::string_view format, const Values&... values) {
        return FormatList(format, {Value(values)...});
    }
    static std::string FormatList(std::string_view format, const std::vector<Value>& values);
};
