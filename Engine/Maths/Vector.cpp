/*
 * Measures the angle between two vectors and blends them along the arc, direction and length
 * apart.
 */
#include "Vector.h"

float Vector3::Angle(const Vector3& a, const Vector3& b) {
    const float lengths = std::sqrt(a.SquaredLength() * b.SquaredLength());
    // Rounding can push the cosine just past 1, where acos gives no number.
    return lengths < 1e-15f ? 0 : std::acos(Clamp(Dot(a, b) / lengths, -1.f, 1.f)) * Degrees;
}

Vector3 Vector3::Slerp(const Vector3& a, const Vector3& b, float share) {
    share = Clamp01(share);
    const float from = a.Length(), to = b.Length();
    const float angle = Angle(a, b) / Degrees, sine = std::sin(angle);
    // Near 0 or 180 degrees the sine is too small to divide by, so the blend goes straight.
    if (from <= 1e-5f || to <= 1e-5f || sine < 1e-5f) return Lerp(a, b, share);

    const Vector3 way = a / from * (std::sin((1 - share) * angle) / sine) + b / to * (std::sin(share * angle) / sine);
    return way * (from + (to - from) * share);
}
