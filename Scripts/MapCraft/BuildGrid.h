#pragma once
#include <optional>

#include "Engine/Engine.h"

// The forms that are built in a battle, by their slots.
enum class BlockForm { Wall, Floor, Stairs, Roof, Window };
DESCRIBE_ENUM(BlockForm, (Wall, Floor, Stairs, Roof, Window))

// Where a block goes. The ground is divided into cells: floors, stairs and roofs fill one, walls and windows stand on its borders. Storeys are as
// high as cells are wide. They begin at the ground, or where what stands beside has its own, so that one's blocks and those of others fit.
class BuildGrid {
public:
    static constexpr float Cell = 3;  // meters

    // For whoever stands there and looks there. The angle is a whole number of quarter turns.
    static Pose PlaceFor(BlockForm form, const Vector3& feet, const Vector3& view, float yaw);
    // Whether a block of the same kind stands there already.
    static bool IsTaken(BlockForm form, const Vector3& place);
    // Whether something of the map, or on it, goes through the middle of a block there. Its edges may stick in the ground.
    static bool IsInTheWay(BlockForm form, const Pose& place);

    // Whether somebody who stands there has his body in a block, from the knees up: what is lower lifts him.
    static bool Holds(const Ref<Collider>& block, const Vector3& feet);

    // To the nearest multiple of the step; with half a step as the offset, to the middle of the cell.
    static float roundPrecisionWithOffset(float value, float step, float offset);
    static float QuarterTurn(float yaw) { return roundPrecisionWithOffset(yaw, 90, 0); }
};
