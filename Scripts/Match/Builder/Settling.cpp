#include "Settling.h"

#include <algorithm>
#include <cmath>

#include "Engine/Models/ModelData.h"
#include "Engine/Physics/ModelShape.h"

float Settling::HeightAt(const ModelData& map, float x, float z) {
    return std::max(0.f, ModelShape::LandAt(map, x, z).value_or(0));  // over the sea one builds as if the land went on
}
// The highest ground below it.
static float GroundOf(const Bounds& element, const ModelData& map) {
    constexpr float edge = 0.3f;  // touches what is beside it
    const Vector3 middle = element.Middle(), half = element.Size() / 2;
    const float x = std::max(0.f, half.x - edge), z = std::max(0.f, half.z - edge);
    float highest = Settling::HeightAt(map, middle.x, middle.z);
    for (const auto& [right, forward] : {std::pair{-x, -z}, {-x, z}, {x, -z}, {x, z}})
        highest = std::max(highest, Settling::HeightAt(map, middle.x + right, middle.z + forward));
    return highest;
}
// Seen from above, as that is the same on all lands: what lies on two steps of one may lie side by side on the next,
// and would come back as one building.
static bool Touch(const Bounds& one, const Bounds& other) {
    constexpr float gap = 0.1f;
    const Vector3 apart = one.Middle() - other.Middle(), room = (one.Size() + other.Size()) / 2 + Vector3::One * gap;
    return std::abs(apart.x) < room.x && std::abs(apart.z) < room.z;
}

std::vector<float> Settling::Find(
    const std::vector<Bounds>& elements, const ModelData& before, const ModelData& after) {
    std::vector<float> ways(elements.size(), 0);
    std::vector<bool> isFound(elements.size(), false);
    for (size_t first = 0; first < elements.size(); first++) {
        if (isFound[first]) continue;
        std::vector<size_t> building{first};
        isFound[first] = true;
        float was = 0, is = 0;
        for (size_t i = 0; i < building.size(); i++) {
            const Bounds& element = elements[building[i]];
            was = std::max(was, GroundOf(element, before));
            is = std::max(is, GroundOf(element, after));
            for (size_t other = 0; other < elements.size(); other++)
                if (!isFound[other] && Touch(element, elements[other])) {
                    building.push_back(other);
                    isFound[other] = true;
                }
        }
        for (const size_t element : building) ways[element] = is - was;
    }
    return ways;
}
