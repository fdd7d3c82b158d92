#pragma once
#include "Engine/Models/ModelData.h"

// Finds out which faces of a model can be touched, and grows the tree for them.
class FaceBaker {
public:
    static ModelData::Faces Bake(const ModelData& model);
};
