#pragma once
#include "Vector.h"

// A rotation. Euler degrees turn about z, then x, then y: y turns to the right, x bows forward, z leans to the left.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static const Quaternion Identity;
    static Quaternion Euler(float x, float y, float z);
    static Quaternion Euler(const Vector3& degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
    static Quaternion About(const Vector3& axis, float degrees);
    // Turns +z to where `forward` points; none when that has no length.
    static Quaternion Look(const Vector3& forward, const Vector3& up = Vector3::Up);
    static Quaternion FromTo(const Vector3& from, const Vector3& to);
    static Quaternion Slerp(const Quaternion& a, const Quaternion& b, float share);
    static Quaternion Toward(const Quaternion& from, const Quaternion& to, float mostDegrees);
    static float Angle(const Quaternion& a, const Quaternion& b);  // in degrees
    static constexpr float Dot(const Quaternion& a, const Quaternion& b) {
        return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    }

    // The right one turns first.
    constexpr Quaternion operator*(const Quaternion& o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vector3 operator*(const Vector3& v) const {
        const Vector3 axis{x, y, z}, across = Vector3::Cross(axis, v) * 2;
        return v + across * w + Vector3::Cross(axis, across);
    }
    constexpr bool operator==(const Quaternion& o) const { return Dot(*this, o) > 0.999999f; }

    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;
    Vector3 EulerAngles() const;  // each in [0, 360)
};

inline constexpr Quaternion Quaternion::Identity{0, 0, 0, 1};
