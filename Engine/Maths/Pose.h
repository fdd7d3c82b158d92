#pragma once
#include "Quaternion.h"

// Where something is, how it is turned and how large it is.
// `parent * child` is the child's pose seen from outside the parent.
struct Pose {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale = Vector3::One;

    constexpr bool operator==(const Pose&) const = default;
    constexpr Vector3 Point(const Vector3& local) const { return position + rotation * (scale * local); }
    constexpr Pose operator*(const Pose& child) const {
        return {Point(child.position), rotation * child.rotation, scale * child.scale};
    }

    constexpr Vector3 PointFromOutside(const Vector3& world) const {
        const Vector3 way = rotation.Inverse() * (world - position);
        return {scale.x ? way.x / scale.x : 0, scale.y ? way.y / scale.y : 0, scale.z ? way.z / scale.z : 0};
    }
};
