/*
 * Turns where a player stands and looks into the pose of a block, and answers what already stands
 * around such a place. PlaceFor aims ahead, rounds the aim to the grid and then finds the height:
 * from stairs that he is climbing, else from the ground or his storey, shifted to fit the blocks
 * beside it. Nothing is stored here: the blocks of players are read from SceneObjectInstantiater
 * at each call, and the map through physics queries. PlaceFor doesn't ask whether the place is
 * free; IsTaken and IsInTheWay answer that for the pose it gives.
 */
#include "BuildGrid.h"

#include "BattleRoyaleBoxes.h"
#include "BlocksParamsData.h"
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "PlayerManager_2.h"
#include "SceneObjectInstantiater.h"

using Marrow::Legacy::MapCraft::ProductPosition;

static bool FillsCell(BlockForm form) { return form != BlockForm::Wall && form != BlockForm::Window; }
static bool IsFlat(BlockForm form) { return form == BlockForm::Floor; }

// The offset points back toward the value, so both halves of a cell meet in its middle: with step
// 3 and offset 1.5, 4 rounds down to 3 and gives 4.5, 5 rounds up to 6 and gives 4.5 too.
float BuildGrid::roundPrecisionWithOffset(float value, float step, float offset) {
    const float cells = value / step, rounded = Round(cells);
    return rounded * step + (rounded > cells ? -offset : offset);
}

// --- What stands there

// None for what is built with on maps alone, such as crates: that has no form.
static const BlocksParamsItem* WithForm(const std::string& item) {
    const BlocksParamsItem* const block = BlocksParamsData::GetItem(ProductPosition::NumberOf(item));
    return block && block->slot >= 0 ? block : nullptr;
}
// Of anything that stands there. To it, the blocks of a map are a part of the map.
static const BlocksParamsItem* BlockOf(const std::string& item) {
    return item.starts_with("BuildInGameElement_") ? WithForm(item) : nullptr;
}

// The blocks of all players, near a place.
template <class Does>
static void ForEachBlock(const Vector3& place, float reach, Does does) {
    if (!SceneObjectInstantiater::Instance) return;
    for (const auto& [id, thing] : SceneObjectInstantiater::Instance->Things()) {
        const Vector3 way = thing.pose.position - place;
        // The reach is measured level, so blocks of all storeys above and below the place are
        // passed on; callers compare heights themselves.
        if (thing.type != TYPEOBJECT::BUILD || std::hypot(way.x, way.z) > reach) continue;
        if (const BlocksParamsItem* const block = BlockOf(thing.item)) does(BlockForm(block->slot), thing.pose);
    }
}

bool BuildGrid::IsTaken(BlockForm form, const Vector3& place) {
    constexpr float same = 0.3f;
    bool taken = false;
    ForEachBlock(place, same, [&](BlockForm other, const Pose& its) {
        const float room = IsFlat(form) ? 0.5f : Cell - same;
        // This makes three kinds that exclude their own: walls with windows, stairs with roofs,
        // and floors. A floor can therefore share its cell with stairs.
        const bool isLike = FillsCell(form) == FillsCell(other) && IsFlat(form) == IsFlat(other);
        // Walls need 2.7 m between their feet, so one a storey of 3 m higher is free, while one 2
        // m higher is taken.
        if (isLike && std::abs(its.position.y - place.y) < room) taken = true;
    });
    return taken;
}

std::vector<Pose> BuildGrid::Walls() {
    constexpr float everywhere = 1e6f;
    std::vector<Pose> walls;
    ForEachBlock({}, everywhere, [&](BlockForm form, const Pose& place) {
        if (!FillsCell(form)) walls.push_back(place);
    });
    return walls;
}

// The map, and blocks: no people, nothing loose, and nothing that is broken for its wood.
static bool IsFirm(const Collider& one) {
    const SceneObject& object = *one.Object();
    return !one.IsTrigger() && !one.Body() && !object.Get<BattleRoyaleBoxes>() && !object.GetAbove<PlayerManager_2>();
}
template <class Counts>
static std::optional<Hit> FirstFirm(const Vector3& from, const Vector3& way, Counts counts) {
    // The first hit that counts is taken, in the order in which RayAll gives them.
    for (const Hit& hit : Physics::RayAll(from, way.Normalized(), way.Length()))
        if (IsFirm(*hit.collider) && counts(BlockOf(hit.object->Name()))) return hit;
    return {};
}

