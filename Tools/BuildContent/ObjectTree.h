#pragma once
#include <string>

#include "Engine/Models/ModelData.h"

// A template with an object for each part and point of a model, so that `template="Models/drifter"` can be turned,
// equipped and moved. Points of a map come in groups, by the names that the game looks for: `Maps/harbor` has
// "Respawn_Blue" with a child for each spawn.
std::string ObjectTree(const ModelData& data);
