/*
 * Turns the models that exist now into items for the eye and for shadows. Follow comes first in a
 * frame: it matches `_drawn` with the living models and renews their look, places and rest.
 * AddItems then gathers what a view sees, AddResting what belongs in the lasting shadow map, and
 * AddMoving what that map lacks. These three share `_faces`, `_crowds` and the items themselves,
 * so what one has gathered must be drawn before the next begins.
 */
#include "ModelPainter.h"

#include "Engine/Drawing/Light.h"
#include "Engine/Drawing/StandsOut.h"
#include "Engine/Time/Time.h"
#include "ModelBuffers.h"

namespace {
    // Meters. What is drawn in a thing's stead from there on may lie a little inside it, and would be in its shade.
    constexpr float SimpleFrom = 40;

    // A place inside the box is its own nearest, which makes its distance 0.
    Vector3 Nearest(const Vector3& to, const Vector3& lowest, const Vector3& highest) {
        return {Clamp(to.x, lowest.x, highest.x), Clamp(to.y, lowest.y, highest.y), Clamp(to.z, lowest.z, highest.z)};
    }

    // Meters from a place to a box that is moved and turned.
    float DistanceTo(const Vector3& place, const ModelData::Batch& batch, const Pose& pose) {
        // Measured in the space of the box, then brought back to meters. This takes the scale to
        // be the same along all axes.
        const Vector3 inside = pose.PointFromOutside(place);
        return Vector3::Distance(inside, Nearest(inside, batch.lowest, batch.highest)) * pose.scale.x;
    }

    // In the world, around a batch that is moved and turned.
    Bounds BoundsOf(const ModelData::Batch& batch, const Pose& pose) {
        const Vector3 middle = pose.Point((batch.lowest + batch.highest) / 2);
        const Vector3 half = (batch.highest - batch.lowest) / 2 * pose.scale;
        Vector3 reach;
        // Adds up how far each turned half axis reaches along the world's axes. A cube with halves
        // of 1, turned by 45 degrees around y, reaches 0.71 + 0.71 = 1.41 along x.
        for (const Vector3& axis : {Vector3{half.x, 0, 0}, Vector3{0, half.y, 0}, Vector3{0, 0, half.z}}) {
            const Vector3 turned = pose.rotation * axis;
            reach += {std::abs(turned.x), std::abs(turned.y), std::abs(turned.z)};
        }
        return {middle - reach, middle + reach};
    }

    void PaintShine(Item& item, const Material& material) {
        const auto number = [&](const char* name) { return material.GetFloat(name); };
        const Color light = material.GetColor("_VfxColor");
        const double waves = Time::Real() * number("_VfxSpeed");
        // Only the fraction is handed on, 0.75 for 2.75, worked out in double so that it stays
        // fine after a long time.
        const auto wave = float(waves - std::floor(waves));
        item.Set(Item::Shine, {light.r * light.r, light.g * light.g, light.b * light.b, Clamp01(number("_VfxValue"))});
        item.Set(Item::Waves, {number("_VfxAlong"), number("_VfxUp"), number("_VfxChance"), wave});
    }

    bool IsLitByLamp(const ModelData::Batch& batch, const Pose& pose) {
        for (const Light* light : Light::All())
            if (light->Intensity() > 0 && DistanceTo(light->Object()->Position(), batch, pose) < light->range)
                return true;
        return false;
    }
}

// For each part, how far its farthest corner lies from the part's own origin, over all batches.
// However the part turns, its corners stay within that distance. Parts without corners keep 0.
static std::vector<float> ReachesOf(const ModelData& data) {
    std::vector<float> reaches(data.parts.size());
    for (const ModelData::Batch& batch : data.batches)
        for (uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indices; i++) {
            const ModelVertex& corner = data.vertices[data.indices[i]];
            const Vector3 units{float(corner.place[0]), float(corner.place[1]), float(corner.place[2])};
            const Vector3 place = batch.origin + units * batch.unit;
            float& reach = reaches[size_t(batch.firstPart + corner.part)];
            reach = std::max(reach, place.Length());
        }
    return reaches;
}
// Parts of a map don't count as joints: their batches keep their own boxes.
static bool HasJoints(const ModelData& data) { return !data.isMap && data.parts.size() > 1; }

