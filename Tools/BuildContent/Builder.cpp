/*
 * Turns the elements of model and map files into the flat lists of a layout: boxes, panes, plants,
 * lamps, points, parts and obstacles. BuildOne picks a Make method by the element's name and calls
 * it for each place that the element takes. Parts, used models and the models in holes lead back
 * into Build or BuildModel with a changed copy of Given, so what is handed down reaches what lies
 * below and not the neighbors. Poses are multiplied on the way down, so those in the lists are
 * already counted from the outermost model.
 */
#include "Builder.h"

#include <algorithm>

#include "Chance.h"
#include "Engine/Describe/Type.h"
#include "Engine/Text/Text.h"

using pugi::xml_node;

// One of the places that an element takes: itself, the others of its row, and their mirrored twins.
struct Builder::Place {
    // The step times the number in the row. The sides are 1, or -1 for a mirrored twin.
    Vector3 shift;
    float sideX, sideZ;
    const Given& given;

    // A place of two numbers stands on the land.
    Vector3 Read(const std::vector<float>& numbers) const {
        // An element without a place still follows its row and its mirror.
        if (numbers.empty()) return {shift.x * sideX, shift.y, shift.z * sideZ};
        if (numbers.size() != 2 && numbers.size() != 3)
            throw BadValue("a place has three numbers, or on maps two and stands on the land");
        const bool onLand = numbers.size() == 2;
        Vector3 place = Vector3{numbers[0], onLand ? 0 : numbers[1], numbers.back()} + shift;
        place = {place.x * sideX, place.y, place.z * sideZ};
        // Asked after shift and mirror, so each twin stands on the ground at its own spot, and not
        // below height 0. With at="3 5", a shift of 2 along x and x mirrored, that is the ground
        // at -5, 5.
        if (onLand && given.height) place.y = std::max(0.f, given.height(place.x, place.z));
        return place;
    }
    Pose At(const xml_node& e, float scale = 1) const {
        const Vector3 turn = Triple(e, "turn");
        // Mirroring along x turns the angles around y and z about, along z those around x and y;
        // with both, the one around y stays as it was. The scale is not made negative, so what
        // stands here is placed and turned like a twin but not flipped in itself.
        const Quaternion rotation = Quaternion::Euler(turn.x * sideZ, turn.y * sideX * sideZ, turn.z * sideX);
        return given.pose * Pose{Read(Numbers(e, "at")), rotation, Vector3::One * scale};
    }
};

void Builder::Build(const xml_node& element, const Given& given) {
    for (const xml_node& child : element.children())
        if (child.type() == pugi::node_element) BuildOne(child, given);
}

void Builder::BuildOne(const xml_node& e, const Given& given) {
    using Maker = void (Builder::*)(const xml_node&, const Place&, const Given&);
    static const std::map<std::string_view, Maker> makers = {
        {"box", &Builder::MakeBox},
        {"beam", &Builder::MakeBeam},
        {"pane", &Builder::MakePane},
        {"plant", &Builder::MakePlant},
        {"lamp", &Builder::MakeLamp},
        {"point", &Builder::MakePoint},
        {"part", &Builder::MakePart},
        {"use", &Builder::MakeUse},
    };
    given.file->Try(e, [&] {
        // Land is laid once, so it is dealt with before count, step and mirror are read.
        if (e.name() == std::string_view("ground")) {
            if (!given.hasLand) return;
            Land& land = _layout.lands.emplace_back(e, _art.TheTiles(), Vector3::Zero);
            land.pose = given.pose;
            return;
        }
        const auto maker = makers.find(e.name());
        // Elements with other names are passed over without an error.
        if (maker == makers.end()) return;
        std::vector<float> step = Numbers(e, "step");
        // Two numbers are x and z. Without a step all three become 0, and a row would stand on one
        // spot.
        if (step.size() == 2) step = {step[0], 0, step[1]};
        step.resize(3);
        const std::string_view mirror = e.attribute("mirror").value();
        const auto hasTwin = [&](char axis) { return mirror.find(axis) != mirror.npos; };
        // A count of 3 with mirror="x" makes 6 places, with mirror="xz" 12. The unmirrored one
        // comes first in each step of the row.
        for (int i = 0, count = int(Number(e, "count", 1)); i < count; i++)
            for (const float x : {1.f, -1.f})
                for (const float z : {1.f, -1.f}) {
                    if ((x < 0 && !hasTwin('x')) || (z < 0 && !hasTwin('z'))) continue;
                    (this->*maker->second)(e, {Vector3{step[0], step[1], step[2]} * float(i), x, z, given}, given);
                }
    });
}