bool BuildGrid::IsInTheWay(BlockForm form, const Pose& place, const Vector3& eye) {
    struct Core {
        Vector3 middle, size;
    };
    static constexpr Core standing{{0, 1.9f, 0}, {2.4f, 1.6f, 0.1f}};
    // Indexed by BlockForm, so the order must follow the enum. Middles are measured from the foot
    // of the block in its own axes: a wall's core reaches from 1.1 to 2.7 m, which lets its lowest
    // part sink into a slope.
    static constexpr Core cores[] = {
        standing,
        {{0, 0.15f, 0}, {2.4f, 0.1f, 2.4f}},
        {{0, 2.1f, 0.7f}, {2.2f, 1, 1}},
        {{0, 1, 0}, {1.6f, 0.9f, 1.6f}},
        standing,
    };
    static_assert(std::size(cores) == size_t(BlockForm::Count), "each form needs its core");
    const Core& core = cores[size_t(form)];
    const Vector3 middle = place.position + place.rotation * core.middle, size = place.rotation * core.size;
    // The box is tested along the world's axes. A quarter turn swaps width and depth and may make
    // them negative, hence the absolute values; at other angles the box wouldn't match the block.
    const Vector3 wide{std::abs(size.x), std::abs(size.y), std::abs(size.z)};
    const auto isOfMap = [](const Ref<Collider>& one) {
        // Breakable boxes aren't firm, so they have to be named here to refuse a block that would
        // stand in them.
        return (IsFirm(*one) && !BlockOf(one->Object()->Name())) || one->Object()->Get<BattleRoyaleBoxes>();
    };
    if (std::ranges::any_of(Physics::OverlapBox(middle, wide / 2), isOfMap)) return true;
    // Blocks of players don't hide the place; firm parts of the map between the eye and the core
    // do.
    return FirstFirm(eye, middle - eye, [](const BlocksParamsItem* block) { return !block; }).has_value();
}

bool BuildGrid::Holds(const Ref<Collider>& block, const Vector3& feet) {
    constexpr float knees = 0.5f, head = 1.75f, side = 0.3f;
    const Vector3 middle = feet + Vector3::Up * ((knees + head) / 2);
    const Vector3 half{side, (head - knees) / 2, side};
    // Asking for the block's own layer keeps the query small and still sure to include it.
    const LayerMask its = LayerMask::Only(block->Object()->Layer());
    return std::ranges::count(Physics::OverlapBox(middle, half, its), block) > 0;
}

std::optional<Vector3> BuildGrid::PlaceOn(BlockForm form, const Pose& place, const Vector3& feet) {
    constexpr float above = 0.5f, head = 1.75f, side = 0.3f;  // so that no step of theirs touches him
    if (form != BlockForm::Stairs) return {};
    // They are as high as long.
    const float climbed = Vector3::Dot(feet - place.position, place.rotation * Vector3::Forward) + Cell / 2;
    const Vector3 there{feet.x, place.position.y + climbed + above, feet.z};
    const Vector3 half{side, head / 2, side};
    const auto isFirm = [](const Ref<Collider>& one) { return IsFirm(*one); };
    if (std::ranges::any_of(Physics::OverlapBox(there + Vector3::Up * half.y, half), isFirm)) return {};
    return there;
}

Pose BuildGrid::Upright(const std::string& item, const Pose& place) {
    const BlocksParamsItem* const block = WithForm(item);
    const BlockForm form = block ? BlockForm(block->slot) : BlockForm::Wall;
    // A floor is turned by 90 degrees and its foot moved back by 1.5 m, stairs by 45 degrees and
    // 0.75 m. Other forms, and keys without a block, keep their pose.
    const float lies = form == BlockForm::Floor ? 1 : form == BlockForm::Stairs ? 0.5f : 0;
    const Vector3 foot = place.position - place.rotation * Vector3::Forward * (lies * Cell / 2);
    return {foot, place.rotation * Quaternion::Euler(lies * 90, 0, 0)};
}

// --- Where it goes

static std::optional<float> GroundBelow(const Vector3& place) {
    constexpr float deepest = 12;
    // Blocks of players count as ground too, so one can build on top of them.
    const auto any = [](const BlocksParamsItem*) { return true; };
    const std::optional<Hit> ground = FirstFirm(place, Vector3::Up * -deepest, any);
    return ground ? std::optional(ground->point.y) : std::nullopt;
}

// Stairs begin at the ground before them, so that they lead up a ledge;
// walls go down to the lowest ground below them, floors lie on the highest.
static std::optional<float> GroundFor(BlockForm form, const Pose& place, float from) {
    constexpr float side = 1.3f, seen = 0.05f;
    const auto at = [&](float x, float z) {
        const Vector3 point = place.position + place.rotation * Vector3(x, 0, z);
        return GroundBelow({point.x, from, point.z});
    };
    // One point near the lower edge decides, with no look at what lies under the rest.
    if (form == BlockForm::Stairs) return at(0, -side);
    std::optional<float> found = at(0, 0);
    const bool lies = FillsCell(form);
    // For walls the depth is 0, so the points lie on the line they stand on. With ground at 1 and
    // 0.4 a wall begins at 0.4, a floor at 1.05.
    const float deep = lies ? side : 0;
    for (const auto& one : {at(-side, -deep), at(side, -deep), at(-side, deep), at(side, deep)}) {
        // A point without ground within reach is passed over; the result is empty when none has
        // any.
        if (!found) found = one;
        else if (one) found = lies ? std::max(*found, *one) : std::min(*found, *one);
    }
    if (found && lies) *found += seen;
    return found;
}