// Made once for each model data and shared by all models that show it. The vertices tell whether
// that has happened.
ModelPainter::Buffers& ModelPainter::BuffersOf(const ModelData& data) {
    Buffers& made = _buffers[&data];
    if (made.vertices) return made;
    made.vertices = MakeVertices(data.vertices);
    made.planes.resize(data.batches.size());
    if (HasJoints(data)) made.reaches = ReachesOf(data);
    return made;
}
// Worked out when a piece is first drawn, as many levels of detail may never be. The address stays
// the same, which crowds rely on.
const FacePlanes& ModelPainter::PlanesOf(const ModelData& data, size_t piece) {
    std::unique_ptr<FacePlanes>& planes = BuffersOf(data).planes[piece];
    if (!planes) planes = std::make_unique<FacePlanes>(data, data.batches[piece]);
    return *planes;
}

unsigned ModelPainter::SwitchesFor(const Drawn& drawn, size_t piece) const {
    const ModelData::Kind kind = drawn.data->batches[piece].kind;
    unsigned switches = drawn.switches;
    // Fixed pieces have their place in the vertices' origin and need no matrices.
    if (!drawn.pieces[piece].fixed) switches |= Shaders::Bones;
    if (kind == ModelData::Kind::Cut) switches |= Shaders::Cut;
    if (kind == ModelData::Kind::Clear) switches |= Shaders::Clear;
    return switches;
}

void ModelPainter::Follow() {
    _frames++;
    _mapLight.Follow();
    for (auto& [model, drawn] : _drawn) drawn.seen = false;
    for (Model* model : Model::All()) {
        if (!model->Data() || model->Data()->indices.empty()) continue;
        Drawn& drawn = _drawn[model];
        // The key is only an address, at which another model may have been made since. A model
        // that shows other data starts anew as well.
        if (!SameTarget(drawn.model, Ref<Model>(model)) || drawn.data != model->Data()) drawn = Begin(*model);
        drawn.seen = true;
        Paint(drawn);
        Place(drawn);
    }
    std::erase_if(_drawn, [&](const auto& entry) {
        const Drawn& drawn = entry.second;
        // Its shadow would stay in the lasting map, so the version that fits is raised: one for
        // maps, one for all else.
        if (!drawn.seen && std::ranges::any_of(drawn.pieces, &Piece::IsInMap))
            (drawn.isWorld ? _worldVersion : _leftVersion)++;
        return !drawn.seen;
    });
}

ModelPainter::Drawn ModelPainter::Begin(Model& model) {
    // A map counts as the world only at full size; a scaled one is treated like any other thing.
    Drawn drawn{&model, model.Data(), model.Data()->isMap && model.Object()->WorldPose().scale == Vector3::One};
    drawn.standsOut = bool(model.Object()->GetAbove<StandsOut>());
    const Buffers& buffers = BuffersOf(*drawn.data);
    for (const ModelData::Batch& batch : drawn.data->batches) {
        // Without parts, nothing in a batch of the world can move.
        const bool fixed = drawn.isWorld && !batch.parts;
        auto item = std::make_unique<Item>(Shaders::Material(fixed ? 0u : Shaders::Bones), Item::Solid);
        item->SetVertices(buffers.vertices.get());
        // A map stays where it appears, and isn't turned.
        const Vector3 origin = batch.origin + (fixed ? model.Object()->Position() : Vector3::Zero);
        // An empty list tells PlaceParts that the light has yet to be worked out.
        if (!fixed) item->lights.clear();
        item->Set(Item::Place, {origin.x, origin.y, origin.z, batch.unit});
        drawn.pieces.push_back({std::move(item), fixed, fixed});
        // Runs on over all models, so AddResting can split the pieces evenly into shares.
        drawn.pieces.back().number = _pieces++;
    }
    // The parts of a map rest until they move.
    Place(drawn);
    // Has to follow the first Place, which counts as a movement and would end the rest.
    for (Piece& piece : drawn.pieces) piece.rests = drawn.isWorld;
    _worldVersion += drawn.isWorld;
    if (drawn.isWorld) drawn.sights = Sights::Find(drawn.data->parts.front().name);
    return drawn;
}

