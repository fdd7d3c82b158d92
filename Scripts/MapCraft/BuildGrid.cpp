/*
 * Works out where a block goes and whether there is room for it. PlaceFor snaps the aimed point to
 * the grid, asks GroundFor for the height below, and lets StoreyBeside shift it to fit the
 * neighbors. Neighbors come from the list of SceneObjectInstantiater, so blocks count there before
 * their models are built; the ground, obstacles and bodies come from the physics. Nothing is kept
 * between calls.
 */
#include "BuildGrid.h"

#include "BattleRoyaleBoxes.h"
#include "BlocksParamsData.h"
#include "PlayerManager_2.h"
#include "SceneObjectInstantiater.h"

static constexpr float ahead = 2.5f;  // meters from whoever builds

static bool FillsCell(BlockForm form) { return form != BlockForm::Wall && form != BlockForm::Window; }
static bool IsFlat(BlockForm form) { return form == BlockForm::Floor; }

float BuildGrid::roundPrecisionWithOffset(float value, float step, float offset) {
    // With step 3 and offset 1.5, the value 4 rounds down to 3 and gets 1.5 added, 5 rounds up to
    // 6 and gets 1.5 taken off: both give 4.5, the middle of their cell.
    const float cells = value / step, rounded = Round(cells);
    return rounded * step + (rounded > cells ? -offset : offset);
}

// --- What stands there

// The blocks of all players, near a place.
template <class Does>
static void ForEachBlock(const Vector3& place, float reach, Does does) {
    if (!SceneObjectInstantiater::Instance) return;
    for (const auto& [id, thing] : SceneObjectInstantiater::Instance->Things()) {
        const Vector3 way = thing.pose.position - place;
        // Measured flat, so blocks of all storeys are passed on and the callers compare the
        // heights themselves.
        if (thing.type != TYPEOBJECT::BUILD || std::hypot(way.x, way.z) > reach) continue;
        const BlocksParamsItem* const block = BlocksParamsData::GetItem(std::atoi(thing.item.substr(thing.item.find('_') + 1).c_str()));
        if (block) does(BlockForm(block->slot), thing.pose.position);
    }
}

bool BuildGrid::IsTaken(BlockForm form, const Vector3& place) {
    constexpr float same = 0.3f;
    bool taken = false;
    ForEachBlock(place, same, [&](BlockForm other, const Vector3& its) {
        // A floor leaves room for another half a meter above it. The rest need 2.7 meters, a
        // little less than a storey, so that the next storey is free in spite of small
        // differences.
        const float room = IsFlat(form) ? 0.5f : Cell - same;
        if (FillsCell(form) == FillsCell(other) && IsFlat(form) == IsFlat(other) && std::abs(its.y - place.y) < room) taken = true;
    });
    return taken;
}

bool BuildGrid::IsInTheWay(BlockForm form, const Pose& place) {
    struct Core {
        Vector3 middle, size;
    };
    static constexpr Core standing{{0, 1.9f, 0}, {2.4f, 1.6f, 0.1f}};
    // In the order of BlockForm, which is the index: a new form needs its own entry here.
    static constexpr Core cores[] = {standing, {{0, 0.15f, 0}, {2.4f, 0.1f, 2.4f}}, {{0, 2.1f, 0.7f}, {2.2f, 1, 1}}, {{0, 1, 0}, {1.6f, 0.9f, 1.6f}}, standing};
    const Core& core = cores[size_t(form)];
    // The box itself is not turned, so its size is: a quarter turn makes 2.4 x 1.6 x 0.1 into 0.1
    // x 1.6 x 2.4. Turning can make sides negative, hence the absolute values. This holds for
    // quarter turns only.
    const Vector3 size = place.rotation * core.size;
    const std::vector<Ref<Collider>> met =
        Physics::OverlapBox(place.position + place.rotation * core.middle, Vector3{std::abs(size.x), std::abs(size.y), std::abs(size.z)} / 2);
    return std::ranges::any_of(met, [](const Ref<Collider>& one) {
        // Built blocks may touch each other and don't count. The boxes share their base class, so
        // they have to be let back in by name.
        return !one->IsTrigger() && !one->Object()->GetAbove<PlayerManager_2>() && (!one->Object()->Get<BuildInGameDamage>() || one->Object()->Get<BattleRoyaleBoxes>());
    });
}

bool BuildGrid::Holds(const Ref<Collider>& block, const Vector3& feet) {
    constexpr float knees = 0.5f, head = 1.75f, side = 0.3f;
    // The body reaches from 0.5 to 1.75 above the feet: its middle is at 1.125, and half its
    // height is 0.625.
    const Vector3 middle = feet + Vector3::Up * ((knees + head) / 2);
    return std::ranges::count(Physics::OverlapBox(middle, {side, (head - knees) / 2, side}, LayerMask::Only(block->Object()->Layer())), block) > 0;
}

