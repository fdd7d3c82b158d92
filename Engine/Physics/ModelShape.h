#pragma once
#include <optional>
#include <vector>

#include "Engine/Maths/Pose.h"

struct ModelData;

// Where things of a model are, for whoever asks without having it in a scene.
class ModelShape {
public:
    static std::vector<Pose> PartsAt(const ModelData& model, const Pose& place);  // at rest, when it stands there
    // The height of its ground; none where it has none.
    static std::optional<float> LandAt(const ModelData& map, float x, float z);
};
