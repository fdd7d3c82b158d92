#pragma once
#include "Art.h"
#include "Engine/Models/ModelData.h"
#include "Items.h"

// From a file of the art to what the game reads: sets it up, bakes its light, joins its faces.
ModelData AssembleModel(const Art& art, const std::string& name);
ModelData AssembleItem(const Art& art, const TableItem& item, bool onDummy = false);
ModelData AssembleMap(const Art& art, const std::string& name, const Soil* chosen = nullptr);
