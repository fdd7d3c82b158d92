/*
 * Makes random 16-byte identifiers and converts them to and from 36 characters of hexadecimal
 * digits and dashes. The bytes are kept in the order of the text, and FromMixedBytes brings the
 * other layout into it. ReadText throws BadValue where Read gives nothing.
 */
#include "Guid.h"

#include <algorithm>
#include <random>

#include "Engine/Describe/Type.h"

static constexpr std::string_view Digits = "0123456789abcdef";

Guid Guid::Make() {
    std::random_device chance;
    Guid made;
    for (uint8_t& byte : made.bytes) byte = uint8_t(chance());
    // Marks version 4 here and the variant below: the third group of the text starts with 4, the
    // fourth with 8, 9, a or b.
    made.bytes[6] = uint8_t((made.bytes[6] & 0x0f) | 0x40);
    made.bytes[8] = uint8_t((made.bytes[8] & 0x3f) | 0x80);
    return made;
}

std::optional<Guid> Guid::Read(std::string_view text) {
    if (text.size() != 36) return {};
    Guid read;
    size_t digit = 0;
    for (size_t i = 0; i < text.size(); i++) {
        const bool dash = i == 8 || i == 13 || i == 18 || i == 23;
        // Refuses both a missing dash and one in the wrong place.
        if (dash != (text[i] == '-')) return {};
        if (dash) continue;
        const size_t value = Digits.find(char(std::tolower((unsigned char)text[i])));
        if (value == Digits.npos) return {};
        // The higher digit comes first: "8c" stores 8, then 8 * 16 + 12 = 140.
        read.bytes[digit / 2] = uint8_t(read.bytes[digit / 2] << 4 | value);
        digit++;
    }
    return read;
}

std::string Guid::Print() const {
    std::string text;
    for (size_t i = 0; i < bytes.size(); i++) {
        if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
        text += Digits[bytes[i] >> 4];
        text += Digits[bytes[i] & 15];
    }
    return text;
}

Guid Guid::FromMixedBytes(const uint8_t* bytes) {
    Guid read;
    std::copy_n(bytes, 16, read.bytes.begin());
    // 33 22 11 00 becomes 00 11 22 33; the last eight bytes keep their order.
    std::reverse(read.bytes.begin(), read.bytes.begin() + 4);
    std::reverse(read.bytes.begin() + 4, read.bytes.begin() + 6);
    std::reverse(read.bytes.begin() + 6, read.bytes.begin() + 8);
    return read;
}

void ReadText(std::string_view text, Guid& value) {
    const auto read = Guid::Read(text);
    if (read) return void(value = *read);
    const std::string quoted = "\"" + std::string(text) + "\"";
    throw BadValue(quoted + " is not 36 characters such as \"0f8fad5b-d9cb-469f-a165-70867728950e\"");
}
std::string PrintText(const Guid& value) { return value.Print(); }