// --- Where it goes

// The ground, or a block; not what lies or walks on it.
static std::optional<float> GroundBelow(const Vector3& place) {
    constexpr float deepest = 12;
    for (const Hit& hit : Physics::RayAll(place, -Vector3::Up, deepest)) {
        const SceneObject& met = *hit.object;
        if (!hit.collider->IsTrigger() && !hit.collider->Body() && !met.Get<BattleRoyaleBoxes>() && !met.GetAbove<PlayerManager_2>()) return hit.point.y;
    }
    return {};
}

// Stairs begin at the ground before them, so that they lead up a ledge; walls go down to the lowest ground below them, floors lie on the highest.
static std::optional<float> GroundFor(BlockForm form, const Pose& place, float from) {
    // 1.3 stays within the half cell of 1.5, so the rays don't meet what begins at the border.
    constexpr float side = 1.3f, seen = 0.05f;
    const auto at = [&](float x, float z) {
        const Vector3 point = place.position + place.rotation * Vector3(x, 0, z);
        return GroundBelow({point.x, from, point.z});
    };
    if (form == BlockForm::Stairs) return at(0, -side);
    std::optional<float> found = at(0, 0);
    const bool lies = FillsCell(form);
    // What fills a cell is measured at its four corners. For a wall z is 0, so these are its two
    // ends, each asked twice.
    for (const auto& one : {at(-side, lies ? -side : 0), at(side, lies ? -side : 0), at(-side, lies ? side : 0), at(side, lies ? side : 0)})
        if (one) found = !found ? *one : lies ? std::max(*found, *one) : std::min(*found, *one);
    if (found && lies) *found += seen;
    return found;
}

// The storeys of what stands beside it count, as long as the block is neither buried nor hangs above the ground.
static float StoreyBeside(BlockForm form, const Vector3& place, float wanted, bool onGround) {
    // On the ground a floor may rise by 0.6 but sink by only 0.1, a wall by 1. In the air half a
    // storey each way lets any neighbor's height fit.
    const float lowest = onGround ? (FillsCell(form) ? -0.1f : -1) : -BuildGrid::Cell / 2, highest = onGround ? 0.6f : BuildGrid::Cell / 2;
    float best = wanted, least = BuildGrid::Cell;
    ForEachBlock(place, BuildGrid::Cell * 1.1f, [&](BlockForm, const Vector3& its) {
        // The distance to the nearest storey of the neighbor: with 0.2 wanted and a neighbor at
        // 3.5, the remainder of 3.3 is 0.3, and the block goes to 0.5. The smallest shift wins.
        const float off = std::remainder(its.y - wanted, BuildGrid::Cell);
        if (std::abs(its.y - wanted) > BuildGrid::Cell * 1.6f || off < lowest || off > highest || std::abs(off) >= least) return;
        least = std::abs(off), best = wanted + off;
    });
    return best;
}

Pose BuildGrid::PlaceFor(BlockForm form, const Vector3& feet, const Vector3& view, float yaw) {
    constexpr float step = 1.6f;  // of the ground, that still belongs to the same storey
    const bool along = std::fmod(std::abs(yaw), 180.f) < 1, fills = FillsCell(form);
    // Floors and roofs come nearer when the view is steep; walls and stairs keep their full
    // distance.
    const Vector3 way = form == BlockForm::Floor || form == BlockForm::Roof ? view : Vector3{view.x, 0, view.z}.Normalized();
    const Vector3 aim = feet + way * ahead;
    // A wall at yaw 0 or 180 gets the middle of a cell in x and a border in z; at 90 it is the
    // other way round.
    Pose place{{roundPrecisionWithOffset(aim.x, Cell, fills || along ? Cell / 2 : 0), 0, roundPrecisionWithOffset(aim.z, Cell, fills || !along ? Cell / 2 : 0)},
        Quaternion::Euler(0, yaw, 0)};

    // Who looks up builds the next storey, who looks down at his feet the one below.
    const float storey = Round((view.y * ahead + 0.4f) / Cell) * Cell, wanted = feet.y + storey;
    // The rays begin a little above the wanted storey, so that a roof higher up is not taken for
    // the ground.
    const std::optional<float> ground = GroundFor(form, place, feet.y + std::max(0.f, storey) + step);
    // Ground too far below doesn't count: with 3 wanted and ground at 0, the block stays at 3.
    const bool onGround = ground && *ground > wanted - step;
    place.position.y = StoreyBeside(form, place.position, onGround ? *ground : wanted, onGround);
    return place;
}