void ModelPainter::Paint(Drawn& drawn) {
    const Model& model = *drawn.model;
    const Material& material = model.SharedMaterial();
    Color color = material.MainColor();
    // Doubled, so that a tint of 0.5 leaves the color as it is.
    if (material.Has("_TintColor")) color = color * material.GetColor("_TintColor") * 2;
    color = color * model.tint;

    // In the order of the values of Shading(), which serve as the index.
    static constexpr unsigned switchesOf[] = {
        0, Shaders::Unlit, Shaders::Clear | Shaders::OneBody, Shaders::Unlit | Shaders::Additive};
    const bool pictured = bool(material.MainTexture());
    const float lightsOut = Clamp01(material.GetFloat("_LightsOut"));
    drawn.switches = switchesOf[int(material.Shading())];
    if (color.a < 1) drawn.switches |= Shaders::Clear | Shaders::OneBody;
    if (pictured) drawn.switches |= Shaders::Pictured;
    if (material.GetFloat("_VfxValue") > 0) drawn.switches |= Shaders::Shining;
    drawn.texture = pictured ? Graphics::Upload(material.MainTexture()) : nullptr;
    // Nothing in its look is its own, so it can be drawn within a crowd, whose constants are the
    // same for all members.
    drawn.plain = !drawn.switches && model.glow == 0 && !lightsOut && color == Color::White;
    // A glow above 0 wins. Otherwise the value is 0 or below, and AddEdges takes less than 0 for
    // dead.
    const float alpha = std::min(1.f, color.a), glow = model.glow > 0 ? model.glow : -lightsOut;
    const Vector2 scale = material.TextureScale(), offset = material.TextureOffset();
    for (size_t i = 0; i < drawn.pieces.size(); i++) {
        Item& item = *drawn.pieces[i].item;
        const ModelData::Batch& batch = drawn.data->batches[i];
        item.Set(Item::Look, {batch.fog, batch.alpha * alpha, glow, batch.from < SimpleFrom ? 0 : 0.3f});
        // AddItems replaces the last value by the share that is shown.
        item.Set(Item::Paint, {color.r, color.g, color.b, 1});
        if (pictured) item.Set(Item::Stretch, {scale.x, scale.y, offset.x, offset.y});
        if (drawn.switches & Shaders::Shining) PaintShine(item, material);
    }
}

void ModelPainter::Place(Drawn& drawn) {
    // The first piece placed in this call. Further forms of the same thing copy its matrices and
    // light, and `moved` still holds its answer for them.
    const Item* placed = nullptr;
    bool moved = false;
    for (size_t i = 0; i < drawn.pieces.size(); i++) {
        Piece& piece = drawn.pieces[i];
        if (piece.fixed) continue;
        Item& item = *piece.item;
        const ModelData::Batch& batch = drawn.data->batches[i];
        // Bounded just as in FacePlanes, since Take counts on the same number of parts.
        const auto parts = long(std::clamp<size_t>(batch.parts, 1, Shaders::MostParts));
        // Copies from the first part on, so the forms have to number their parts alike. Maps are
        // left out, as their batches are different things.
        if (placed && !drawn.data->isMap && parts <= long(placed->parts.size())) {  // another form of the same thing
            item.parts.assign(placed->parts.begin(), placed->parts.begin() + parts);
            item.lights.assign(placed->lights.begin(), placed->lights.begin() + parts);
        } else {
            // Keeps the former places, against which PlaceParts compares.
            item.parts.resize(size_t(parts));
            moved = PlaceParts(drawn, batch, item);
            placed = &item;
        }
        Rest(piece, moved);
    }
    // Comes after all parts are placed, once for the whole model.
    if (HasJoints(*drawn.data)) Surround(drawn);
}

