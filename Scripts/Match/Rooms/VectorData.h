#pragma once
#include <string>

#include "Engine/Maths/Vector.h"

// A place or direction as it travels between players: three numbers, their high bytes first.
class VectorData {
public:
    static constexpr uint8_t Code = 98;
    static void Register();

    static std::string Write(const Vector3& vector);
    static bool Read(const std::string& bytes, Vector3& vector);
};
