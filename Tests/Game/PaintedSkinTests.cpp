/*
 * Skins turn from text to texture and back, and the text that comes out is compared with the one
 * that went in. Painted skins have to return unchanged. Texts that hold no usable skin have to
 * come back as the default one, so a refusal shows as a replaced text and not as an error.
 */
#include "Engine/Data/Bytes.h"
#include "Engine/Maths/Random.h"
#include "GameWorld.h"
#include "Tests/PaintedSkins.h"
#include "UserSkinsCustom.h"

struct PaintedSkinTests : GameWorld {
    static std::string Shown(const std::string& skin) {
        return TextureTexts::ConvertTextureToString(TextureTexts::ConverStringToTexture(skin));
    }
    static std::string Filled(int width, int height, const Color& color) {
        return TextureTexts::ConvertTextureToString(Texture(width, height, color));
    }
};

TEST_F(PaintedSkinTests, AreShownAsTheyArePainted) {
    std::vector<std::string> skins = PaintedSkins();
    ASSERT_FALSE(skins.empty());
    // Random colors leave the compression next to nothing to shorten, which makes this about the
    // longest text a skin can have. Alpha stays 1, since a hole can get a skin refused.
    Texture speckled = TextureTexts::BlankSkin().Copy();
    const auto any = [] { return Random::Between(0.f, 1.f); };
    for (int y = 0; y < speckled.Height(); y++)
        for (int x = 0; x < speckled.Width(); x++) speckled.SetPixel(x, y, {any(), any(), any(), 1});
    skins.push_back(TextureTexts::ConvertTextureToString(speckled));
    EXPECT_LE(skins.back().size(), TextureTexts::LongestSkin) << "no text is longer than that of speckles everywhere";
    for (const std::string& skin : skins) {
        EXPECT_NE(skin, UserSkinsCustom::DEFAULT_SKIN_DATA());
        EXPECT_TRUE(Shown(skin) == skin);
    }
}

TEST_F(PaintedSkinTests, ShowTheBlankOneInPlaceOfWhatNobodyPaints) {
    const std::string good = *Bytes::FromBase64(PaintedSkins().at(0));
    Texture holed = Texture::Decode(good).Copy();
    holed.SetPixel(20, 40, Color::Clear);  // on the face
    constexpr size_t header = 33;          // bytes
    // The length 20 is given because the text starts with a zero byte, where a plain C string
    // would end. The literal is split after \x8 because the compiler would otherwise read the "ac"
    // that follows as more hex digits.
    const std::string animation(
        "\0\0\0\x8"
        "acTL\0\0\0\2\0\0\0\0\xf3\x8d\x93\x70",
        20);
    const std::pair<const char*, std::string> cases[] = {
        {"nothing", ""},
        {"no picture", "Weapon_1, which is no skin at all"},
        {"damaged", Bytes::ToBase64(good.substr(0, good.size() / 2))},
        {"small", Filled(64, 64, Color::White)},
        {"high", Filled(128, 128, Color::White)},
        {"huge", Filled(2048, 1024, Color::White)},
        {"nobody is seen", Filled(128, 64, Color::Clear)},
        {"one sees through his face", TextureTexts::ConvertTextureToString(holed)},
        {"animated", Bytes::ToBase64(good.substr(0, header) + animation + good.substr(header))},
        {"longer than any", Bytes::ToBase64(good + std::string(TextureTexts::LongestSkin, 'x'))},
    };
    for (const auto& [name, skin] : cases) EXPECT_TRUE(Shown(skin) == UserSkinsCustom::DEFAULT_SKIN_DATA()) << name;
}
