#pragma once
#include <string>

#include "Engine/Drawing/Texture.h"

// The one picture that all effects are painted with: the tiles of the world above, those of the effects below.
class EffectTiles {
public:
    struct Place {  // in the picture, from 0 to 1, v down
        float left, top, right, bottom;
        bool soft;  // has half-clear texels
    };
    // The white tile "plain" where there is none of that name.
    static const Place& Find(const std::string& name);
    static bool IsKnown(const std::string& name);
    static bool IsOwn(const std::string& name);  // of the effects, not of the world
    static const Texture& Picture();
};
