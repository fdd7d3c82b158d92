#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A number that nobody else has, as 36 characters: "8c7e...-....". Unset it is all zeros.
struct Guid {
    std::array<uint8_t, 16> bytes{};  // in the order of the text

    static Guid Make();
    static std::optional<Guid> Read(std::string_view text);
    std::string Print() const;
    // The first three groups with their lowest byte first, as some peers send them.
    static Guid FromMixedBytes(const uint8_t* bytes);

    bool IsEmpty() const { return *this == Guid(); }
    bool operator==(const Guid&) const = default;
};
void ReadText(std::string_view text, Guid& value);
std::string PrintText(const Guid& value);
