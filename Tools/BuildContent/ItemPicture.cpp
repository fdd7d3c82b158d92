/*
 * Draws the square pictures of models and items. PictureOfItem chooses the way: armor is assembled
 * anew on a dummy, a figure is posed by clips, something hung on a weapon is laid small over the
 * weapon's picture, and the rest is drawn as a plain model. Each way turns the model by a view and
 * ends in PictureOf; stickers then also get a paper edge. Poses are changed on copies, so the
 * caller's model stays as it was.
 */
#include "ItemPicture.h"

#include <algorithm>
#include <mutex>

#include "Assembly.h"
#include "Engine/Animation/Clip.h"
#include "Picture.h"

namespace {
    constexpr int Side = 256;  // twice the side of a slot; larger ones take twice as long to load

    Quaternion ViewOf(const Art& art, const std::string& name) {
        const pugi::xml_node model = art.Model(name).Top();
        if (model.attribute("view")) return Quaternion::Euler(Triple(model, "view"));
        return model.attribute("hold") ? Quaternion::Euler(12, 250, -34) : Quaternion::Euler(24, 215, 0);
    }

    // Puts its joints where the clip has them after so many seconds.
    // What is no person names its own folder: "stoker/aim".
    void PutInto(ModelData& figure, const std::string& clip, float time = 0) {
        static std::mutex reading;  // the engine reads clips in one thread
        const std::lock_guard lock(reading);
        // "idle" becomes "character/idle", while "stoker/aim" stays as it is.
        const std::string path = (clip.find('/') == clip.npos ? "character/" : "") + clip;
        const Clip* const found = Clip::Find(path);
        if (!found) throw BadValue("there is no clip \"" + clip + "\" for figures");
        Art::Note("Assets/Clips/" + path + ".xml");
        for (const Clip::Part& part : found->parts) {
            const auto isIt = [&](const ModelData::Part& one) { return Clip::FindNumber(one.name) == part.number; };
            const auto joint = std::ranges::find_if(figure.parts, isIt);
            // A clip may move joints that this figure lacks; they are passed over.
            if (joint == figure.parts.end()) continue;
            // The clip's pose is put on top of the present one, not in its place, so several calls
            // add up: a joint at 1.0 that is moved by 0.1 ends at 1.1.
            const Pose rest = joint->rest, moved = part.At(time);
            joint->rest = {rest.position + moved.position, rest.rotation * moved.rotation, rest.scale * moved.scale};
        }
    }

    // Cut out of white paper, with an edge all around.
    Texture CutOut(const Texture& picture) {
        constexpr int edge = 7;
        Texture sticker(Side, Side);
        const int left = (Side - picture.Width()) / 2, low = (Side - picture.Height()) / 2;
        // Takes places on the sticker and gives clear color outside the picture, so the search for
        // paper may run past its borders.
        const auto pixel = [&](int x, int y) {
            x -= left;
            y -= low;
            return x < 0 || y < 0 || x >= picture.Width() || y >= picture.Height() ? Color::Clear : picture.Pixel(x, y);
        };
        for (int y = 0; y < Side; y++)
            for (int x = 0; x < Side; x++) {
                // The paper is as opaque as the strongest pixel within a disc of 7 pixels, which
                // rounds its corners: 4 and 5 steps away counts (41 of 49), 5 and 5 doesn't (50).
                float paper = 0;
                for (int row = -edge; row <= edge; row++)
                    for (int column = -edge; column <= edge; column++)
                        if (row * row + column * column <= edge * edge)
                            paper = std::max(paper, pixel(x + column, y + row).a);
                // Paper first, since the picture is blended onto it.
                sticker.SetPixel(x, y, Color{0.97f, 0.94f, 0.89f, paper});
                sticker.BlendPixel(x, y, pixel(x, y));
            }
        return sticker;
    }

    // From the knees up, so that one sees who it is and what he does.
    Texture Portrait(const Art& art, const TilePatches& tiles, const TableItem& item, ModelData figure) {
        const bool isGesture = !item.clip.empty();
        // The goggles go up first, and the clip then adds its own movement to that pose.
        PutInto(figure, "goggles-up");
        PutInto(figure, isGesture ? item.clip : "idle", item.moment.empty() ? 0 : std::stof(item.moment));
        const Quaternion view =
            item.view.empty() ? ViewOf(art, item.model) : Quaternion::Euler(Value(item.view).As<Vector3>());
        // 16 pixels less leave 8 on each side, room for the paper edge of 7.
        if (item.path.starts_with("stickers/")) return CutOut(PictureOf(figure, tiles, view, Side - 16, 1.1f));
        return PictureOf(figure, tiles, view, Side, isGesture ? 1.25f : 1.1f);
    }

    // Plates from the front, the arm with its elbow bent, the legs apart.
    Texture Worn(const TilePatches& tiles, const TableItem& item, ModelData armor) {
        Quaternion view = Quaternion::Euler(10, 155, 0);
        if (item.type == "Body") view = Quaternion::Euler(6, 166, 0);
        if (item.type == "Arms") {
            view = Quaternion::Euler(14, 100, 0);
            // The joint must be there, as nothing checks the search: TableItem::Build adds
            // Elbow_Right for arms before it stops at the left arm of a dummy.
            ModelData::Part& elbow = *std::ranges::find(armor.parts, "Elbow_Right", &ModelData::Part::name);
            elbow.rest.rotation = Quaternion::Euler(-100, 0, 0);
        }
        // Both sides move away from the middle alike: 0.1 becomes 0.15, and -0.1 becomes -0.15.
        if (item.type == "Legs")
            for (ModelData::Part& joint : armor.parts) joint.rest.position.x *= 1.5f;
        return PictureOf(armor, tiles, view, Side);
    }

    // In the lower right, which weapons leave free.
    Texture Before(Texture picture, const Texture& small) {
        // Rows start at 0 in both pictures, so they share their lower edge; only x is shifted, by
        // 128 for a small picture of 128 in one of 256.
        for (int y = 0; y < small.Height(); y++)
            for (int x = 0; x < small.Width(); x++)
                picture.BlendPixel(picture.Width() - small.Width() + x, y, small.Pixel(x, y));
        return picture;
    }
}

Texture PictureOfModel(const Art& art, const TilePatches& tiles, const std::string& name, const ModelData& model) {
    return PictureOf(model, tiles, ViewOf(art, name), Side);
}

Texture PictureOfItem(const Art& art, const TilePatches& tiles, const TableItem& item, const ModelData& model) {
    // Has to come before the search for a figure, because TableItem::Build names the part of a
    // body armor Body_Rotate too.
    if (item.IsArmor()) return Worn(tiles, item, AssembleItem(art, item, true));
    if (std::ranges::count(model.parts, "Body_Rotate", &ModelData::Part::name))
        return Portrait(art, tiles, item, model);
    if (item.weapon.empty()) return PictureOfModel(art, tiles, item.model, model);
    const TableItem& weapon = item.weapon[0];
    const Texture small = PictureOf(model, tiles, ViewOf(art, item.model), Side / 2);
    return Before(PictureOfModel(art, tiles, weapon.model, AssembleItem(art, weapon)), small);
}