// Answers whether any of them has moved.
bool ModelPainter::PlaceParts(const Drawn& drawn, const ModelData::Batch& batch, Item& item) const {
    const std::vector<Pose>& poses = drawn.model->PartPoses();
    bool moved = false;
    for (size_t part = 0; part < item.parts.size(); part++) {
        const Ogre::Affine3 place = ToLibrary(poses[batch.firstPart + part]);
        // Has to compare before the new place is written.
        moved |= place != item.parts[part];
        item.parts[part] = place;
    }
    const bool isNew = item.lights.size() != item.parts.size();  // has none yet
    item.lights.resize(item.parts.size());
    if (drawn.isWorld) return moved;  // parts of maps are baked where they stand
    // Light is looked up again only if the thing or the maps' light has changed; for still things
    // this saves going through all lamps and rooms.
    if (!moved && !isNew && !_mapLight.HasChanged()) return moved;
    const Vector3 middle = poses.front().Point((batch.lowest + batch.highest) / 2);
    for (size_t part = 0; part < item.parts.size(); part++) {
        // The first part is lit as at the middle of the batch, the others as at their own origins.
        item.lights[part] = _mapLight.At(part ? poses[batch.firstPart + part].position : middle);
        item.lights[part].toLamps.w = drawn.standsOut ? 1 : 0;
    }
    return moved;
}

// The boxes of its batches hold only while it stands as it was
// built. Who lies, and armor on arms before the eyes, are elsewhere.
void ModelPainter::Surround(Drawn& drawn) {
    // Joins a cube around the origin of every part, as wide as the part can reach in any turn: a
    // reach of 0.3 at scale 2 gives 0.6 to each side.
    const std::vector<Pose>& poses = drawn.model->PartPoses();
    const std::vector<float>& reaches = BuffersOf(*drawn.data).reaches;
    constexpr float far = 1e9f;
    // Inside out, so that the first place included sets both ends.
    drawn.bounds = {Vector3::One * far, Vector3::One * -far};
    for (size_t part = 0; part < poses.size(); part++) {
        const Vector3 reach = Vector3::One * (reaches[part] * poses[part].scale.x);
        // Parts without corners, or scaled to nothing, would only widen the box.
        if (reach.x > 0) {
            drawn.bounds.Include(poses[part].position - reach);
            drawn.bounds.Include(poses[part].position + reach);
        }
    }
}
bool ModelPainter::Sees(const View& view, const Drawn& drawn, const ModelData::Batch& batch, const Pose& pose) {
    // These bounds are in the world already, hence the empty pose.
    if (HasJoints(*drawn.data)) return view.Sees(drawn.bounds.lowest, drawn.bounds.highest, {});
    return view.Sees(batch.lowest, batch.highest, pose);
}

// What has not moved for a while casts its shadow into the map that is drawn
// once. All come to rest at the same beat, since that map is drawn anew then.
void ModelPainter::Rest(Piece& piece, bool moved) {
    constexpr int beat = 64;
    piece.quietFrames = moved ? 0 : piece.quietFrames + 1;
    // Rest ends with the first movement, but begins only at a full beat after more than 64 quiet
    // frames. What last moved in frame 70 has been quiet for 58 at frame 128, which is too short,
    // and comes to rest at 192.
    const bool rests = piece.rests ? !moved : piece.quietFrames > beat && _frames % beat == 0;
    // The lasting map still shows its shadow at the old place and has to be drawn anew.
    if (piece.rests && !rests && piece.IsInMap()) _leftVersion++;
    piece.rests = rests;
}

