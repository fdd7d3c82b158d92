/*
 * Reads the list of tiles, mixes and soils, and paints each tile and mix as a patch with its
 * smaller levels. Tiles and mixes share one count of layers, in the order they are read, so a
 * layer below the number of tiles is an index into the tiles and the rest, less that number, one
 * into the mixes. Soils only refer to layers. Which tile lies where in a patch is worked out from
 * its position, so painting again gives the same picture.
 */
#include "Tiles.h"

#include <algorithm>

#include "Chance.h"
#include "Elements.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/Type.h"
#include "Engine/Drawing/Texture.h"

namespace {
    using Texels = std::vector<std::array<float, 4>>;

    // Clear texels don't bleed into the others.
    Texels Halved(const Texels& texels, int side) {
        // Averages 2 x 2 texels, with colors weighted by alpha. One solid texel among three clear
        // ones keeps its full color and gets alpha 1 / 4 * 1.15 = 0.2875. Where all four are
        // clear, the color is set to 0 rather than divided by zero.
        const int half = side / 2;
        Texels out(size_t(half) * half);
        for (int y = 0; y < half; y++)
            for (int x = 0; x < half; x++) {
                std::array<float, 4>& to = out[y * half + x];
                for (const auto& [i, j] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 1}}) {
                    const std::array<float, 4>& from = texels[(y * 2 + j) * side + x * 2 + i];
                    for (int c = 0; c < 3; c++) to[c] += from[c] * from[3];
                    to[3] += from[3];
                }
                for (int c = 0; c < 3; c++) to[c] = to[3] ? to[c] / to[3] : 0;
                to[3] = std::min(1.f, to[3] / 4 * 1.15f);  // thin leaves don't vanish far away
            }
        return out;
    }
}

Tiles::Tiles(const std::filesystem::path& folder) : _folder(folder) {
    const DataFile file(folder / "tiles.xml", "Tiles/tiles");
    const auto name = [&](const pugi::xml_node& element) {
        const std::string text = element.attribute("name").value();
        // The size before the insertion becomes the layer, which has to equal the place the tile
        // or mix gets in its own list.
        if (!_layers.emplace(text, int(_layers.size())).second)
            throw BadValue("there are two tiles named \"" + text + "\"");
        return text;
    };
    const auto layerOf = [&](const pugi::xml_node& element, const char* which) {
        return Layer(element.attribute(which).value());
    };
    for (const pugi::xml_node& e : file.Top().children("tile"))
        file.Try(e, [&] {
            const std::string own = name(e);
            const int x = int(Number(e, "x")), y = int(Number(e, "y"));
            _tiles.push_back({own, x, y, IsTrue(e, "turn"), IsTrue(e, "cut"), e.attribute("patch").value()});
        });
    // Mixes have to follow the tiles, as their layers are counted on from there. Names are looked
    // up at once, so a mix can't use one that stands further down.
    for (const pugi::xml_node& e : file.Top().children("mix"))
        file.Try(e, [&] { _mixes.push_back({name(e), layerOf(e, "of"), layerOf(e, "or"), Number(e, "share")}); });
    for (const pugi::xml_node& e : file.Top().children("soil"))
        file.Try(e, [&] {
            const int top = layerOf(e, "top");
            // What isn't given is taken from above: the side from the top, and what is below from
            // the side. With only a top, one tile covers everything.
            const int side = e.attribute("side") ? layerOf(e, "side") : top;
            const int below = e.attribute("below") ? layerOf(e, "below") : side;
            _soils.push_back({e.attribute("key").value()[0], e.attribute("name").value(), top, side, below});
        });
}

int Tiles::Layer(const std::string& name) const {
    const auto found = _layers.find(name);
    if (found == _layers.end()) throw BadValue("there is no tile \"" + name + "\"; Assets/Tiles/tiles.xml lists them");
    return found->second;
}

const Soil& Tiles::SoilOf(char key) const {
    // Names of tiles and mixes are checked for doubles, keys of soils aren't: the first one in the
    // file is found.
    const auto found = std::ranges::find(_soils, key, &Soil::key);
    if (found == _soils.end())
        throw BadValue("there is no soil \"" + std::string(1, key) + "\"; Assets/Tiles/tiles.xml lists them");
    return *found;
}
const Soil& Tiles::SoilNamed(const std::string& name) const {
    const auto found = std::ranges::find(_soils, name, &Soil::name);
    if (found == _soils.end())
        throw BadValue("there is no soil named \"" + name + "\"; Assets/Tiles/tiles.xml lists them");
    return *found;
}

// Does it lie on top of any soil, by itself or in a mix?
bool Tiles::IsLand(int layer) const {
    return std::ranges::any_of(_soils, [&](const Soil& soil) {
        if (soil.top == layer) return true;
        // Turns a layer into an index of a mix. With 20 tiles, a top of 22 is mix 2, while a top
        // of 5 gives -15 and is a plain tile.
        const int mix = soil.top - int(_tiles.size());
        return mix >= 0 && (_mixes[size_t(mix)].of == layer || _mixes[size_t(mix)].other == layer);
    });
}

