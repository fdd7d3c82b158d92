/*
 * Turns Base64 text into textures and materials, and textures back into text. A skin passes
 * through ReadSkin, which gives an empty texture for whatever it refuses; ConverStringToTexture
 * then puts a copy of the blank skin in its place. Materials for players take their textures from
 * the shared map of skins, keyed by the whole text.
 */
#include "TextureTexts.h"

#include <algorithm>
#include <map>

#include "Engine/Data/Bytes.h"
#include "Engine/Drawing/PictureSize.h"
#include "Engine/Time/RunState.h"

// Those that players wear.
static std::map<std::string, Texture> skins;
BEGINS_ANEW(skins)

const Texture& TextureTexts::BlankSkin() {
    static const Texture blank = Texture::Load("Skins/blank");
    return blank;
}

// Whoever could be seen through would be hard to hit. Around the unfolded head and body there is room that nobody sees.
static bool IsWhole(const Texture& skin) {
    static const Texture& blank = TextureTexts::BlankSkin();
    for (int y = 0; y < blank.Height(); y++)
        for (int x = 0; x < blank.Width(); x++)
            if (blank.Pixel(x, y).a == 1 && skin.Pixel(x, y).a < 1) return false;
    return true;
}
// A missing chunk is npos, the largest number, so a PNG without acTL is never taken for an
// animated one.
static bool IsAnimated(const std::string& png) { return png.find("acTL") < png.find("IDAT"); }

static Texture ReadSkin(const std::string& text) {
    const Texture& blank = TextureTexts::BlankSkin();
    if (text.size() > TextureTexts::LongestSkin) return {};
    const std::optional<std::string> bytes = Bytes::FromBase64(text);
    // The size is checked on the bytes before Decode, so that a short text can't unfold into a
    // huge picture.
    if (!bytes || PictureSize(*bytes) != std::max(blank.Width(), blank.Height()) || IsAnimated(*bytes)) return {};
    const Texture skin = Texture::Decode(*bytes);
    // The sizes are compared first, since IsWhole reads the skin at each place of the blank one.
    return skin.Width() == blank.Width() && skin.Height() == blank.Height() && IsWhole(skin) ? skin : Texture();
}
Texture TextureTexts::ConverStringToTexture(const std::string& text) {
    Texture skin = ReadSkin(text);
    // A copy, because BlankSkin is shared and the caller may paint on what he gets.
    if (!skin) skin = BlankSkin().Copy();
    skin.SetSmooth(false);
    skin.Apply();
    return skin;
}

// However often somebody puts it on, it is read once.
Material TextureTexts::ConverStringToMaterial(const std::string& skin) {
    constexpr size_t most = 100;  // as many as meet in a battle
    // A full map is emptied as a whole, but only for a text that it lacks; the hundred that are
    // there can go on being used.
    if (skins.size() >= most && !skins.contains(skin)) skins.clear();
    // This makes an empty entry for a new text. The next line fills it, with the blank skin if the
    // text is refused, so a bad text isn't read again either.
    Texture& picture = skins[skin];
    if (!picture) picture = ConverStringToTexture(skin);
    Material material(Shading::Lit, "painted");
    material.SetMainTexture(picture);
    return material;
}

Texture TextureTexts::ConverStringToPicture(const std::string& text) {
    constexpr int largest = 256;  // texels
    const std::optional<std::string> bytes = Bytes::FromBase64(text);
    const int size = bytes ? PictureSize(*bytes) : 0;
    return size > 0 && size <= largest ? Texture::Decode(*bytes) : Texture();
}

std::string TextureTexts::ConvertTextureToString(const Texture& texture) {
    return Bytes::ToBase64(texture.EncodePng());
}
Texture TextureTexts::ConvertToReadEnabled(const Texture& texture) { return texture.Copy(); }
