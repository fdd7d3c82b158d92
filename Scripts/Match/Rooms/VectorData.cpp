/*
 * Packs a Vector3 into twelve bytes and back, and gives the relay both ways under one code, with a
 * refusal for bytes that make no usable vector.
 */
#include "VectorData.h"

#include <bit>
#include <cmath>

#include "Engine/Rooms/Relay.h"

void VectorData::Register() {
    const auto read = [](const std::string& bytes) -> std::optional<Value> {
        Vector3 vector;
        return Read(bytes, vector) ? std::optional<Value>(vector) : std::nullopt;
    };
    const auto write = [](const Value& value) { return Write(value.As<Vector3>()); };
    Relay::RegisterType({Code, &TypeOf<Vector3>(), write, read});
}

std::string VectorData::Write(const Vector3& vector) {
    std::string bytes;
    for (const float number : {vector.x, vector.y, vector.z})
        for (int shift = 24; shift >= 0; shift -= 8) bytes += char(std::bit_cast<uint32_t>(number) >> shift);
    return bytes;
}

bool VectorData::Read(const std::string& bytes, Vector3& vector) {
    if (bytes.size() != 12) return false;
    float numbers[3];
    for (size_t i = 0; i < 3; i++) {
        uint32_t bits = 0;
        // A char may be negative: without the uint8_t it would be widened with ones, which would
        // overwrite the bytes read before it.
        for (size_t j = 0; j < 4; j++) bits = bits << 8 | uint8_t(bytes[i * 4 + j]);
        numbers[i] = std::bit_cast<float>(bits);
        // Four bytes can also spell infinity or NaN. The caller's vector is written only after all
        // three numbers have passed.
        if (!std::isfinite(numbers[i])) return false;
    }
    vector = {numbers[0], numbers[1], numbers[2]};
    return true;
}
