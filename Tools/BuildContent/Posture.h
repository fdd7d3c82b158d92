#pragma once
#include "Engine/Models/ModelData.h"

// Puts the parts of a figure where a clip for figures has them after so many seconds.
void PutInto(ModelData& figure, const std::string& clip, float time = 0);
