/*
 * Turns the file of a map into layouts of boxes, lands and lamps. The constructor first gathers
 * the pieces, which are the map and its places, then their rooms and lands, and only then builds
 * the sky and what is near. The order matters: the solids are made from what stands near, and
 * strewing asks them where there is room and adds to them. Where lighter models are given, the
 * same pieces and the solid strewn things are built a second time for afar. Describe reads the
 * surroundings from the map's own file, apart from all this.
 */
#include "MapLayout.h"

#include <algorithm>

#include "Chance.h"
#include "Elements.h"
#include "Engine/Describe/Type.h"

using pugi::xml_node;

namespace {
    bool Is(const xml_node& element, std::string_view name) { return element.name() == name; }
    // Stand passes these over, because the constructor handles each of them in its own way. Built
    // here as well, they would be there twice.
    bool StandsAside(const xml_node& e) {
        return Is(e, "ground") || Is(e, "scatter") || Is(e, "place") || Is(e, "sky");
    }
    bool IsSpawn(const xml_node& e) {
        return Is(e, "point") && std::string_view(e.attribute("name").value()).starts_with("Spawn");
    }
}

MapLayout::MapLayout(const Art& art, const std::string& name, const Soil* chosen) : _art(art), _file(art.Map(name)) {
    const xml_node top = _file.Top();
    // The map itself comes first and unmoved, so its lands also come first. Only its own places
    // are followed, not those that a place names in turn.
    _pieces.push_back({&_file, {}, false, {}});
    for (const xml_node& place : top.children("place"))
        _file.Try(place, [&] {
            const std::vector<float> at = Numbers(place, "at");
            if (at.size() != 2)
                throw BadValue("the at of a place is two numbers: how far its map is moved along x and z");
            std::optional<int> roof;
            if (place.attribute("roof")) roof = art.TheTiles().Layer(place.attribute("roof").value());
            // An at of 40 and -10 moves everything of that map by (40, 0, -10); a place can't be
            // raised or lowered.
            _pieces.push_back({&art.Map(place.attribute("map").value()), {at[0], 0, at[1]}, true, roof});
        });
    for (Piece& piece : _pieces) {
        for (const xml_node& e : piece.file->Top().children("room"))
            piece.file->Try(e, [&] {
                // A room at (10, 2, 5) with the size (4, 4, 6) reaches from (8, 0, 2) to (12, 4,
                // 8).
                const Vector3 middle = Triple(e, "at") + piece.shift, half = Triple(e, "size") / 2;
                rooms.push_back({middle - half, middle + half, Number(e, "ambient")});
            });
        for (const xml_node& e : piece.file->Top().children("ground"))
            piece.file->Try(e, [&] {
                Land land(e, art.TheTiles(), piece.shift, chosen);
                // Leaves only this ground; the next one of the place is still read.
                if (piece.isPlace && land.isScenery) return;
                // An index and not a pointer, since _lands may move while it grows. Only the first
                // land of a piece is kept, and Scatter strews on that one alone.
                if (piece.land < 0) piece.land = int(_lands.size());
                _lands.push_back(std::move(land));
            });
    }
    for (const Land& land : _lands) {
        // The first land sets all four borders. Were they widened from 0 instead, a land from 50
        // to 90 would seem to begin at 0. Without any land they stay 0.
        const bool first = &land == &_lands[0];
        left = first ? land.left : std::min(left, land.left);
        right = first ? land.Right() : std::max(right, land.Right());
        south = first ? land.south : std::min(south, land.south);
        north = first ? land.North() : std::max(north, land.North());
    }
    // Has to be filled before the loop below, as HasAfar looks at it.
    for (const xml_node& e : top.children("afar")) _lighter[e.attribute("model").value()] = e.attribute("as").value();

    for (Layout* layout : {&near, &afar, &sky}) {
        layout->parts.push_back({name, -1, {}});
        layout->keepsModelsWhole = HasAfar() && layout != &sky;
    }
    Builder(art, sky).Build(top.child("sky"), {.file = &_file, .still = true});

    near.lands.assign(_lands.begin(), _lands.end());
    Stand(near, {});
    // After Stand, so that walls and furniture count, and before Scatter, which needs them.
    solids.emplace(near, 0);
    for (const Piece& piece : _pieces) {
        // Counts the scatters of each piece from 1. The same file is thus strewn alike in every
        // build, but a new scatter put before others changes where theirs lie.
        int seed = 0;
        for (const xml_node& e : piece.file->Top().children("scatter"))
            piece.file->Try(e, [&] { Scatter(piece, e, ++seed); });
    }
    if (!HasAfar()) return;
    afar.lands = near.lands;
    const Given light{.still = true, .afar = &_lighter};
    Stand(afar, light);
    // Uses the places that were found for near instead of drawing lots again, so a tree stands at
    // the same spot from both distances. What isn't solid is left out from afar.
    for (Strewn& one : _strewn) {
        if (!one.given.solid) continue;
        one.given.still = true;
        one.given.afar = &_lighter;
        Builder(art, afar).BuildOne(one.element, one.given);
    }
    afar.boxes.insert(afar.boxes.end(), near.panes.begin(), near.panes.end());
    // What hangs in a house lights only its windows from afar, as its walls are closed there.
    const Solids closed(afar, 0);
    for (const Layout::Lamp& lamp : near.lamps)
        if (!closed.IsFilled(lamp.place)) afar.lamps.push_back(lamp);
}

