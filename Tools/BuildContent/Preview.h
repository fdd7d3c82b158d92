#pragma once
#include "Engine/Drawing/Texture.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Models/TilePatches.h"

// A map as one sees it in the game from its own camera: with its sky, its fog, and the shadows of its sun.
Texture PreviewOf(const ModelData& map, const TilePatches& tiles, int width, int height);
