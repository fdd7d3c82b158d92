#pragma once
#include "Art.h"
#include "Engine/Models/ModelData.h"

// From a file of the art to what the game reads: sets it up, bakes its light, joins its faces.
ModelData AssembleModel(const Art& art, const std::string& name);
ModelData AssembleMap(const Art& art, const std::string& name);