// Where lands overlap the highest counts. Land::None therefore has to lie below every real height.
float MapLayout::Height(float x, float z) const {
    float height = Land::None;
    for (const Land& land : _lands) height = std::max(height, land.Height(x, z));
    return height;
}

// Sets up all that stands on the land.
void MapLayout::Stand(Layout& layout, const Given& more) {
    Builder builder(_art, layout);
    for (const Piece& piece : _pieces) {
        Given given = more;
        given.file = piece.file;
        given.roof = piece.roof;
        given.pose.position = piece.shift;
        given.hasLand = !piece.isPlace;
        // The builder asks in the piece's own coordinates: for a place moved by 40 along x, its 5
        // is the map's 45. All lands are asked, so a place also finds the ground of the map.
        given.height = [this, shift = piece.shift](float x, float z) { return Height(x + shift.x, z + shift.z); };
        for (const xml_node& e : piece.file->Top().children()) {
            const bool isLeftOut = StandsAside(e) || (piece.isPlace && IsSpawn(e));
            if (e.type() == pugi::node_element && !isLeftOut) builder.BuildOne(e, given);
        }
    }
}

// Strews one of the children over a share of the cells with these soils; not where something stands.
void MapLayout::Scatter(const Piece& piece, const xml_node& element, int seed) {
    if (piece.land < 0) throw BadValue("there is no ground to scatter anything on");
    const Land& land = _lands[piece.land];
    const std::string_view soils = element.attribute("on").value();
    const float share = Number(element, "share");
    const std::vector<float> toward = Numbers(element, "toward");
    std::vector<xml_node> children;
    for (const xml_node& child : element.children())
        if (child.type() == pugi::node_element) children.push_back(child);
    if (children.empty()) throw BadValue("<scatter> needs something in it to strew");

    for (int row = 0; row < land.depth; row++)
        for (int column = 0; column < land.width; column++) {
            // The same cell, seed and add give the same number again. Each question has its own
            // add, and these lie well apart, so that scatters with neighboring seeds don't draw
            // the same lots.
            const auto chance = [&](int add) { return Chance(column, seed + add, row); };
            const float y = land.CellHeight(column, row);
            // The attribute is a plain run of soil keys; a cell counts if its key is found
            // anywhere in it.
            if (y == Land::None || soils.find(land.SoilOf(column, row).key) == soils.npos) continue;
            if (chance(0) >= share) continue;
            // Keeps off the outer 0.15 of the cell on each side: a chance of 0 gives 0.15, one of
            // 0.5 the middle. So things in neighboring cells don't end up on one spot.
            const float x = land.left + (float(column) + 0.15f + 0.7f * chance(20)) * land.cell;
            const float z = land.south + (float(row) + 0.15f + 0.7f * chance(40)) * land.cell;
            constexpr float floor = 0.02f, ceiling = 3;  // nothing grows in houses
            const auto isFilled = [&](float above) { return solids->IsFilled({x, y + above, z}); };
            if (isFilled(floor) || isFilled(0.2f) || isFilled(ceiling)) continue;

            float turn = chance(90) * 360;
            // The angle is measured from z toward x: a target straight along x gives 90 degrees.
            // Without two numbers in toward the turn is by chance.
            if (toward.size() == 2) turn = std::atan2(toward[0] - x, toward[1] - z) * Degrees;
            const Vector3 scale = Vector3::One * (0.75f + 0.5f * chance(80));
            const Pose pose{{x, y, z}, Quaternion::Euler(0, turn, 0), scale};
            const Given given{.file = piece.file, .pose = pose, .solid = IsTrue(element, "solid")};
            // With three children a chance of 0.5 gives 1.5 and so the second one. The chance has
            // to stay below 1, or this would reach past the last.
            const xml_node one = children[size_t(chance(60) * float(children.size()))];
            const size_t before = near.boxes.size();
            Builder(_art, near).BuildOne(one, given);
            _strewn.push_back({one, given});
            // Only the boxes that were just added, so that whatever is strewn later keeps clear of
            // them. Those of parts other than the model itself aren't counted.
            for (size_t i = before; i < near.boxes.size(); i++)
                if (!near.boxes[i].part) solids->Add(near.boxes[i]);
        }
}