void ModelPainter::Add(Drawn& drawn, size_t piece, unsigned switches, std::vector<Item*>& items) {
    const ModelData::Batch& batch = drawn.data->batches[piece];
    const FacePlanes& planes = PlanesOf(*drawn.data, piece);
    Item& item = *drawn.pieces[piece].item;
    // A fading piece has a share of its own, which a crowd could not show for a single member.
    if (drawn.plain && !drawn.pieces[piece].fixed && !(switches & Shaders::Fading) && MeshCrowd::Suits(batch)) {
        const Ogre::MaterialPtr material = Shaders::Material(switches);
        // The crowd and its mesh are built only for a new pair of batch and switches; later calls
        // find them.
        const auto crowd = _crowds.try_emplace({&batch, switches}, *drawn.data, batch, planes, material).first;
        crowd->second.Add(item);
    } else if (_faces.Take(item, planes, planes.firstVertex)) {
        item.SetMaterial(Shaders::Material(switches, drawn.texture));
        items.push_back(&item);
    }
}

// Crowds can take their faces only when all members are known, and End may upload only after that.
// The crowds are emptied but keep their meshes for the next view.
void ModelPainter::AddCrowds(std::vector<Item*>& items) {
    for (auto& [kind, crowd] : _crowds) {
        crowd.AddItems(_faces, items);
        crowd.Clear();
    }
    _faces.End();
}

// It reaches to the horizon, and would flood the room in which the small map stands.
bool ModelPainter::IsSeaOfSmall(const Drawn& drawn, const ModelData::Batch& batch) {
    return drawn.data->isMap && !drawn.isWorld && batch.kind == ModelData::Kind::Clear;
}

// With a border at 100, a thing is beyond from 100 on and comes back only below 94. A step of 1 or
// more ignores this band, as there is no former state to keep.
void ModelPainter::Crossing::Go(float away, float border, float step) {
    constexpr float width = 6;  // who strolls along the border sees no change
    if (away >= border) isBeyond = true;
    else if (away < border - width || step >= 1) isBeyond = false;
    // Well past the border on either side the share is settled at once; between, it moves by one
    // step per frame.
    share = away >= border + Behind ? 1 : away < border - Before ? 0 : Clamp01(share + (isBeyond ? step : -step));
}

// How densely a piece is drawn. What comes is there at once, and what goes fades away before it, so nothing behind them
// shines through. All levels of detail of one chunk go the same way.
float ModelPainter::ShareOf(Piece& piece, const ModelData::Batch& batch, float away) const {
    constexpr float seconds = 0.4f;
    const bool isFirstLook = piece.seenIn != _frames, wasSeen = piece.seenIn >= _frames - 1;
    // Only the first look of a frame moves the fading on; otherwise it would run faster with more
    // cameras. Later looks switch hard at the limits.
    if (!isFirstLook) return away >= batch.from && away < batch.to;  // another camera's
    piece.seenIn = _frames;
    // At 0.02 seconds a frame, a step is 0.05 and a change takes 20 frames. What was not seen in
    // the last frame jumps to its end.
    const float step = wasSeen ? std::min(1.f, Time::RealDelta() / seconds) : 1;
    piece.into.Go(away, batch.from, step);
    piece.out.Go(away, batch.to, step);
    // While one level leaves and the next arrives, the new one is whole from its first step and
    // the old one thins out.
    return piece.into.share > 0 ? 1 - piece.out.share : 0;
}

std::vector<ModelPainter::Outlook> ModelPainter::OutlooksOf(const View& view) const {
    std::vector<Outlook> outlooks;
    if (view.orthographicSize > 0) return outlooks;  // looks from many places at once
    for (const auto& [model, drawn] : _drawn) {
        if (!drawn.sights) continue;
        const Vector3 place = model->Object()->Position();
        // Sights are asked from the map's own origin, so its place is taken off; no turn is
        // needed.
        outlooks.push_back({drawn, place, drawn.sights->From(view.eye - place)});
    }
    return outlooks;
}

