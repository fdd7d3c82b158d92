#pragma once
#include "Art.h"
#include "Engine/Drawing/Texture.h"
#include "Engine/Models/ModelData.h"
#include "Items.h"

// A model from where it shows best: from what its file says,
// else weapons lie aslant, and all else is seen from before and above.
Texture PictureOfModel(const Art& art, const TilePatches& tiles, const std::string& name, const ModelData& model);

// An item as the shop and all windows show it.
// Clothes and gestures are worn and made by a figure, charms hang before a weapon.
Texture PictureOfItem(const Art& art, const TilePatches& tiles, const TableItem& item, const ModelData& model);
