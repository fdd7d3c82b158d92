#pragma once
#include <vector>

#include "Engine/Drawing/TextureData.h"

// Gives a drawn picture another color: whatever has the hue of the
// old one, its lights and shades too, gets that of the new one.
class Recoloring {
public:
    static void Change(std::vector<Texel>& texels, const Color& old, const Color& now);
};