// Takes its own copy of Given, since it changes much of it for this model and what lies below.
void Builder::BuildModel(const std::string& name, Given given) {
    const DataFile* file = nullptr;
    if (given.afar) {
        const auto lighter = given.afar->find(name);
        // A model may have a lighter one that stands for it from afar; an empty name there means
        // that it is left out.
        if (lighter != given.afar->end() && lighter->second.empty()) return;
        file = &_art.Model(lighter == given.afar->end() ? name : lighter->second);
    } else {
        file = &_art.Model(name);
    }
    const xml_node top = file->Top();
    if (given.afar && IsTrue(top, "near")) return;

    // Counts how deep models are nested, not how many there are, as each one raises only its own
    // copy.
    if (++given.depth > 20) throw BadValue("models stand in each other without end; does " + name + " use itself?");
    given.file = file;
    // The first one on the way down sets it, and everything below keeps that place.
    if (!given.stand && _layout.keepsModelsWhole) given.stand = given.pose.position;
    given.near |= IsTrue(top, "near");
    // Places inside a model are counted from the model, so two numbers no longer ask for the land.
    given.height = nullptr;
    given.texels = int(Number(top, "texels", 16));
    // The finer the texels, the shorter the reach: 16 give 2, 32 give 1, and from 64 on it is 0.4,
    // or 0.3 with `hold`.
    given.reach = given.texels < 32 ? 2 : given.texels < 64 ? 1 : top.attribute("hold") ? 0.3f : 0.4f;
    // Paint that was handed down goes before the model's own. Sheet and dyes are replaced, as they
    // describe this file.
    if (!given.paint) given.paint = PaintOf(top);
    given.sheet = Numbers(top, "sheet");
    given.dyes = Tints(top.attribute("dyes").value());
    // What moves in a model that stands in another one hangs on a joint with the model's name.
    const bool hasJoints = top.find_node([](const xml_node& e) {
        return e.name() == std::string_view("point") || (e.name() == std::string_view("part") && e.attribute("name"));
    });
    // The outermost model gets a part in any case, so that there is a root to hang things on.
    // AddPart still reads the old joint as the parent. `part` stays as it was, so the model's own
    // boxes go on belonging to the part above.
    if (!given.still && (_layout.parts.empty() || hasJoints)) given.joint = AddPart(name, given);
    Build(top, given);
}

Paint Builder::ReadPaint(const std::string& text) const {
    // Splits before the first # and drops the one character between tile and colors. "steel #..."
    // gives "steel"; a text that starts with # has no tile, and one without # is all tile.
    const size_t colors = std::min(text.find('#'), text.size());
    const std::string tile = text.substr(0, colors && colors < text.size() ? colors - 1 : colors);
    Paint paint{{}, Tints(text.substr(colors))};
    if (!tile.empty()) paint.tile = _art.TheTiles().Layer(tile);
    return paint;
}

int Builder::AddPart(const std::string& name, const Given& given) {
    // The first part is the root and has no parent, told by -1. Others are given by their place in
    // the list, so parts must not be reordered or removed once their numbers have been handed out.
    _layout.parts.push_back({name, _layout.parts.empty() ? -1 : given.joint, given.pose});
    return int(_layout.parts.size()) - 1;
}

std::optional<int> Builder::TileOf(const xml_node& e, const char* name) const {
    // Nothing is told apart from any tile, so callers can fall back on another side.
    const pugi::xml_attribute attribute = e.attribute(name);
    if (!attribute) return {};
    return _art.TheTiles().Layer(attribute.value());
}