bool ModelPainter::IsHidden(const std::vector<Outlook>& outlooks, const Drawn& drawn, size_t piece, const Pose& pose) {
    if (outlooks.empty()) return false;
    // Fixed pieces are looked up by their number, and only in the map they belong to. Anything
    // else is tested by its box against every map.
    if (drawn.pieces[piece].fixed) {
        const auto hides = [&](const Outlook& one) { return &one.map == &drawn && one.look.Hides(piece); };
        return std::ranges::any_of(outlooks, hides);
    }
    const auto [lowest, highest] = SpaceOf(drawn, piece, pose);
    for (const Outlook& one : outlooks)
        if (one.look.Hides(lowest - one.place, highest - one.place)) return true;
    return false;
}

// Without a sun, nothing receives shadows. The tests run from cheap to costly, and ShareOf comes
// last because it notes the piece as seen: what was hidden before appears at once instead of
// fading.
void ModelPainter::AddItems(const View& view, const View* sun, std::vector<Item*>& items) {
    const std::vector<Outlook> outlooks = OutlooksOf(view);
    _faces.Begin(view);
    for (auto& [model, drawn] : _drawn) {
        if (!view.layers.Has(model->Object()->Layer())) continue;
        const Pose pose = model->Object()->WorldPose();
        for (size_t i = 0; i < drawn.pieces.size(); i++) {
            const ModelData::Batch& batch = drawn.data->batches[i];
            if (IsSeaOfSmall(drawn, batch)) continue;
            const float meters = DistanceTo(view.eye, batch, pose);
            // Levels of detail go by this measure, not by plain meters. For things other than maps
            // it is divided by their size, so a larger one keeps its finer form for longer.
            const float away = drawn.data->isMap ? meters * view.Nearness() : view.SeemsAway(meters) / pose.scale.x;
            // Wider than the batch's own range by the margins in which Crossing fades.
            if (away < batch.from - Crossing::Before || away >= batch.to + Crossing::Behind) continue;
            if (!Sees(view, drawn, batch, pose)) continue;
            if (IsHidden(outlooks, drawn, i, pose)) continue;
            const float share = ShareOf(drawn.pieces[i], batch, away);
            if (share == 0) continue;
            Item& item = *drawn.pieces[i].item;
            item.away = meters * meters;
            unsigned switches = SwitchesFor(drawn, i);
            // What the sun's view doesn't hold can have no shadow on it from that map.
            if (sun && model->receivesShadow && Sees(*sun, drawn, batch, pose)) switches |= Shaders::Shadows;
            if (IsLitByLamp(batch, pose)) switches |= Shaders::Lamps;
            if (share < 1) switches |= Shaders::Fading;
            item.Fade(share);
            item.order = share < 1 ? Item::Passing : Item::Solid;
            // Comes after the choice above, since blended things have to be sorted with their kind
            // even while they fade.
            if (switches & (Shaders::Clear | Shaders::Additive)) item.order = Item::SeeThrough;
            if (drawn.pieces[i].fixed && batch.kind == ModelData::Kind::Clear) {
                item.order = Item::Water;
                // Not a distance: the farthest water is drawn first, so counting down keeps the
                // order of the batches. Of 5 pieces, numbers 1 and 3 get 4 and 2.
                item.away = float(drawn.pieces.size() - i);
            }
            Add(drawn, i, switches, items);
        }
    }
    // Has to come before the edges, which also go around things in crowds.
    AddCrowds(items);
    AddEdges(items);
}

