#pragma once
#include <string>
#include <string_view>

#include "Engine/Drawing/Texture.h"

// The named pictures that frames, controls and icons are cut from, as Assets/Interface/pictures.xml lists them.
class Pictures {
public:
    struct Picture {
        std::string name;
        Texture texture;
        int x = 0, y = 0, width = 0, height = 0;       // in texels, from the texture's upper left
        int left = 0, top = 0, right = 0, bottom = 0;  // borders that keep their size when the picture is stretched
        float texels = 2;                              // in a unit

        bool HasBorders() const { return left || top || right || bottom; }
        float Wide() const { return float(width) / texels; }
        float High() const { return float(height) / texels; }
    };
    // A listed picture, or a file or picture of another atlas by its path. None when there is none.
    static const Picture* Find(std::string_view name);
    // The whole of a texture that came from a file.
    static const Picture& Of(const Texture& texture);
};
