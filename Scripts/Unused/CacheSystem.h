/*
 * Keeps bytes in files that are found again by name and extension. Writing goes through CacheFile
 * and reading through LoadFileFromCache, and both get the path from PathOf, so they agree on it.
 * Pictures and texts have an extension each, so one of both can share a name.
 */
#pragma once
#include "Engine/Data/Files.h"
#include "Engine/Drawing/Texture.h"

// Files that can be had again: pictures, texts and bytes, under a name each.
class CacheSystem {
public:
    // Part of the path: with another extension, files written before are no longer found.
    static constexpr const char *TextureExtension = "texture", *TextExtension = "TSKC";

    static void CacheFile(const std::string& bytes, const std::string& fileName, const std::string& fileExtension) {
        Files::Write(PathOf(fileName, fileExtension), bytes);
    }
    static void CacheTexture(const Texture& texture, const std::string& fileName) {
        // The bytes are a PNG, whatever the extension says.
        CacheFile(texture.EncodePng(), fileName, TextureExtension);
    }
    static void CacheString(const std::string& text, const std::string& fileName);

    // Gives the bytes as stored, so a text read this way still has its byte order mark.
    static std::optional<std::string> LoadFileFromCache(const std::string& fileName, const std::string& fileExtension) {
        return Files::Read(PathOf(fileName, fileExtension));
    }
    static Texture LoadTextureFromCache(const std::string& fileName);
    // Its lines end with \r\n, the last one with nothing.
    static std::optional<std::string> LoadStringFromCache(const std::string& fileName);

    static bool FileExistInCache(const std::string& fileName, const std::string& fileExtension);  // and holds something
    static bool TextureExistInCache(const std::string& fileName) {
        return FileExistInCache(fileName, TextureExtension);
    }
    static bool StringExistInCache(const std::string& fileName) { return FileExistInCache(fileName, TextExtension); }

private:
    // The name "map" with TextExtension gives cache/map.TSKC.
    static std::string PathOf(const std::string& name, const std::string& extension) {
        return "cache/" + name + "." + extension;
    }
};
