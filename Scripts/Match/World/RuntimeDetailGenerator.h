#pragma once
#include <map>

#include "Engine/Engine.h"

// Small things that grow and lie around the player, and only there: tufts, flowers, pebbles. They come ahead of him,
// where he is going, and are used again when they are behind him. Each child is named by the tile of the ground that
// its own children belong on. The map's model is above.
class RuntimeDetailGenerator : public Component {
public:
    float radius = 30;     // meters
    float density = 10;    // tries on each meter that he walks
    int startCount = 100;  // tries all around him where he lands
    float offsetY = -0.1f;

    int Count() const { return int(_details.size()); }

private:
    struct Detail {
        Ref<SceneObject> object;
        std::string tile;
        float size = 1, age = 0;  // full size; seconds
    };
    std::vector<Detail> _details, _spare;
    Vector3 _last;     // where he was
    float _tries = 0;  // that are due
    int _toFill = 0;   // tries all around him that are due
    size_t _next = 0;  // that is looked at

    void OnFrame() override;
    void Grow();
    void ForgetFar(const Vector3& player);
    void Try(const Vector3& place);
    Detail Take(const std::string& tile);

    DESCRIBE(RuntimeDetailGenerator, (Component), (radius, density, startCount, offsetY, Count))
};
