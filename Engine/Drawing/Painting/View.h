#pragma once
#include "Engine/Objects/Layers.h"
#include "Graphics.h"

// One look at the scene: from where, how wide, and what of it.
struct View {
    Vector3 eye;
    Quaternion turn;
    float fieldOfView = 58, orthographicSize = 0, aspect = 16 / 9.f, nearPlane = 0.05f, farPlane = 2000;
    int height = 720;
    LayerMask layers;

    // What a scope brings nearer deserves the detail of what is near: its distance counts so many times.
    float Nearness() const;
    // Of something that many meters away: from where it would look as
    // large to an eye without a scope, in a picture 900 pixels high.
    float SeemsAway(float meters) const;
    Ogre::Matrix4 ToPicture() const;  // from the world to -1..1
    // Could anything in this box be seen? Moved and turned by
    // `pose`; and on a way that it goes, such as that of its shadow.
    bool Sees(
        const Vector3& lowest, const Vector3& highest, const Pose& pose, const Vector3& way = Vector3::Zero) const;

    static View From(const class Camera& camera, int width, int height);
};
