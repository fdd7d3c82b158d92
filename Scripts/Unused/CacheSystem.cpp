/*
 * Adds to the plain bytes what texts and pictures need: a text is written with a byte order mark
 * and read without it, and a picture is decoded.
 */
#include "CacheSystem.h"

#include "Engine/Text/Text.h"

static constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

void CacheSystem::CacheString(const std::string& text, const std::string& fileName) {
    CacheFile(std::string(byteOrderMark) + text, fileName, TextExtension);
}

bool CacheSystem::FileExistInCache(const std::string& fileName, const std::string& fileExtension) {
    const std::optional<std::string> bytes = LoadFileFromCache(fileName, fileExtension);
    // An empty file counts as missing, but an empty text from CacheString doesn't, as its mark is
    // already three bytes.
    return bytes && !bytes->empty();
}

Texture CacheSystem::LoadTextureFromCache(const std::string& fileName) {
    const std::optional<std::string> bytes = LoadFileFromCache(fileName, TextureExtension);
    Texture texture = bytes ? Texture::Decode(*bytes) : Texture();
    if (texture) texture.SetSmooth(false);
    return texture;
}

std::optional<std::string> CacheSystem::LoadStringFromCache(const std::string& fileName) {
    std::optional<std::string> text = LoadFileFromCache(fileName, TextExtension);
    if (!text) return {};
    if (text->starts_with(byteOrderMark)) text->erase(0, byteOrderMark.size());
    // Down to \n first, or an existing \r\n would end up as \r\r\n: "a\nb\n" comes back as
    // "a\r\nb".
    std::string lines = Text::Replace(*text, "\r\n", "\n");
    if (lines.ends_with('\n')) lines.pop_back();
    return Text::Replace(lines, "\n", "\r\n");
}
