#pragma once
#include <limits>
#include <optional>
#include <vector>

#include "Engine/Maths/Vector.h"
#include "Engine/Objects/Layers.h"
#include "Engine/Objects/SceneObject.h"

class Collider;

// What a cast has met. A plain record that code may also fill itself.
struct Hit {
    Ref<Collider> collider;
    Ref<SceneObject> object;
    float distance = 0;
    Vector3 point, normal;
    Vector2 textureCoordinate;
};

// Questions to the world of colliders. They see every switch and move that was made before them in the same frame, and
// triggers too. Rays and sphere casts pass over whatever they start in, but not over what they begin at: whoever wants
// all on the way asks RayAll. Overlaps report all.
class Physics {
public:
    static constexpr float Unlimited = std::numeric_limits<float>::infinity();
    static const LayerMask Usual;  // all but layer 2

    static std::optional<Hit> Ray(
        const Vector3& from, const Vector3& direction, float length = Unlimited, LayerMask layers = Usual);
    // All that it meets, by distance.
    static std::vector<Hit> RayAll(
        const Vector3& from, const Vector3& direction, float length = Unlimited, LayerMask layers = Usual);
    static std::optional<Hit> SphereCast(const Vector3& from, float radius, const Vector3& direction,
        float length = Unlimited, LayerMask layers = Usual);
    static std::vector<Ref<Collider>> OverlapSphere(const Vector3& middle, float radius, LayerMask layers = Usual);
    static std::vector<Ref<Collider>> OverlapBox(
        const Vector3& middle, const Vector3& halfSize, LayerMask layers = Usual);

    static Vector3 Gravity();
    static void SetGravity(const Vector3& gravity);
};
