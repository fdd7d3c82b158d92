#pragma once
#include <memory>

#include "Engine/Models/ModelData.h"
#include "Graphics.h"

// The corners and faces of models, as the library keeps them.
std::unique_ptr<Ogre::VertexData> MakeVertices(std::span<const ModelVertex> vertices);
Ogre::HardwareIndexBufferSharedPtr MakeIndices(std::span<const uint32_t> indices);
