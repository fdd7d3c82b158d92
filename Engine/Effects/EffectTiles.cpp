/*
 * Joins two tile sheets into one texture and tells which part of it belongs to a tile name. The
 * XML lists give columns and rows, the sheets give pixels, and both are shifted by the same first
 * row so that names and pictures agree. Each result is made at first use and kept.
 */
#include "EffectTiles.h"

#include <map>
#include <pugixml.hpp>

#include "Engine/Content/Resources.h"

namespace {
    constexpr int Side = 16, Columns = 8, WorldRows = 8, OwnRows = 4, Rows = WorldRows + OwnRows;

    struct Tile {
        EffectTiles::Place place;
        bool own;
    };
    using Tiles = std::map<std::string, Tile, std::less<>>;

    // A tile at x 3, y 1 of the effects lands in row 9, so its top is 9.01 / 12. A list that can't
    // be loaded adds no names.
    void Read(Tiles& tiles, const char* path, int firstRow) {
        pugi::xml_document document;
        document.load_file(Resources::Find(path, ".xml").c_str());
        for (const pugi::xml_node& tile : document.document_element().children("tile")) {
            const float x = tile.attribute("x").as_float(), y = tile.attribute("y").as_float() + float(firstRow);
            // A hair inside, so that no texel of a neighbor shows.
            const EffectTiles::Place place{(x + 0.01f) / Columns, (y + 0.01f) / Rows, (x + 0.99f) / Columns,
                (y + 0.99f) / Rows, tile.attribute("soft").as_bool()};
            // A name that stands in both lists means the tile of the effects, as their list is
            // read last.
            tiles[tile.attribute("name").value()] = {place, firstRow > 0};
        }
    }

    const Tiles& All() {
        static const Tiles tiles = [] {
            Tiles read;
            Read(read, "Tiles/tiles", 0);
            Read(read, "Effects/tiles", WorldRows);
            return read;
        }();
        return tiles;
    }

    void Paste(Texture& picture, const Texture& tiles, int firstRow) {
        // Tile rows count down, pixel rows count up: a sheet 64 high with first row 8 starts at
        // (12 - 8) * 16 - 64 = 0.
        for (int y = 0; y < tiles.Height(); y++)
            for (int x = 0; x < tiles.Width(); x++)
                picture.SetPixel(x, (Rows - firstRow) * Side - tiles.Height() + y, tiles.Pixel(x, y));
    }
}

const EffectTiles::Place& EffectTiles::Find(const std::string& name) {
    static const Place none{};
    const auto found = All().find(name);
    if (found != All().end()) return found->second.place;
    // A missing "plain" must end here with the empty place, or the search would call itself
    // forever.
    return name == "plain" ? none : Find("plain");
}

bool EffectTiles::IsKnown(const std::string& name) { return All().contains(name); }

bool EffectTiles::IsOwn(const std::string& name) {
    const auto found = All().find(name);
    return found != All().end() && found->second.own;
}

const Texture& EffectTiles::Picture() {
    static const Texture picture = [] {
        Texture whole(Columns * Side, Rows * Side);
        if (const Texture world = Texture::Load("Tiles/tiles")) Paste(whole, world, 0);
        if (const Texture own = Texture::Load("Effects/tiles")) Paste(whole, own, WorldRows);
        whole.Apply();
        return whole;
    }();
    return picture;
}
