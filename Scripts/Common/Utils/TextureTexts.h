#pragma once
#include "Engine/Drawing/Material.h"

// Pictures that travel as text: the skins that players have painted.
class TextureTexts {
public:
    static constexpr int SkinSize = 33;

    // A picture that can't be read, or that is too large, gives a blank one of that size.
    static Texture ConverStringToTexture(const std::string& text);
    static Material ConverStringToMaterial(const std::string& skin);  // of a player who wears it
    static std::string ConvertTextureToString(const Texture& texture);
    static Texture ConvertToReadEnabled(const Texture& texture);
};
