#pragma once
#include "Engine/Engine.h"

// Places of the scene between which somebody walks: whatever lies active below one object.
class Waypoints {
public:
    static Vector3 Any(const Ref<SceneObject>& parent, const Vector3& otherwise) {  // where it is missing or empty
        std::vector<Ref<SceneObject>> places = parent ? parent->Children() : std::vector<Ref<SceneObject>>();
        std::erase_if(places, [](const Ref<SceneObject>& place) { return !place->IsActive(); });
        return places.empty() ? otherwise : places[size_t(Random::Between(0, int(places.size())))]->Position();
    }
};