std::optional<Layout::Sheet> Builder::SheetOf(const xml_node& e, const Given& given) {
    const std::vector<float> at = Numbers(e, "sheet");
    if (at.empty()) return {};
    if (given.sheet.size() != 2)
        throw BadValue(
            "a box with a place in a picture needs a <model> that says how large the picture is: "
            "sheet=\"128 64\"");
    if (at.size() != 5 && at.size() != 7)
        throw BadValue(
            "a place in the picture is its corner and the box's width, height and depth there, "
            "and of a piece its rows from the top");
    const bool isPiece = at.size() == 7;
    // Five numbers take all rows of the box, seven only those from the sixth to the seventh: a
    // height of 12 gives rows 0 to 12, while 4 and 8 at the end give rows 4 to 8.
    const float first = isPiece ? at[5] : 0, last = isPiece ? at[6] : at[3];
    return Layout::Sheet{at[0], at[1], at[2], at[3], at[4], first, last, given.sheet[0], given.sheet[1]};
}

// A box with neither tile nor tint wears the paint that was handed down to its model.
Layout::Box Builder::Painted(const xml_node& e, const Given& given) const {
    const std::optional<int> tile = TileOf(e);
    const std::optional<Vector3> tint = Tint(e);
    const Paint& paint = given.paint;
    // One of the two is enough to turn down the paint: a box with a tint but no tile gets "plain",
    // not the tile of the paint.
    const bool own = tile || tint || !paint;
    Layout::Box box;
    box.source = SourceOf(e, given);
    box.side = (own ? tile : paint.tile).value_or(_art.TheTiles().Layer("plain"));
    // Must come before the other sides are chosen, for they fall back on this one: bottom on top,
    // back on front, and top and front on side.
    if (given.roof && _art.TheTiles().Name(box.side).starts_with("roof")) box.side = *given.roof;
    box.top = TileOf(e, "top").value_or(box.side);
    box.bottom = TileOf(e, "bottom").value_or(box.top);
    box.front = TileOf(e, "front").value_or(box.side);
    box.back = TileOf(e, "back").value_or(box.front);
    // A tint that equals one of the model's dyes is swapped for the paint's tint of the same
    // number: with two dyes and two tints, a box in the second dye gets the second tint. If the
    // paint has too few tints, the box keeps its own.
    const auto dye = std::ranges::find(given.dyes, tint);
    if (dye != given.dyes.end() && dye - given.dyes.begin() < long(paint.tints.size()))
        box.tint = paint.tints[size_t(dye - given.dyes.begin())];
    else if (own) box.tint = tint;
    else if (!paint.tints.empty()) box.tint = paint.tints[0];
    // A model without dyes is tinted by material instead: the second tint goes to steel, the third
    // to wood and leather. This goes before the box's own tint.
    if (own && tile && given.dyes.empty() && paint.tints.size() > 1) {
        const std::string& name = _art.TheTiles().Name(*tile);
        const auto isOf = [&](const char* material) { return name.starts_with(material); };
        if (isOf("steel")) box.tint = paint.tints[1];
        else if (paint.tints.size() > 2 && (isOf("planks") || isOf("beam") || isOf("leather") || isOf("hide")))
            box.tint = paint.tints[2];
    }
    box.glow = Number(e, "glow");
    box.texels = given.texels;
    box.reach = given.reach;
    box.sheet = SheetOf(e, given);
    box.fit = box.sheet || IsTrue(e, "fit");
    box.near = given.near;
    box.part = given.part;
    box.stand = given.stand;
    return box;
}

void Builder::MakeBox(const xml_node& e, const Place& place, const Given& given) {
    Layout::Box box = Painted(e, given);
    box.pose = place.At(e);
    box.size = Triple(e, "size");
    // CutHoles adds the pieces and their obstacles itself, so the whole box must not be added as
    // well.
    if (e.child("hole") || e.attribute("foot")) return CutHoles(e, box, given);
    _layout.boxes.push_back(box);
    AddObstacle(e, box.pose, box.size, given);
}

