#include "TextureTexts.h"

#include <map>

#include "Engine/Data/Bytes.h"
#include "Engine/Drawing/PictureSize.h"
#include "Engine/Time/RunState.h"

// Those that players wear.
static std::map<std::string, Texture> skins;
BEGINS_ANEW(skins)

Texture TextureTexts::ConverStringToTexture(const std::string& text) {
    constexpr int largest = 256;  // texels: nobody paints a larger one
    Texture texture;
    if (const std::optional<std::string> bytes = Bytes::FromBase64(text); bytes && PictureSize(*bytes) <= largest) texture = Texture::Decode(*bytes);
    if (!texture) texture = Texture(SkinSize, SkinSize);
    texture.SetSmooth(false);
    texture.Apply();
    return texture;
}

// However often somebody puts it on, it is read once.
Material TextureTexts::ConverStringToMaterial(const std::string& skin) {
    constexpr size_t most = 32;
    if (skins.size() >= most && !skins.contains(skin)) skins.clear();
    Texture& picture = skins[skin];
    if (!picture) picture = ConverStringToTexture(skin);
    Material material = Material::Load("Skins/skin1");
    material = material ? material.Copy() : Material(Shading::Lit, "skin1");
    material.SetMainTexture(picture);
    return material;
}

std::string TextureTexts::ConvertTextureToString(const Texture& texture) { return Bytes::ToBase64(texture.EncodePng()); }
Texture TextureTexts::ConvertToReadEnabled(const Texture& texture) { return texture.Copy(); }
