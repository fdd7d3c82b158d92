#pragma once
#include "Engine/Drawing/Material.h"

// Pictures that travel as text: the skins that players have painted, which all who meet them see.
class TextureTexts {
public:
    static constexpr size_t LongestSkin = 40'000;  // letters

    static const Texture& BlankSkin();  // somebody with a face and clothes, to begin with

    // A skin to be worn or painted. What no game has painted gives the blank one: of another size, damaged, too long,
    // or with a body to be seen through.
    static Texture ConverStringToTexture(const std::string& text);
    static Material ConverStringToMaterial(const std::string& skin);  // of a player who wears it
    static Texture ConverStringToPicture(const std::string& text);    // any other one that isn't large, or none
    static std::string ConvertTextureToString(const Texture& texture);
    static Texture ConvertToReadEnabled(const Texture& texture);
};
