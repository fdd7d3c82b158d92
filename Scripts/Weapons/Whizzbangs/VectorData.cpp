/*
 * Packs a vector into twelve bytes for the relay and unpacks it again. Both sides use the same
 * order, x, y, z with the highest byte first, whatever the machine's own byte order.
 */
#include "VectorData.h"

#include <bit>
#include <cmath>

#include "Engine/Rooms/Relay.h"

void VectorData::Register() {
    Relay::RegisterType(Code, {[](const void* value) { return Write(*static_cast<const Vector3*>(value)); },
                                  [](const std::string& bytes, void* value) { return Read(bytes, *static_cast<Vector3*>(value)); }});
}

std::string VectorData::Write(const Vector3& vector) {
    std::string bytes;
    // The number 1 has the bits 3F800000 and is sent as 3F, 80, 00, 00.
    for (const float number : {vector.x, vector.y, vector.z})
        for (int shift = 24; shift >= 0; shift -= 8) bytes += char(std::bit_cast<uint32_t>(number) >> shift);
    return bytes;
}

bool VectorData::Read(const std::string& bytes, Vector3& vector) {
    if (bytes.size() != 12) return false;
    float numbers[3];
    for (size_t i = 0; i < 3; i++) {
        uint32_t bits = 0;
        // Without uint8_t a byte from 80 up could be negative and overwrite the bits already
        // gathered.
        for (size_t j = 0; j < 4; j++) bits = bits << 8 | uint8_t(bytes[i * 4 + j]);
        numbers[i] = std::bit_cast<float>(bits);
        // Infinity and NaN are refused, and the caller's vector stays as it was.
        if (!std::isfinite(numbers[i])) return false;
    }
    vector = {numbers[0], numbers[1], numbers[2]};
    return true;
}