void MapLayout::Describe(ModelData& data) const {
    const auto color = [](const Vector3& c) { return Color{c.x, c.y, c.z}; };
    const xml_node top = _file.Top();
    ModelData::Surroundings& all = data.surroundings;
    data.rooms = rooms;
    data.bounds = Numbers(top.child("bounds"), "line");
    all.shadowSpan = Number(top, "shadow", all.shadowSpan);
    // Checked before anything is read from these four. Rooms, bounds and the shadow's span are
    // already set by then.
    for (const char* needed : {"sun", "ambient", "fog", "sky"})
        if (!top.child(needed)) return _file.Report(top, "a map needs <" + std::string(needed) + ">");
    const xml_node sun = top.child("sun");
    const xml_node ambient = top.child("ambient");
    const xml_node fog = top.child("fog");
    const xml_node sky = top.child("sky");
    const xml_node camera = top.child("camera");
    const xml_node water = top.child("water");
    _file.Try(sun, [&] {
        all.toSun = Triple(sun, "toward").Normalized();
        all.sun = color(ShiningOf(sun, "color").Light());
    });
    _file.Try(ambient, [&] {
        all.sky = color(ShiningOf(ambient, "sky").Light());
        all.ground = color(ShiningOf(ambient, "ground").Light());
    });
    _file.Try(fog, [&] {
        all.fogStart = Number(fog, "start");
        all.fogEnd = Number(fog, "end");
        all.fogMost = Number(fog, "max");
    });
    _file.Try(sky, [&] {
        all.horizon = color(*Tint(sky, "horizon"));
        all.middle = color(*Tint(sky, "mid"));
        all.zenith = color(*Tint(sky, "zenith"));
        // Without a glow of its own the sky glows in the color of the horizon, and the strength
        // keeps its default.
        all.glow = all.horizon;
        if (!sky.attribute("glow")) return;
        const Shining glow = ShiningOf(sky, "glow");
        all.glow = color(glow.color);
        all.glowStrength = glow.strength;
    });
    _file.Try(camera, [&] {
        all.camera = {Triple(camera, "at"), Quaternion::Euler(Triple(camera, "turn"))};
        all.fieldOfView = Number(camera, "fov", all.fieldOfView);
    });
    if (water) all.waterLevel = Number(water, "level");
}
