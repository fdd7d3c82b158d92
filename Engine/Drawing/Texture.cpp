/*
 * Makes pictures from files, from bytes or from one color, and reads, changes and writes their
 * texels. Load only finds a file; Picture::Complete decodes it once, on a helper or for the first
 * who needs its size or texels. Methods that need either go through Own, which completes the
 * picture and throws when there is none. SetPixel changes memory and widens the range of changed
 * rows; whoever draws notices it by the count that Apply raises, so Apply has to follow.
 */
#include "Texture.h"

#include <png.h>
#include <turbojpeg.h>

#include <map>
#include <mutex>

#include "Engine/Content/Resources.h"
#include "Engine/Describe/Type.h"
#include "Engine/Log/Log.h"
#include "Engine/Program/Screen.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Helpers.h"
#include "TextureData.h"

namespace {
    constexpr int Largest = 2048, LargestMade = 8192;  // of files that come from anywhere, and of those that code makes
    constexpr size_t MostBytes = 4 << 20;              // of a picture from outside

    // Rounds to the nearest step, so a color read by Pixel goes back as the same byte. Clamping
    // comes first because a number out of range can't be converted.
    uint8_t ToByte(float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); }

    // Wide enough for the unsigned sizes of a PNG, which could turn negative in an int and pass.
    bool IsTooLarge(int64_t width, int64_t height) { return width > Largest || height > Largest; }

    Texture DecodePng(std::string_view bytes) {
        png_image file{};
        file.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) return {};
        if (IsTooLarge(file.width, file.height)) {
            // Needed only on this way out: png_image_finish_read releases the reader itself.
            png_image_free(&file);
            return {};
        }
        file.format = PNG_FORMAT_RGBA;
        file.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
        const Texture texture(int(file.width), int(file.height));
        Texel* const texels = texture.Data()->Texels().data();
        // A negative step makes libpng write the top row of the file last in memory.
        const int row = -int(file.width * sizeof(Texel));  // row 0 is the lowest
        return png_image_finish_read(&file, nullptr, texels, row, nullptr) ? texture : Texture();
    }

    // What is cut off or slightly damaged is shown as far as it can be read.
    Texture DecodeJpeg(std::string_view bytes) {
        const std::unique_ptr<void, int (*)(void*)> reader(tjInitDecompress(), &tjDestroy);
        const auto* const data = reinterpret_cast<const unsigned char*>(bytes.data());
        int width = 0, height = 0, sampling = 0, colors = 0;
        // It also fails at rare samplings, which can be read.
        tjDecompressHeader3(reader.get(), data, bytes.size(), &width, &height, &sampling, &colors);
        // This stands in for the result of the header call: a header that couldn't be read leaves
        // the sizes at 0.
        if (width < 1 || height < 1 || IsTooLarge(width, height)) return {};

        const Texture texture(width, height);
        std::vector<Texel>& texels = texture.Data()->Texels();
        const bool isPrinted = colors == TJCS_CMYK || colors == TJCS_YCCK;
        const int result = tjDecompress2(reader.get(), data, bytes.size(), &texels[0].r, width, 0, height,
            isPrinted ? TJPF_CMYK : TJPF_RGBA, TJFLAG_BOTTOMUP | TJFLAG_LIMITSCANS);
        // Lesser errors leave texels worth showing, so only a fatal one gives no picture.
        if (result && tjGetErrorCode(reader.get()) == TJERR_FATAL) return {};
        // Such files hold how much white each ink leaves.
        const auto mix = [](int ink, int black) { return uint8_t(ink * black / 255); };
        // Until here r, g and b hold the three inks and a holds black. An ink of 200 with a black
        // of 128 gives 100.
        if (isPrinted)
            for (Texel& texel : texels)
                texel = {mix(texel.r, texel.a), mix(texel.g, texel.a), mix(texel.b, texel.a), 255};
        return texture;
    }

    Texture DecodeAny(std::string_view bytes) {
        return bytes.starts_with("\x89PNG") ? DecodePng(bytes) : DecodeJpeg(bytes);
    }
}

Texture::Texture(int width, int height, Color fill) : _picture(std::make_shared<Picture>()) {
    // A size of 0 or less becomes 1, so there is at least one texel and At has an edge to clamp
    // to.
    _picture->width = Clamp(width, 1, LargestMade);
    _picture->height = Clamp(height, 1, LargestMade);
    const Texel texel{ToByte(fill.r), ToByte(fill.g), ToByte(fill.b), ToByte(fill.a)};
    _picture->Texels().assign(size_t(_picture->width) * _picture->height, texel);
}

// Kept behind a shared pointer since a once_flag can't be copied; so a Picture can be, and its
// copy shares the flag.
struct Texture::Picture::File {
    std::filesystem::path path;
    std::once_flag read;
};

