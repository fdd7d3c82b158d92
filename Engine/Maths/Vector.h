/*
 * Does the arithmetic of float vectors with two and three parts. Operators build a new vector, and
 * the compound ones assign that result to their left side. Lengths, distances and equality rest on
 * SquaredLength, which needs no root and so also works at compile time.
 */
#pragma once
#include "Numbers.h"

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vector2 operator*(float k) const { return {x * k, y * k}; }
    constexpr Vector2 operator/(float k) const { return {x / k, y / k}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    // Compares squares: 1e-10 is 1e-5 squared. Being near is not passed on, so a == b and b == c
    // don't prove a == c.
    constexpr bool operator==(Vector2 o) const { return (*this - o).SquaredLength() < 1e-10f; }

    constexpr float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
};

// A place, a way or a size in meters: x right, y up, z forward.
// Two are equal when less than a hundredth of a millimeter apart.
struct Vector3 {
    float x = 0, y = 0, z = 0;

    // Only declared here, because the struct is incomplete until its closing brace; the values
    // follow below it.
    static const Vector3 Zero, One, Right, Up, Forward;

    constexpr Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float k) const { return {x * k, y * k, z * k}; }
    // Part by part, as for scaling by a size; Dot and Cross are the other products.
    constexpr Vector3 operator*(const Vector3& o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vector3 operator/(float k) const { return {x / k, y / k, z / k}; }
    constexpr Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
    // The difference is complete before it is assigned, so `v -= v` gives zero although o is then
    // v itself.
    constexpr Vector3& operator-=(const Vector3& o) { return *this = *this - o; }
    constexpr Vector3& operator*=(float k) { return *this = *this * k; }
    constexpr bool operator==(const Vector3& o) const { return (*this - o).SquaredLength() < 1e-10f; }
    // An index other than 0 and 1 gives z; none is refused.
    float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }

    constexpr float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
    // Zero when there is next to no length to begin with.
    Vector3 Normalized() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector3{};
    }

    static constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    // The order matters: Up with Forward gives Right, and Forward with Up gives the opposite.
    static constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }
    static float Distance(const Vector3& a, const Vector3& b) { return (a - b).Length(); }
    static constexpr Vector3 Lerp(const Vector3& a, const Vector3& b, float share) {
        // A share outside 0 to 1 stops at the nearer end, so this can't be used to reach past b.
        return a + (b - a) * Clamp01(share);
    }
    static Vector3 Slerp(const Vector3& a, const Vector3& b, float share);
    static float Angle(const Vector3& a, const Vector3& b);  // in degrees
};

inline constexpr Vector3 Vector3::Zero{0, 0, 0};
inline constexpr Vector3 Vector3::One{1, 1, 1};
inline constexpr Vector3 Vector3::Right{1, 0, 0};
inline constexpr Vector3 Vector3::Up{0, 1, 0};
inline constexpr Vector3 Vector3::Forward{0, 0, 1};
