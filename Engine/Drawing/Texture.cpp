#include "Texture.h"

#include <cstring>

#include "Engine/Content/Resources.h"
#include "Engine/Describe/Type.h"
#include "TextureData.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#pragma clang diagnostic ignored "-Wmissing-field-initializers"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop

namespace {
    constexpr int Largest = 2048, LargestMade = 8192;  // of files that come from anywhere, and of those that code makes
    constexpr size_t MostBytes = 4 << 20;  // of a picture from outside

    uint8_t ToByte(float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); }

    Texture DecodeAny(std::string_view bytes) {
        const auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
        int width = 0, height = 0, channels = 0;
        if (!stbi_info_from_memory(data, int(bytes.size()), &width, &height, &channels) || width > Largest || height > Largest) return {};
        stbi_uc* texels = stbi_load_from_memory(data, int(bytes.size()), &width, &height, &channels, 4);
        if (!texels) return {};

        Texture texture(width, height);
        for (int row = 0; row < height; row++)
            std::memcpy(texture.Data()->texels.data() + size_t(row) * width, texels + size_t(height - 1 - row) * width * 4, size_t(width) * 4);
        stbi_image_free(texels);
        return texture;
    }
}

Texture::Texture(int width, int height, Color fill) : _picture(std::make_shared<Picture>()) {
    _picture->width = Clamp(width, 1, LargestMade);
    _picture->height = Clamp(height, 1, LargestMade);
    _picture->texels.assign(size_t(_picture->width) * _picture->height, {ToByte(fill.r), ToByte(fill.g), ToByte(fill.b), ToByte(fill.a)});
}

Texture Texture::Load(std::string_view path) {
    static auto& known = *new std::map<std::string, Texture, std::less<>>;
    if (const auto found = known.find(path); found != known.end()) return found->second;

    Texture texture;
    for (const char* ending : {".png", ".jpg"}) {
        const std::filesystem::path file = Resources::Find(path, ending);
        if (file.empty()) continue;
        texture = DecodeAny(Resources::ReadFile(file));
        if (texture) texture._picture->name = path.substr(path.rfind('/') + 1);
        break;
    }
    return known[std::string(path)] = texture;
}

Texture Texture::Decode(std::string_view bytes) { return bytes.size() > MostBytes ? Texture() : DecodeAny(bytes); }

std::string Texture::EncodePng() const {
    std::vector<Texel> rows(Own().texels.size());
    for (int row = 0; row < Height(); row++)
        std::memcpy(rows.data() + size_t(row) * Width(), _picture->texels.data() + size_t(Height() - 1 - row) * Width(), size_t(Width()) * sizeof(Texel));
    std::string bytes;
    const auto append = [](void* to, void* data, int size) { static_cast<std::string*>(to)->append(static_cast<char*>(data), size_t(size)); };
    stbi_write_png_to_func(append, &bytes, Width(), Height(), 4, rows.data(), Width() * 4);
    return bytes;
}

Texture::Picture& Texture::Own() const {
    if (!_picture) throw BadValue("a picture is used that isn't there");
    return *_picture;
}

const std::string& Texture::Name() const {
    static const std::string none;
    return _picture ? _picture->name : none;
}
int Texture::Width() const { return _picture ? _picture->width : 0; }
int Texture::Height() const { return _picture ? _picture->height : 0; }

// Places outside are those of the nearest edge.
static Texel& At(Texture::Picture& picture, int x, int y) {
    return picture.texels[size_t(Clamp(y, 0, picture.height - 1)) * picture.width + size_t(Clamp(x, 0, picture.width - 1))];
}

Color Texture::Pixel(int x, int y) const {
    const Texel texel = At(Own(), x, y);
    return {float(texel.r) / 255, float(texel.g) / 255, float(texel.b) / 255, float(texel.a) / 255};
}

void Texture::SetPixel(int x, int y, const Color& color) {
    if (x >= 0 && y >= 0 && x < Width() && y < Height()) At(*_picture, x, y) = {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)};
}

void Texture::BlendPixel(int x, int y, const Color& color) {
    const Color below = Pixel(x, y);
    const float alpha = color.a + below.a * (1 - color.a);
    if (alpha <= 0) return;
    const Color mixed = (color * color.a + below * (below.a * (1 - color.a))) * (1 / alpha);
    SetPixel(x, y, mixed.WithAlpha(alpha));
}

void Texture::Apply() { Own().changes++; }

Texture Texture::Copy() const {
    Texture copy;
    if (_picture) copy._picture = std::make_shared<Picture>(*_picture);
    return copy;
}

void Texture::SetSmooth(bool smooth) {
    Own().smooth = smooth;
    Own().changes++;
}

void ReadText(std::string_view text, Texture& value) {
    value = Texture::Load(text);
    if (!value && !text.empty()) throw BadValue("there is no picture \"" + std::string(text) + "\"");
}
std::string PrintText(const Texture& value) { return value.Name(); }