// The storeys of what stands beside it count, as long as the block is neither buried nor hangs above the ground.
static float StoreyBeside(BlockForm form, const Vector3& place, float wanted, bool onGround) {
    const float lowest = onGround ? (FillsCell(form) ? -0.1f : -1) : -BuildGrid::Cell / 2;
    const float highest = onGround ? 0.6f : BuildGrid::Cell / 2;
    float best = wanted, least = BuildGrid::Cell;
    ForEachBlock(place, BuildGrid::Cell * 1.1f, [&](BlockForm, const Pose& its) {
        // The shortest way to a storey of the neighbour, from -1.5 to 1.5: wanted 0.4 beside a
        // block at 3 gives -0.4. A wall on the ground then goes to 0, but a floor may sink by 0.1
        // at most and stays.
        const float way = its.position.y - wanted, off = std::remainder(way, BuildGrid::Cell);
        if (std::abs(way) > BuildGrid::Cell * 1.6f) return;
        if (off < lowest || off > highest || std::abs(off) >= least) return;
        least = std::abs(off);
        best = wanted + off;
    });
    return best;
}

// Whoever runs up stairs builds on at their upper end.
static std::optional<float> EndOfStairs(const Pose& place, const Vector3& feet) {
    constexpr float same = 0.3f;
    std::optional<float> end;
    const Vector3 before = place.position - place.rotation * Vector3::Forward * BuildGrid::Cell;
    ForEachBlock(before, same, [&](BlockForm other, const Pose& its) {
        const float climbed = feet.y - its.position.y;
        const bool leadsHere = other == BlockForm::Stairs && its.rotation == place.rotation;
        // On stairs that begin at 2, feet at 3 have climbed 1, so the next stairs begin at 5.
        if (leadsHere && climbed > same && climbed < BuildGrid::Cell + same) end = its.position.y + BuildGrid::Cell;
    });
    return end;
}

// Not beyond a wall that he stands at.
static Vector3 Aim(BlockForm form, const Vector3& feet, const Vector3& view) {
    constexpr float ahead = 2.5f;
    // The view isn't flattened here, so looking steeply down brings the cell closer, even to the
    // one he stands in.
    if (form == BlockForm::Floor || form == BlockForm::Roof) return feet + view * ahead;
    const Vector3 chest = feet + Vector3::Up * 1.2f, way = Vector3{view.x, 0, view.z}.Normalized();
    const std::optional<Hit> wall = FirstFirm(chest, way * ahead,
        [](const BlocksParamsItem* block) { return !block || BlockForm(block->slot) != BlockForm::Stairs; });
    return feet + way * (wall ? wall->distance : ahead);
}

Pose BuildGrid::PlaceFor(BlockForm form, const Vector3& feet, const Vector3& view, float yaw) {
    constexpr float step = 1.6f;              // that the ground ahead may differ
    constexpr float up = 1.1f, down = -1.9f;  // where storeys change, 2.5 m along his view
    // Needs a yaw in quarter turns, as QuarterTurn gives. At 0 or 180 a wall runs along x: an aim
    // at x 4, z 7 puts it at 4.5, 6, on a border, and a floor at 4.5, 7.5.
    const bool along = std::fmod(std::abs(yaw), 180.f) < 1, fills = FillsCell(form);
    const Vector3 aim = Aim(form, feet, view);
    const float x = roundPrecisionWithOffset(aim.x, Cell, fills || along ? Cell / 2 : 0);
    const float z = roundPrecisionWithOffset(aim.z, Cell, fills || !along ? Cell / 2 : 0);
    Pose place{{x, 0, z}, Quaternion::Euler(0, yaw, 0)};
    const std::optional<float> end = form == BlockForm::Stairs ? EndOfStairs(place, feet) : std::nullopt;
    // Because of the added 2 m, a roof goes to the next storey unless view.y is below about -0.36.
    const float looks = view.y * 2.5f + (form == BlockForm::Roof ? 2 : 0);
    const float storey = looks > up ? Cell : looks < down ? -Cell : 0;
    const float wanted = feet.y + storey;
    const std::optional<float> ground = GroundFor(form, place, feet.y + std::max(0.f, storey) + step);
    // With feet at 10 and a level view, ground at 9 carries the block, but ground at 8 is too deep
    // and it stays at 10.
    const bool onGround = ground && *ground > wanted - step;
    place.position.y = end ? *end : StoreyBeside(form, place.position, onGround ? *ground : wanted, onGround);
    return place;
}
