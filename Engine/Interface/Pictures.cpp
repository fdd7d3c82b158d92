/*
 * Looks up pictures by name and keeps them for as long as the program runs. The first Find calls
 * Load, which reads the atlases, recolors their textures and cuts them into named pictures. A name
 * that isn't listed is tried as a texture of its own and added to the same table, while Of keeps a
 * second table for whole textures.
 */
#include "Pictures.h"

#include <map>

#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Describe/TypeFor.h"
#include "Recoloring.h"
#include "Style.h"

namespace {
    using Table = std::map<std::string, Pictures::Picture, std::less<>>;

    // The pictures were drawn when style.xml had these colors. Where it has others now, they follow.
    void Recolor(const Texture& texture, const pugi::xml_node& drawn) {
        Color old;
        ReadText(drawn.attribute("was").value(), old);
        const Color now = Style::ColorOf(drawn.attribute("color").value());
        if (now != old) Recoloring::Change(texture.Data()->Texels(), old, now);
    }

    Table Load() {
        Table table;
        // This may go at the end of Load, unlike the files of pieces, because pictures copy what
        // they need.
        const DataFile file(Resources::Find("Interface/pictures", ".xml"), "Interface/pictures");
        for (const pugi::xml_node& atlas : file.Top().children("atlas")) {
            const Texture texture = Texture::Load(atlas.attribute("path").value());
            if (!texture) {
                file.Report(atlas, "there is no picture file \"" + std::string(atlas.attribute("path").value()) + "\"");
                continue;
            }
            for (const pugi::xml_node& drawn : atlas.children("drawn"))
                file.Try(drawn, [&] { Recolor(texture, drawn); });
            for (const pugi::xml_node& element : atlas.children("picture")) {
                const auto number = [&](const char* name) { return element.attribute(name).as_int(); };
                Pictures::Picture picture{
                    element.attribute("name").value(), texture, number("x"), number("y"), number("w"), number("h")};
                // An atlas that doesn't say has 1 texel in a unit, not the 2 of a picture made
                // without an atlas. At 2, a width of 64 is 32 units.
                picture.texels = atlas.attribute("texels").as_float(1);
                std::vector<int> borders;
                file.Try(element,
                    [&] { TypeOf<std::vector<int>>().Read(&borders, element.attribute("slice").value(), {}); });
                // The order is left, top, right, bottom. With any other count all borders stay 0,
                // and the picture has none.
                if (borders.size() == 4) {
                    picture.left = borders[0];
                    picture.top = borders[1];
                    picture.right = borders[2];
                    picture.bottom = borders[3];
                }
                table[picture.name] = picture;
            }
        }
        return table;
    }
}

const Pictures::Picture* Pictures::Find(std::string_view name) {
    static Table table = Load();
    // An entry without a texture is a name that failed before, so it isn't loaded again.
    if (const auto found = table.find(name); found != table.end())
        return found->second.texture ? &found->second : nullptr;
    // Adding to a std::map moves no other entry, so pointers returned earlier stay valid.
    Picture& picture = table[std::string(name)];  // also remembers what is missing
    picture.name = name;
    picture.texture = Texture::Load(name);
    if (!picture.texture) return nullptr;
    picture.width = picture.texture.Width();
    picture.height = picture.texture.Height();
    return &picture;
}

const Pictures::Picture& Pictures::Of(const Texture& texture) {
    static std::map<const void*, Picture> table;
    Picture& picture = table[texture.Data()];
    if (!picture.texture) picture = {texture.Name(), texture, 0, 0, texture.Width(), texture.Height()};
    return picture;
}
