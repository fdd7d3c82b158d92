/*
 * Turns models, items and maps into packed model data. A layout is built from the art, its faces
 * are baked with light and merged, and a Packer puts them into ModelData as levels, each for a
 * range of distances. Models and items go through Assemble, which may add coarse levels;
 * AssembleMap does these steps itself, because scenery, moving parts and water are each treated in
 * their own way.
 */
#include "Assembly.h"

#include <algorithm>
#include <future>

#include "Coarse.h"
#include "Elements.h"
#include "Flicker.h"
#include "MapLayout.h"
#include "Packing.h"
#include "Sea.h"
#include "Threads.h"

namespace {
    constexpr float Far = 24, Afar = 40;  // meters from the eye to the chunk
    constexpr float Worthwhile = 0.7f;    // a coarse form has at most that share of the faces

    using Rooms = std::vector<ModelData::Room>;

    std::vector<DrawnFace> MergedUnlit(const std::vector<Face>& faces, Detail detail = Detail::Near) {
        return Merge(faces, std::vector<FaceLight>(faces.size()), detail);
    }

    // What stands by the hundred has large faces. There a post that covers a corner would darken the planks far and
    // wide: it takes the shade of the others.
    void UncoverCorners(const Face& face, FaceLight& light) {
        constexpr float covered = 0.16f, large = 0.5f;  // meters
        const float width = Vector3::Distance(face.corners[0], face.corners[1]);
        const float height = Vector3::Distance(face.corners[1], face.corners[2]);
        if (std::min(width, height) < large) return;
        float sum = 0;
        int seen = 0;
        for (const float shade : light.shades) {
            // Shades of 0.1, 0.4, 0.6 and 0.8 give 1.8 over 3, so the 0.1 becomes 0.6. If all are
            // covered, `seen` stays 0 and the face keeps its shades.
            if (shade <= covered) continue;
            sum += shade;
            seen++;
        }
        for (float& shade : light.shades)
            if (seen && shade <= covered) shade = sum / float(seen);
    }

    // On maps what moves is baked on its own; the parts of a model shade each other as they rest.
    std::vector<DrawnFace> Merged(Layout& layout, int first, const Rooms& rooms = {}, Detail detail = Detail::Near) {
        std::vector<std::vector<DrawnFace>> merged(layout.parts.size());
        std::optional<Solids> whole;
        if (!first) {
            whole.emplace(layout);
            for (size_t i = 0; i < layout.boxes.size(); i++) layout.boxes[i].solidNumber = int(i);
        }
        // Each part writes only to its own slot, so no lock is needed, and joining the slots by
        // index gives the same order of faces whichever part is done first. Slots before `first`
        // stay empty.
        ForAll(merged.size(), [&](size_t part) {
            if (int(part) < first) return;
            const std::vector<Face> faces = FacesOf(layout, int(part));
            std::vector<FaceLight> light = Bake(faces, whole ? *whole : Solids(layout, int(part)), layout.lamps, rooms);
            for (size_t i = 0; i < faces.size() && detail == Detail::Many; i++) UncoverCorners(faces[i], light[i]);
            merged[part] = Merge(faces, light, detail);
        });
        std::vector<DrawnFace> all;
        for (const auto& part : merged) all.insert(all.end(), part.begin(), part.end());
        return all;
    }
}

static Detail DetailOf(const Art& art, const std::string& model) {
    return IsTrue(art.Model(model).Top(), "many") ? Detail::Many : Detail::Near;
}

static void AddCoarse(const Layout& layout, std::vector<Packer::Level>& levels) {
    // Counted before levels are added: beside a fine form of 1000 faces, a coarse form or an
    // outline may have 700, or it is dropped. The two are judged apart, so a model can get both,
    // either or neither.
    const size_t most = size_t(float(levels[0].faces.size()) * Worthwhile);
    Layout coarse = CoarseOf(layout), outline = OutlineOf(layout);
    std::vector<DrawnFace> afar = Merged(coarse, 0, {}, Detail::Coarse), shadow;
    for (size_t part = 0; part < layout.parts.size(); part++) {
        const std::vector<DrawnFace> merged = MergedUnlit(FacesOf(outline, int(part)), Detail::Coarse);
        shadow.insert(shadow.end(), merged.begin(), merged.end());
    }
    if (afar.size() <= most) {
        levels[0].to = CoarseFrom;
        levels.push_back({.faces = std::move(afar), .from = CoarseFrom, .castsShadow = false});
    }
    if (shadow.size() <= most) {
        // The outline takes over the shadow from the fine form. Its level begins at infinity, so
        // no finite distance reaches it.
        levels[0].castsShadow = false;
        levels.push_back({.faces = std::move(shadow), .from = std::numeric_limits<float>::infinity()});
    }
}

