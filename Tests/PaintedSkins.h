#pragma once
#include "Engine/Content/Resources.h"
#include "Folders.h"
#include "TextureTexts.h"

// What somebody has painted, from Tests/Skins, as the game sends it.
inline std::vector<std::string> PaintedSkins() {
    std::vector<std::string> skins;
    for (const auto& file :
        std::filesystem::directory_iterator(std::filesystem::path(ASSETS).parent_path() / "Tests/Skins"))
        if (file.path().extension() == ".png")
            skins.push_back(TextureTexts::ConvertTextureToString(Texture::Decode(Resources::ReadFile(file.path()))));
    return skins;
}