void Builder::AddObstacle(const xml_node& e, const Pose& pose, const Vector3& size, const Given& given) {
    // An element without the attribute counts as solid.
    if (given.solid && e.attribute("solid").value() != std::string_view("false"))
        _layout.obstacles.push_back({pose, size, given.part});
}

// One number, or two.
static std::pair<float, float> WidthAndDepth(const xml_node& e) {
    const std::vector<float> size = Numbers(e, "size");
    if (size.empty() || size.size() > 2)
        throw BadValue("the size of a <" + std::string(e.name()) + "> is one number or two");
    // With one number, first and last are the same, so it serves for both.
    return {size[0], size.back()};
}

void Builder::MakeBeam(const xml_node& e, const Place& place, const Given& given) {
    const Vector3 from = place.Read(Numbers(e, "from"));
    const Vector3 to = place.Read(Numbers(e, "to"));
    const Vector3 along = (to - from).Normalized();
    const auto [width, depth] = WidthAndDepth(e);
    // The cross product needs a way that does not run along the beam, so one that lies nearly
    // along z takes Right.
    const Vector3 other = std::abs(along.z) > 0.95f ? Vector3::Right : Vector3::Forward;
    const Vector3 side = Vector3::Cross(along, other).Normalized();
    Layout::Box box = Painted(e, given);
    // Its own up runs along the line.
    box.pose = given.pose * Pose{(from + to) / 2, Quaternion::Look(Vector3::Cross(side, along), along)};
    // The length goes into y because the pose turns y along the line. From 0 0 0 to 0 3 4 the beam
    // is 5 long with its middle at 0 1.5 2.
    box.size = {width, Vector3::Distance(from, to), depth};
    _layout.boxes.push_back(box);
    AddObstacle(e, box.pose, box.size, given);
}

// Where a lighter model stands for a house, its lit windows still lie where they are. Behind some nobody is at home.
void Builder::MakePane(const xml_node& e, const Place& place, const Given& given) {
    if (given.afar) return;
    Layout::Box pane = Painted(e, given);
    pane.pose = place.At(e);
    pane.size = Triple(e, "size");
    // Chance is asked with the window's place in quarters of a meter, not with a running count, so
    // the question does not change when other windows are added before it.
    const Vector3 at = pane.pose.position * 4;
    constexpr float lit = 0.5f;
    if (Chance(RoundUp(at.x), RoundUp(at.y), RoundUp(at.z)) > lit) return;
    pane.lit = ShiningOf(e, "color").Light();
    // Replaces the tiles that Painted chose; its texels, part and stand are kept.
    pane.side = pane.top = pane.bottom = pane.front = pane.back = _art.TheTiles().Layer("plain");
    pane.tint = Vector3{0.3f, 0.28f, 0.28f};
    _layout.panes.push_back(pane);
}

void Builder::MakePlant(const xml_node& e, const Place& place, const Given& given) {
    const auto [width, height] = WidthAndDepth(e);
    // A plant keeps a foot and a size but no pose, so the scale has to be worked into its size
    // here. Taking x is enough, since At scales all axes alike.
    const float scale = given.pose.scale.x;
    const Vector3 foot = given.pose.Point(place.Read(Numbers(e, "at")));
    _layout.plants.push_back({foot, width * scale, height * scale, *TileOf(e), Tint(e)});
}

void Builder::MakeLamp(const xml_node& e, const Place& place, const Given& given) {
    const Vector3 at = given.pose.Point(place.Read(Numbers(e, "at")));
    const Vector3 light = ShiningOf(e, "color").Light();
    _layout.lamps.push_back({at, light, Number(e, "reach"), Number(e, "halo"), given.part});
}

void Builder::MakePoint(const xml_node& e, const Place& place, const Given& given) {
    // What stands still gets no parts either, so a point would have no joint of its own model.
    if (given.still) return;
    const auto textOf = [&](const char* attribute) { return e.attribute(attribute).value(); };
    const Pose pose = place.At(e);
    const int group = int(Number(e, "group", 23));
    _layout.points.push_back({textOf("name"), given.joint, pose, textOf("model"), textOf("text"), group});
}

