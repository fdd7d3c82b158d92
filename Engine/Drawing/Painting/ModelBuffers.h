#pragma once
#include <memory>

#include "Engine/Models/ModelData.h"
#include "Graphics.h"

// The corners and faces of models, as the library keeps them.
std::unique_ptr<Ogre::VertexData> MakeVertices(const std::vector<ModelVertex>& vertices);
Ogre::HardwareIndexBufferSharedPtr MakeIndices(const std::vector<uint32_t>& indices);
