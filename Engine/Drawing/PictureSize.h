#pragma once
#include <string_view>

// The longer side of a PNG in texels, known before all of it is read. 0 for what is none.
int PictureSize(std::string_view bytes);