void Builder::MakePart(const xml_node& e, const Place& place, const Given& given) {
    // Leaves out the part with everything in it.
    if (std::ranges::count(given.without, std::string(e.attribute("name").value()))) return;
    Given below = given;
    below.pose = place.At(e);
    // A part without a name only moves and turns its content. A named one becomes a part of the
    // layout, with the joint above as its parent, and its boxes belong to it from here on.
    if (e.attribute("name") && !given.still) {
        below.part = below.joint = AddPart(e.attribute("name").value(), below);
        if (!below.stand) below.stand = below.pose.position;
    }
    Build(e, below);
}

void Builder::MakeUse(const xml_node& e, const Place& place, const Given& given) {
    Given below = given;
    below.pose = place.At(e, Number(e, "scale", 1));
    // Replaces the paint from above even when it is empty; BuildModel then takes the used model's
    // own.
    below.paint = PaintOf(e);
    below.source = SourceOf(e, given);
    if (e.attribute("without")) below.without = Text::Split(e.attribute("without").value(), ' ');
    BuildModel(e.attribute("model").value(), below);
}

namespace {
    // x, left and right are counted from the middle of the wall, bottom and top from its lower
    // edge.
    struct Hole {
        xml_node element;
        float x, left, right, bottom, top;
    };
    // Where a side of a wall is cut: at the edges of its holes, and where no piece may be longer than `longest`.
    std::vector<float> Cuts(
        float from, float to, float longest, const std::vector<Hole>& holes, float Hole::*low, float Hole::*high) {
        std::vector<float> all = {from, to};
        // The small margin keeps a sliver from being cut off at the end. If `longest` is the whole
        // length, no cuts are made but those of the holes.
        for (float at = from + longest; at < to - 0.001f; at += longest) all.push_back(at);
        for (const Hole& hole : holes)
            for (const float at : {hole.*low, hole.*high})
                if (at > from && at < to) all.push_back(at);
        std::ranges::sort(all);
        // Works only on the sorted list. A wall from -1.5 to 1.5 with a hole from -0.5 to 0.5 and
        // pieces of 1 has the hole's edges twice; what is left is -1.5, -0.5, 0.5 and 1.5.
        const auto doubles = std::ranges::unique(all, [](float a, float b) { return b - a <= 0.0001f; });
        all.erase(doubles.begin(), doubles.end());
        return all;
    }
    // Calls for each piece of a wall that is no hole, with its size and its middle,
    // which is counted from the middle of the wall's lower edge.
    template <class Deed>
    void ForPieces(const Vector3& wall, const std::vector<Hole>& holes, float widest, float highest, Deed deed) {
        const std::vector<float> xs = Cuts(-wall.x / 2, wall.x / 2, widest, holes, &Hole::left, &Hole::right);
        const std::vector<float> ys = Cuts(0, wall.y, highest, holes, &Hole::bottom, &Hole::top);
        for (size_t i = 0; i + 1 < xs.size(); i++)
            for (size_t j = 0; j + 1 < ys.size(); j++) {
                const float x = (xs[i] + xs[i + 1]) / 2, y = (ys[j] + ys[j + 1]) / 2;
                // Every edge of a hole inside the wall is a cut, so a piece lies wholly in a hole
                // or wholly outside, and its middle is enough to tell.
                const auto isOpen = [&](const Hole& hole) {
                    return x > hole.left && x < hole.right && y > hole.bottom && y < hole.top;
                };
                if (std::ranges::none_of(holes, isOpen))
                    deed(x, y, Vector3{xs[i + 1] - xs[i], ys[j + 1] - ys[j], wall.z});
            }
    }
}

