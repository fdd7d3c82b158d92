/*
 * Decodes each PNG of the skins folder and turns it into the game's text form. The files come in
 * no certain order, so a test can't count on which skin is first.
 */
#pragma once
#include "Engine/Content/Resources.h"
#include "Folders.h"
#include "TextureTexts.h"

// What somebody has painted, from Tests/Skins, as the game sends it.
inline std::vector<std::string> PaintedSkins() {
    std::vector<std::string> skins;
    const std::filesystem::path folder = std::filesystem::path(ASSETS).parent_path() / "Tests/Skins";
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".png") continue;
        const Texture skin = Texture::Decode(Resources::ReadFile(file.path()));
        skins.push_back(TextureTexts::ConvertTextureToString(skin));
    }
    return skins;
}
