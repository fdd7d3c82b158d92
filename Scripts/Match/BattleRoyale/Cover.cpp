/*
 * Lays a grid over a circle, looks down from above at the ground of each spot and of four places
 * round it, and returns the share of spots that have something higher beside them.
 */
#include "Cover.h"

#include "Land.h"

static std::optional<Vector3> GroundAt(Vector2 place) {
    constexpr float sky = 200;  // meters
    return Land::DryBelow({place.x, sky, place.y});
}

static bool HasCover(Vector2 place) {
    constexpr float near = 2, high = 1.2f;  // meters: whoever crouches there is hidden
    const std::optional<Vector3> here = GroundAt(place);
    if (!here) return false;
    const auto isHigher = [&](Vector2 way) {
        const std::optional<Vector3> beside = GroundAt(place + way);
        return beside && beside->y > here->y + high;
    };
    return isHigher({near, 0}) || isHigher({-near, 0}) || isHigher({0, near}) || isHigher({0, -near});
}

float Cover::ShareOf(const ZoneCycles& circle) {
    constexpr int steps = 6;  // from its middle to its edge
    int spots = 0, good = 0;
    for (int x = -steps; x <= steps; x++)
        for (int z = -steps; z <= steps; z++) {
            const Vector2 way{float(x) / steps, float(z) / steps};
            // Leaves out the corners of the square: at 5/6 both ways the length is about 1.18. The
            // middle always counts, so the division below never meets zero.
            if (way.Length() > 1) continue;
            spots++;
            if (HasCover(circle.Middle() + way * circle.radius)) good++;
        }
    return float(good) / float(spots);
}
