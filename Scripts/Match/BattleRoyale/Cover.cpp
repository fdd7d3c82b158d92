#include "Cover.h"

#include "Engine/Drawing/Surroundings.h"

// Of the highest thing there; none in the sea.
static std::optional<float> HeightAt(Vector2 place) {
    constexpr float sky = 200, deep = 300, dry = 0.3f;  // meters
    static const LayerMask solid = Value("Default Terrain").As<LayerMask>();
    const std::optional<Hit> ground = Physics::Ray({place.x, sky, place.y}, -Vector3::Up, deep, solid);
    return ground && ground->point.y > Surroundings::OfScene().waterLevel + dry ? std::optional(ground->point.y) : std::nullopt;
}

static bool HasCover(Vector2 place) {
    constexpr float near = 2, high = 1.2f;  // meters: whoever crouches there is hidden
    const std::optional<float> here = HeightAt(place);
    return here && std::ranges::any_of(std::initializer_list<Vector2>{{near, 0}, {-near, 0}, {0, near}, {0, -near}}, [&](Vector2 way) {
        const std::optional<float> beside = HeightAt(place + way);
        return beside && *beside > *here + high;
    });
}

float Cover::ShareOf(const ZoneCycles& circle) {
    constexpr int steps = 6;  // from its middle to its edge
    int spots = 0, good = 0;
    for (int x = -steps; x <= steps; x++)
        for (int z = -steps; z <= steps; z++) {
            const Vector2 way{float(x) / steps, float(z) / steps};
            if (way.Length() > 1) continue;
            spots++;
            if (HasCover(circle.Middle() + way * circle.radius)) good++;
        }
    return float(good) / float(spots);
}