// Not up close, nor around who is dead or can be seen through.
void ModelPainter::AddEdges(std::vector<Item*>& items) {
    constexpr float begin = 6;  // meters
    static const Ogre::MaterialPtr light = Shaders::Material(Shaders::Bones | Shaders::Edge);
    // The count is taken beforehand, as the loop adds to the same list and edges must not get
    // edges.
    for (size_t i = 0, count = items.size(); i < count; i++) {
        Item& item = *items[i];
        const bool standsOut = item.order == Item::Solid && item.lights.front().toLamps.w > 0;
        const bool isDead = item.Get(Item::Look).z < 0;
        // Distances are squared: 6 meters are 36.
        if (standsOut && !isDead && item.away > begin * begin) items.push_back(&item.Again(light, Item::Passing));
    }
}

bool ModelPainter::Casts(const View& sun, const Drawn& drawn, size_t piece, const Pose& pose) const {
    const ModelData::Batch& batch = drawn.data->batches[piece];
    const bool isClear = batch.kind == ModelData::Kind::Clear || drawn.switches & (Shaders::Clear | Shaders::Additive);
    // Batch and model both have to allow a shadow, and what is blended casts none.
    return drawn.model->castsShadow && batch.castsShadow && !isClear && Sees(sun, drawn, batch, pose);
}

// Gathers one share of the lasting map, so that its drawing can be spread over several calls. Each
// share from 0 to `shares` - 1 is needed once before the map is whole.
void ModelPainter::AddResting(const View& sun, std::vector<Item*>& items, int share, int shares) {
    _faces.Begin(sun);
    for (auto& [model, drawn] : _drawn) {
        const Pose pose = model->Object()->WorldPose();
        for (size_t i = 0; i < drawn.pieces.size(); i++) {
            Piece& piece = drawn.pieces[i];
            // With 4 shares, piece 10 belongs to share 2.
            if (piece.number % shares != share) continue;
            // Notes go to the map in the making, while AddMoving still reads those of the map in
            // use. Pieces that don't belong are written down too, so no old note stays.
            piece.isInMap[1 - _map] = piece.rests && Casts(sun, drawn, i, pose);
            if (piece.isInMap[1 - _map]) Add(drawn, i, SwitchesFor(drawn, i), items);
        }
    }
    AddCrowds(items);
}

Bounds ModelPainter::SpaceOf(const Drawn& drawn, size_t piece, const Pose& pose) {
    // What has joints gets one box for all its pieces, as the boxes of its batches don't follow
    // its limbs.
    return HasJoints(*drawn.data) ? drawn.bounds : BoundsOf(drawn.data->batches[piece], pose);
}

// Gathers the shadows that the lasting map doesn't hold and that matter in this view, and returns
// the boxes of the things that cast them.
std::vector<Bounds> ModelPainter::AddMoving(
    const View& sun, const View& view, const Vector3& way, float ground, std::vector<Item*>& items) {
    std::vector<Bounds> covered;
    _faces.Begin(sun);
    _isMapDue = false;
    for (auto& [model, drawn] : _drawn) {
        const Pose pose = model->Object()->WorldPose();
        for (size_t i = 0; i < drawn.pieces.size(); i++) {
            const Piece& piece = drawn.pieces[i];
            if ((piece.rests && piece.isInMap[_map]) || !Casts(sun, drawn, i, pose)) continue;
            // A resting piece got this far because the map in use lacks it, so a new map is worth
            // drawing. Until then it is drawn here.
            _isMapDue |= piece.rests;
            const Bounds space = SpaceOf(drawn, i, pose);
            // The higher its top is above the ground, the farther the shadow falls: from 5 over a
            // ground at 1, four times `way`. A top below the ground gives none, and the sun's far
            // plane limits the height.
            const Vector3 shadow = way * std::clamp(space.highest.y - ground, 0.f, sun.farPlane);
            // The box is tested together with the way of its shadow, which may fall into view from
            // a thing outside it.
            if (!view.Sees(space.lowest, space.highest, {}, shadow)) continue;
            Add(drawn, i, SwitchesFor(drawn, i), items);
            covered.push_back(space);
        }
    }
    AddCrowds(items);
    return covered;
}