Texture Texture::Load(std::string_view path) {
    // Never destroyed, so pictures stay usable while the program ends. Paths without a file are
    // remembered too and aren't looked for again. There is no lock, so calls must not overlap.
    static auto& known = *new std::map<std::string, Texture, std::less<>>;
    if (const auto found = known.find(path); found != known.end()) return found->second;

    Texture texture;
    for (const char* ending : {".png", ".jpg"}) {
        const std::filesystem::path file = Resources::Find(path, ending);
        if (file.empty()) continue;
        texture._picture = std::make_shared<Picture>();
        // "harbor/wall" is named "wall". Without a slash rfind gives npos, which plus 1 is 0, and
        // the whole path is the name.
        texture._picture->name = path.substr(path.rfind('/') + 1);
        texture._picture->file = std::make_shared<Picture::File>(file);
        // The helper holds a share of the picture, so it outlives its handles until it is read.
        if (Screen::IsWatched()) Helpers::Do([picture = texture._picture] { picture->Complete(); });
        break;
    }
    return known[std::string(path)] = texture;
}

void Texture::Picture::Complete() {
    if (!file) return;
    // Whoever comes second waits here until the first is done. If reading throws, the next caller
    // tries again.
    std::call_once(file->read, [this] {
        Texture whole = DecodeAny(Resources::ReadFile(file->path));
        if (!whole) {
            Frame::Later([path = file->path.string()] { Log::Error("The picture " + path + " is damaged."); });
            // A damaged file becomes one clear texel, so its size isn't 0 and it isn't decoded
            // again.
            whole = Texture(1, 1);
        }
        width = whole.Width();
        height = whole.Height();
        _texels = std::move(whole._picture->_texels);
    });
}

Texture Texture::Decode(std::string_view bytes) { return bytes.size() > MostBytes ? Texture() : DecodeAny(bytes); }

std::string Texture::EncodePng() const {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    file.width = png_uint_32(Own().width);
    file.height = png_uint_32(Own().height);
    file.format = PNG_FORMAT_RGBA;
    // An upper bound, so one write is enough; it sets size to what was used, and the string is cut
    // to that.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(file);
    std::string bytes(size, '\0');
    const Texel* const texels = _picture->Texels().data();
    const int row = -Width() * int(sizeof(Texel));
    if (!png_image_write_to_memory(&file, bytes.data(), &size, 0, texels, row, nullptr))
        throw BadValue(std::string("the picture can't be written: ") + file.message);
    bytes.resize(size);
    return bytes;
}

Texture::Picture& Texture::Own() const {
    if (!_picture) throw BadValue("a picture is used that isn't there");
    _picture->Complete();
    return *_picture;
}

// Doesn't complete the picture, so asking for a name never waits for a file.
const std::string& Texture::Name() const {
    static const std::string none;
    return _picture ? _picture->name : none;
}
int Texture::Width() const { return _picture ? Own().width : 0; }
int Texture::Height() const { return _picture ? Own().height : 0; }

// Places outside are those of the nearest edge.
static Texel& At(Texture::Picture& picture, int x, int y) {
    std::vector<Texel>& texels = picture.Texels();
    const int column = Clamp(x, 0, picture.width - 1), row = Clamp(y, 0, picture.height - 1);
    return texels[size_t(row) * picture.width + size_t(column)];
}

Color Texture::Pixel(int x, int y) const {
    const Texel texel = At(Own(), x, y);
    return {float(texel.r) / 255, float(texel.g) / 255, float(texel.b) / 255, float(texel.a) / 255};
}

void Texture::SetPixel(int x, int y, const Color& color) {
    // Without a picture the width is 0, so this returns before _picture is used. It also completes
    // the picture.
    if (x < 0 || y < 0 || x >= Width() || y >= Height()) return;
    At(*_picture, x, y) = {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)};
    _picture->lowest = std::min(_picture->lowest, y);
    _picture->highest = std::max(_picture->highest, y);
}

void Texture::BlendPixel(int x, int y, const Color& color) {
    const Color below = Pixel(x, y);
    // Half over half gives 0.5 + 0.5 * 0.5 = 0.75. The colors are weighted by their share of that
    // and divided by it; where both are clear there is nothing to divide by.
    const float alpha = color.a + below.a * (1 - color.a);
    if (alpha <= 0) return;
    const Color mixed = (color * color.a + below * (below.a * (1 - color.a))) * (1 / alpha);
    SetPixel(x, y, mixed.WithAlpha(alpha));
}

void Texture::Apply() { Own().changes++; }

Texture Texture::Copy() const {
    Texture copy;
    if (!_picture) return copy;
    // Own completes the picture first, so the copy gets its texels and finds the file already
    // read.
    copy._picture = std::make_shared<Picture>(Own());
    copy._picture->changes++;  // it is no longer what lies in the file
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
