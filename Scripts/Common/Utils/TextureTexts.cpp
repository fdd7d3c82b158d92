#include "TextureTexts.h"

#include "Engine/Data/Bytes.h"

Texture TextureTexts::ConverStringToTexture(const std::string& text) {
    constexpr size_t most = 4 << 20;  // bytes
    Texture texture;
    if (text.size() / 4 * 3 <= most)
        if (const std::optional<std::string> bytes = Bytes::FromBase64(text)) texture = Texture::Decode(*bytes);
    if (!texture) texture = Texture(SkinSize, SkinSize);
    texture.SetSmooth(false);
    texture.Apply();
    return texture;
}

Material TextureTexts::ConverStringToMaterial(const std::string& skin) {
    Material material = Material::Load("Skins/skin1");
    material = material ? material.Copy() : Material(Shading::Lit, "skin1");
    material.SetMainTexture(ConverStringToTexture(skin));
    return material;
}

std::string TextureTexts::ConvertTextureToString(const Texture& texture) { return Bytes::ToBase64(texture.EncodePng()); }
Texture TextureTexts::ConvertToReadEnabled(const Texture& texture) { return texture.Copy(); }