static ModelData Assemble(const Art& art, Layout& layout, Detail detail = Detail::Near) {
    ModelData data;
    Packer packer(art, layout, data);
    packer.AddLayout();
    std::vector<Packer::Level> levels{{Merged(layout, 0, {}, detail)}};
    if (detail == Detail::Near && IsFine(layout)) AddCoarse(layout, levels);
    packer.Add(levels, {});
    return data;
}

ModelData AssembleModel(const Art& art, const std::string& name) {
    Layout layout;
    layout.keepsModelsWhole = true;
    Builder(art, layout).BuildModel(name, {});
    CheckForFlicker(layout);
    ModelData data = Assemble(art, layout, DetailOf(art, name));
    data.hold = art.Model(name).Top().attribute("hold").value();
    return data;
}

ModelData AssembleItem(const Art& art, const TableItem& item, bool onDummy) {
    Layout layout = item.Build(art, onDummy);
    // Armor returns before the art is asked for item.model, so neither `many` nor `hold` is looked
    // up for it.
    if (item.IsArmor()) return Assemble(art, layout);
    ModelData data = Assemble(art, layout, DetailOf(art, item.model));
    data.hold = art.Model(item.model).Top().attribute("hold").value();
    return data;
}

ModelData AssembleMap(const Art& art, const std::string& name, const Soil* chosen) {
    ModelData data;
    MapLayout map(art, name, chosen);
    data.isMap = true;
    // Has to come before the baking and the sea, which read the rooms and the water level from
    // `data`.
    map.Describe(data);
    CheckForFlicker(map.near);
    Packer packer(art, map.near, data);
    packer.AddLayout();

    std::vector<Face> faces = FacesOf(map.near, 0);
    // Moves the scenery behind the rest and keeps the order within both groups. The hills are
    // copied out before the erase, which would leave nothing to copy.
    const auto scenery = std::ranges::stable_partition(faces, [](const Face& face) { return !face.isScenery; });
    const std::vector<Face> hills(scenery.begin(), scenery.end()), clouds = FacesOf(map.sky, 0, true);
    faces.erase(scenery.begin(), faces.end());
    packer.Add({{MergedUnlit(hills)}}, {.castsShadow = false});
    packer.Add({{MergedUnlit(clouds)}}, {.castsShadow = false, .fog = 0.62f});

    // What is seen from further away is made at the same time.
    std::future<std::vector<DrawnFace>> afar;
    // The task uses `map` and `data` by reference, so data.rooms must not change until afar.get().
    // The future is declared after both: if something below throws, its destructor waits for the
    // task while they still exist.
    if (map.HasAfar())
        afar = std::async([&] {
            std::vector<Face> lighter = FacesOf(map.afar, 0);
            std::erase_if(lighter, [](const Face& face) { return face.isScenery; });
            const Solids solids(map.afar, 0);
            std::vector<FaceLight> light = Bake(lighter, solids, map.afar.lamps, data.rooms);
            HideInsides(lighter, solids, light);
            return Merge(lighter, light, Detail::Afar);
        });
    const std::vector<FaceLight> light = Bake(faces, *map.solids, map.near.lamps, data.rooms);
    std::vector<Packer::Level> levels;
    if (chosen) {  // to build on: its triangles count with those of what will stand there
        levels.push_back({Merge(faces, light, Detail::Many)});
    } else {
        // One level ends at 24 m, where the next begins. That one is cut off at 40 m only if afar
        // faces follow.
        levels.push_back({Merge(faces, light, Detail::Near), 0, Far});
        levels.push_back({.faces = Merge(faces, light, Detail::Far), .from = Far, .castsShadow = false});
    }
    // Moving parts are baked apart and go into each level made so far; left out of the second,
    // they would vanish at 24 m. The afar level is added after this loop and goes without them.
    for (const DrawnFace& face : Merged(map.near, 1, data.rooms))
        for (Packer::Level& level : levels) level.faces.push_back(face);
    if (map.HasAfar()) {
        levels[1].to = Afar;
        levels.push_back({.faces = afar.get(), .from = Afar, .castsShadow = false});
    }
    packer.Add(levels, {});

    // Water is optional. Its surface and foam are packed apart from the land because each has its
    // own fog and alpha.
    if (const pugi::xml_node water = art.Map(name).Top().child("water")) {
        const Sea sea(art, map, data.surroundings.waterLevel, art.TheTiles().Layer(water.attribute("tile").value()));
        packer.Add({{sea.Surface()}}, {.castsShadow = false, .fog = 0.75f, .alpha = Number(water, "alpha", 1)});
        if (map.left == map.right) return data;  // no shore
        packer.Add({{sea.Foam()}}, {.castsShadow = false, .fog = 0.7f, .alpha = 0.62f});
    }
    return data;
}
