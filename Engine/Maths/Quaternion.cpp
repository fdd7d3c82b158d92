/*
 * Makes, mixes and reads rotations held as quaternions. A quaternion and its negative are the same
 * rotation, which Slerp and Angle allow for. Results that rounding may have stretched are
 * normalized before they are returned.
 */
#include "Quaternion.h"

namespace {
    // Single precision leaves a trace behind the fourth decimal; whoever set 90 wants to read 90.
    float ReadBack(double radians) {
        // An angle of 89.99998 is within 0.00005 of 90 and becomes 90, while 89.9997 stays.
        // Negative angles then move up a turn: -90 reads as 270.
        double degrees = radians * 57.29577951308232;
        if (const double clean = std::nearbyint(degrees * 1000) / 1000; std::abs(clean - degrees) < 5e-5)
            degrees = clean;
        if (degrees < 0) degrees += 360;
        return degrees >= 360 ? 0 : float(degrees);
    }
}

// The right one acts first: around z, then x, then y. EulerAngles relies on this order.
Quaternion Quaternion::Euler(float x, float y, float z) {
    return About(Vector3::Up, y) * About(Vector3::Right, x) * About(Vector3::Forward, z);
}

Quaternion Quaternion::About(const Vector3& axis, float degrees) {
    const Vector3 unit = axis.Normalized();
    const double half = degrees / 57.29577951308232 / 2;
    const float sine = float(std::sin(half));
    return {unit.x * sine, unit.y * sine, unit.z * sine, float(std::cos(half))};
}

// Builds three axes at right angles and turns them into a quaternion. The branches choose a part
// that is large enough to divide by: without a turn the trace is 3, s is 4 and w is 1.
Quaternion Quaternion::Look(const Vector3& forward, const Vector3& up) {
    const Vector3 z = forward.Normalized();
    if (z == Vector3::Zero) return Identity;
    Vector3 x = Vector3::Cross(up, z).Normalized();
    // `up` lies along the view, so their cross product is nothing. Another direction that can't be
    // parallel to z stands in for it.
    if (x == Vector3::Zero)
        x = Vector3::Cross(std::abs(z.y) > 0.5f ? Vector3::Forward * -z.y : Vector3::Up, z).Normalized();
    const Vector3 y = Vector3::Cross(z, x);

    const float trace = x.x + y.y + z.z;
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return Quaternion{(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4}.Normalized();
    }
    if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        return Quaternion{s / 4, (x.y + y.x) / s, (z.x + x.z) / s, (y.z - z.y) / s}.Normalized();
    }
    if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        return Quaternion{(x.y + y.x) / s, s / 4, (y.z + z.y) / s, (z.x - x.z) / s}.Normalized();
    }
    const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
    return Quaternion{(z.x + x.z) / s, (y.z + z.y) / s, s / 4, (x.y - y.x) / s}.Normalized();
}

Quaternion Quaternion::FromTo(const Vector3& from, const Vector3& to) {
    const Vector3 a = from.Normalized(), b = to.Normalized();
    const float dot = Vector3::Dot(a, b);
    // For opposite directions the formula below would come close to 0 in all four parts. Any axis
    // at a right angle serves for the half turn; Up is used when `a` lies along Right itself.
    if (dot < -0.99999f) {
        const Vector3 side = Vector3::Cross(Vector3::Right, a);
        return About(side.Length() > 1e-3f ? side : Vector3::Up, 180);
    }
    const Vector3 axis = Vector3::Cross(a, b);
    // Normalizing halves the angle: at 90 degrees the axis has length 1 and w is 1, so both become
    // 0.7071, the sine and cosine of 45.
    return Quaternion{axis.x, axis.y, axis.z, 1 + dot}.Normalized();
}

Quaternion Quaternion::Slerp(const Quaternion& a, const Quaternion& b, float share) {
    share = Clamp01(share);
    float dot = Dot(a, b);
    // Turning the sign of b takes the shorter of the two ways.
    const float side = dot < 0 ? -1.f : 1.f;
    dot *= side;
    float first = 1 - share, second = share;
    // Nearer than this the sine approaches 0, and the plain shares are close enough.
    if (dot < 0.9995f) {
        const float angle = std::acos(dot), sine = std::sin(angle);
        first = std::sin(first * angle) / sine;
        second = std::sin(second * angle) / sine;
    }
    second *= side;
    const auto mix = [&](float one, float other) { return one * first + other * second; };
    return Quaternion{mix(a.x, b.x), mix(a.y, b.y), mix(a.z, b.z), mix(a.w, b.w)}.Normalized();
}

Quaternion Quaternion::Toward(const Quaternion& from, const Quaternion& to, float mostDegrees) {
    const float angle = Angle(from, to);
    // Slerp limits the share to 1, so it doesn't overshoot: 30 of 90 degrees is a third, 120 of 90
    // arrives.
    return angle == 0 ? to : Slerp(from, to, mostDegrees / angle);
}

float Quaternion::Angle(const Quaternion& a, const Quaternion& b) {
    const float dot = std::abs(Dot(a, b));
    // Less than about 0.16 degrees counts as 0, so Toward then arrives at its goal.
    return dot > 0.999999f ? 0 : 2 * std::acos(Clamp(dot, 0.f, 1.f)) * Degrees;
}

Quaternion Quaternion::Normalized() const {
    const float length = std::sqrt(Dot(*this, *this));
    return length > 1e-10f ? Quaternion{x / length, y / length, z / length, w / length} : Identity;
}

Vector3 Quaternion::EulerAngles() const {
    const double x = this->x, y = this->y, z = this->z, w = this->w, k = 2 / (x * x + y * y + z * z + w * w);
    const double bow = -k * (y * z - w * x);
    const double a = k * (x * y + w * z);
    const double b = 1 - k * (x * x + z * z);
    const double level = std::sqrt(a * a + b * b);
    const float up = ReadBack(std::atan2(bow, level));
    // Looking straight up or down, y and z turn around the same line; the whole turn goes to y,
    // and z is 0.
    if (level < 1e-6) return {up, ReadBack(std::atan2(-k * (x * z - w * y), 1 - k * (y * y + z * z))), 0};
    const float aside = ReadBack(std::atan2(k * (x * z + w * y), 1 - k * (x * x + y * y)));
    return {up, aside, ReadBack(std::atan2(a, b))};
}
