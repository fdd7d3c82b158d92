/*
 * Makes a view of a camera, and from it the matrix for drawing, the test of what can be seen and
 * two measures for the choice of detail. Matrix and test work along the camera's own axes, as
 * distances from the eye. An orthographicSize above 0 is half the picture's height in meters and
 * means a parallel look, for which the methods use another formula.
 */
#include "View.h"

#include "Engine/Drawing/Camera.h"

View View::From(const Camera& camera, int width, int height) {
    const Pose& pose = camera.Object()->WorldPose();
    return {pose.position, pose.rotation, camera.FieldOfView(), camera.orthographicSize, float(width) / float(height),
        camera.nearPlane, camera.farPlane, height, camera.layers};
}

static constexpr float usual = 0.55f;  // slope of an eye without a scope

float View::Nearness() const {
    // At 20 degrees the slope is 0.176, so a distance counts 0.32 times; a view wider than usual
    // stays at 1.
    return orthographicSize > 0 ? 1 : std::min(1.f, std::tan(fieldOfView / 2 / Degrees) / usual);
}

float View::SeemsAway(float meters) const {
    const float halfHeight = orthographicSize > 0 ? orthographicSize : meters * std::tan(fieldOfView / 2 / Degrees);
    // At 58 degrees, 100 meters in a picture 450 pixels high seem about 202: half the pixels count
    // like twice the distance.
    return halfHeight / usual * 900 / float(height);
}

Ogre::Matrix4 View::ToPicture() const {
    const Vector3 x = turn * Vector3::Right, y = turn * Vector3::Up, z = turn * Vector3::Forward;
    const auto row = [&](const Vector3& axis) {
        return Ogre::Vector4(axis.x, axis.y, axis.z, -Vector3::Dot(axis, eye));
    };
    const Ogre::Vector4 right = row(x), up = row(y), ahead = row(z), one(0, 0, 0, 1);
    const float depth = farPlane - nearPlane;
    Ogre::Vector4 rows[4];
    if (orthographicSize > 0) {
        rows[0] = right / (orthographicSize * aspect);
        rows[1] = up / orthographicSize;
        rows[2] = ahead * (2 / depth) - one * ((farPlane + nearPlane) / depth);
        rows[3] = one;
    } else {
        const float slope = std::tan(fieldOfView / 2 / Degrees);
        rows[0] = right / (slope * aspect);
        rows[1] = up / slope;
        // Divided by the last row, the distance ahead, depth comes to -1 at the near plane and 1
        // at the far one, as in the parallel case.
        rows[2] = ahead * ((farPlane + nearPlane) / depth) - one * (2 * farPlane * nearPlane / depth);
        rows[3] = ahead;
    }
    Ogre::Matrix4 matrix;
    for (int i = 0; i < 4; i++)
        for (int k = 0; k < 4; k++) matrix[i][k] = rows[i][k];
    return matrix;
}

// False is certain, true is not: the box is held against one plane after another, so one that lies
// outside near a corner may pass.
bool View::Sees(const Vector3& lowest, const Vector3& highest, const Pose& pose, const Vector3& way) const {
    // The box seen from the camera, as a middle and half its extents along the camera's axes.
    const Pose camera{eye, turn};
    const Vector3 middle = camera.PointFromOutside(pose.Point((lowest + highest) / 2));
    const Vector3 half = (highest - lowest) / 2 * pose.scale;
    const Quaternion inside = turn.Inverse() * pose.rotation;
    const Vector3 a = inside * Vector3{half.x, 0, 0};
    const Vector3 b = inside * Vector3{0, half.y, 0};
    const Vector3 c = inside * Vector3{0, 0, half.z};
    const auto reach = [&](const Vector3& axis) {
        return std::abs(Vector3::Dot(a, axis)) + std::abs(Vector3::Dot(b, axis)) + std::abs(Vector3::Dot(c, axis));
    };
    const Vector3 goes = turn.Inverse() * way;
    const auto inFront = [&](const Vector3& inward, float distance) {
        // The way counts only where it leads inward, so a box outside is kept if its shadow may
        // come in.
        return Vector3::Dot(middle, inward) + distance + reach(inward) + std::max(0.f, Vector3::Dot(goes, inward)) >= 0;
    };

    if (!inFront(Vector3::Forward, -nearPlane) || !inFront(-Vector3::Forward, farPlane)) return false;
    if (orthographicSize > 0) {
        const float wide = orthographicSize * aspect;
        return inFront(Vector3::Right, wide) && inFront(-Vector3::Right, wide) &&
            inFront(Vector3::Up, orthographicSize) && inFront(-Vector3::Up, orthographicSize);
    }
    const float slope = std::tan(fieldOfView / 2 / Degrees), wide = slope * aspect;
    // These normals aren't of length 1, which does no harm: the planes go through the eye, so all
    // terms grow alike and the sign stays.
    return inFront({1, 0, wide}, 0) && inFront({-1, 0, wide}, 0) && inFront({0, 1, slope}, 0) &&
        inFront({0, -1, slope}, 0);
}