// What a player sees from afar in a hole that has a window or a door: its light, or the dark behind it.
Layout::Box Builder::PaneOf(const xml_node& hole, const Given& given) const {
    const auto glows = [](const xml_node& inside) { return Number(inside, "glow") > 0; };
    // The first element that glows lends its look to the whole pane. Only the model's own file is
    // searched, not the models that it uses. Pose and size are left to CutHoles.
    const xml_node light = _art.Model(hole.attribute("model").value()).Top().find_node(glows);
    Layout::Box pane = Painted(light ? light : hole, given);
    if (light) return pane;
    pane.side = pane.top = pane.bottom = pane.front = pane.back = _art.TheTiles().Layer("plain");
    pane.tint = Vector3{0.24f, 0.2f, 0.2f};
    return pane;
}

// A wall with holes, or with another tile at its foot: pieces of at most a meter that leave the holes open.
void Builder::CutHoles(const xml_node& e, const Layout::Box& box, const Given& given) {
    std::vector<Hole> holes;
    for (const xml_node& hole : e.children("hole")) {
        std::vector<float> at = Numbers(hole, "at"), size = Numbers(hole, "size");
        at.resize(2);
        if (size.size() != 2) throw BadValue("the size of a hole is its width and its height");
        // A hole at 0 1 with the size 1 1.2 reaches from -0.5 to 0.5 and from 1 to 2.2. Without a
        // place it stands at the middle of the lower edge.
        holes.push_back({hole, at[0], at[0] - size[0] / 2, at[0] + size[0] / 2, at[1], at[1] + size[1]});
    }
    // Heights come counted from the lower edge, but the pose of the box is at its middle: in a
    // wall 3 m high, 1.5 becomes 0.
    const auto placeOf = [&](float x, float y, float z = 0) { return box.pose * Pose{{x, y - box.size.y / 2, z}}; };
    const std::optional<int> foot = TileOf(e, "foot");
    // From afar windows and doors lie flat on a wall without holes; only what is open to both sides stays so.
    std::vector<Hole> open = holes;
    if (given.afar) {
        std::erase_if(open, [](const Hole& hole) { return hole.element.attribute("model"); });
        for (const Hole& hole : holes) {
            if (!hole.element.attribute("model")) continue;
            Layout::Box pane = PaneOf(hole.element, given);
            // Lies on the wall's front side, so half of its 6 cm stands out and is not hidden in
            // the wall.
            pane.pose = placeOf(hole.x, (hole.bottom + hole.top) / 2, box.size.z / 2);
            pane.size = {hole.right - hole.left, hole.top - hole.bottom, 0.06f};
            _layout.boxes.push_back(pane);
        }
    }
    const float longest = given.afar ? 16 : 1;
    // With a foot no piece may be higher than 1 m, even from afar, or there would be no cut
    // between the foot and the rest.
    ForPieces(box.size, open, longest, foot ? 1 : longest, [&](float x, float y, const Vector3& size) {
        Layout::Box piece = box;
        // Compares the upper edge of the piece, with 1 cm to spare for rounding: a piece from 0 to
        // 1 is foot, one from 1 to 2 is not.
        if (foot && y + size.y / 2 <= 1.01f) piece.side = piece.top = piece.bottom = piece.front = piece.back = *foot;
        piece.ofWall = true;
        piece.pose = placeOf(x, y);
        piece.size = size;
        _layout.boxes.push_back(piece);
    });
    // Who walks along the wall should meet few seams.
    const auto stop = [&](float x, float y, const Vector3& size) { AddObstacle(e, placeOf(x, y), size, given); };
    // Takes all holes, not `open`, so windows and doors stay free of the wall's obstacles from
    // afar too. With the whole wall as the limit, it is cut only at the holes.
    ForPieces(box.size, holes, box.size.x, box.size.y, stop);
    for (const Hole& hole : holes) {
        if (!hole.element.attribute("model")) continue;
        Given below = given;
        below.pose = placeOf(hole.x, hole.bottom, box.size.z / 2);
        // The wall's paint does not pass into windows and doors; they get at most the tile that
        // the hole names.
        below.paint = {TileOf(hole.element), {}};
        below.source = SourceOf(hole.element, given);
        // Runs from afar as well, where BuildModel decides whether the model is swapped or left
        // out.
        given.file->Try(hole.element, [&] { BuildModel(hole.element.attribute("model").value(), below); });
    }
}