Tiles::Piece Tiles::PieceAt(int layer, int x, int y) const {
    if (layer >= int(_tiles.size())) {
        const Mix& mix = _mixes[layer - _tiles.size()];
        // The position decides which of the two parts lies here, and the call repeats with that
        // one, as it may be a mix itself. A larger share means more of the second part.
        return PieceAt(Chance(x * 13 + 5, layer * 7 + 1, y * 29 + 3) < mix.share ? mix.other : mix.of, x, y);
    }
    const Tile& tile = _tiles[layer];
    const bool isFirst = x == 0 && y == 0;
    // These are multiplied by the color of a figure's or weapon's part and stay even,
    // as does land without joints: there one would see the squares.
    const bool isTinted = tile.name == "plain" || tile.name == "cloth" || tile.name == "hide";
    const bool isEven = isTinted || (tile.turn && IsLand(layer));
    // The first tile of a patch stays as it is in the picture. Others get one of eight positions,
    // 0 to 7, whose three bits Paint applies.
    const int turn = tile.turn && !isFirst ? int(Chance(x, 500, y) * 8) : 0;
    // Tiles differ by at most 3.5 % in brightness either way, from 0.965 to 1.035.
    const float bright = isFirst || isEven ? 1 : 1 + (Chance(x, 501, y) - 0.5f) * 0.07f;
    return {tile.x, tile.y, turn, bright};
}

// Has to name the same files that Paint reads. A patch shared by two tiles is listed twice.
std::vector<std::filesystem::path> Tiles::Pictures() const {
    std::vector<std::filesystem::path> all{_folder / "tiles.png"};
    for (int layer = 0; layer < int(_tiles.size()); layer++)
        if (const std::filesystem::path patch = PatchOf(layer); !patch.empty()) all.push_back(patch);
    return all;
}

static Texture ReadPicture(const std::filesystem::path& file) {
    const Texture picture = Texture::Decode(Resources::ReadFile(file));
    if (!picture) throw std::runtime_error(file.string() + " is no PNG picture");
    return picture;
}

TilePatches Tiles::Paint() const {
    const Texture picture = ReadPicture(_folder / "tiles.png");
    constexpr int tile = TilePatches::Tile, whole = TilePatches::Side;
    TilePatches patches{int(_layers.size()), std::vector<std::vector<uint8_t>>(TilePatches::Levels)};
    for (int layer = 0; layer < patches.layers; layer++) {
        Texels texels(size_t(whole) * whole);
        const std::filesystem::path own = PatchOf(layer);
        const Texture patch = own.empty() ? Texture() : ReadPicture(own);
        if (patch && (patch.Width() != whole || patch.Height() != whole))
            throw std::runtime_error(own.string() + " is no picture of 128 x 128 texels");
        for (int y = 0; y < whole; y++)
            for (int x = 0; x < whole; x++) {
                if (patch) {
                    // Rows of the picture are counted from the other end than those of the patch,
                    // so y is turned over.
                    const Color color = patch.Pixel(x, whole - 1 - y);
                    texels[y * whole + x] = {color.r, color.g, color.b, color.a};
                    continue;
                }
                // The quotient is the tile within the patch, the remainder the texel within the
                // tile. With tiles of 16 texels, x = 37 is texel 5 of tile 2.
                const Piece piece = PieceAt(layer, x / tile, y / tile);
                int i = x % tile, j = y % tile;
                if (piece.turn & 1) i = tile - 1 - i;
                if (piece.turn & 2) j = tile - 1 - j;
                // Swapping comes after mirroring. For 16 texels and turn 5, which is 1 + 4, i = 5
                // and j = 3 first become 10 and 3, then 3 and 10.
                if (piece.turn & 4) std::swap(i, j);
                const Color color = picture.Pixel(piece.x * tile + i, picture.Height() - 1 - piece.y * tile - j);
                const float bright = piece.bright;
                // Brightness leaves alpha alone, or the edges of cut tiles would shift. Colors may
                // go above 1 here and are limited only when they are stored.
                texels[y * whole + x] = {color.r * bright, color.g * bright, color.b * bright, color.a};
            }
        // Each level holds its layers one after another, four bytes for each texel. Smaller levels
        // are made from the unrounded numbers, so rounding errors don't add up from level to
        // level.
        for (int level = 0, side = whole; level < TilePatches::Levels; level++, side /= 2) {
            for (const auto& texel : texels)
                for (const float part : texel)
                    patches.levels[level].push_back(uint8_t(std::min(255.f, std::round(part * 255))));
            texels = Halved(texels, side);
        }
    }
    return patches;
}
