#pragma once
#include <optional>

#include "Engine/Engine.h"

// The forms that are built in a battle, by their slots.
enum class BlockForm { Wall, Floor, Stairs, Roof, Window, Count };
DESCRIBE_ENUM(BlockForm, (Wall, Floor, Stairs, Roof, Window))

// Where a block goes. The ground is divided into cells: floors, stairs and roofs fill one, walls and windows stand on
// its borders. Storeys are as high as cells are wide. They begin at the ground, or where what stands beside has its
// own, so that one's blocks and those of others fit.
class BuildGrid {
public:
    static constexpr float Cell = 3;  // meters

    // For whoever stands there and looks there: up for the next storey,
    // down at his feet for the one below. The angle is in quarter turns.
    static Pose PlaceFor(BlockForm form, const Vector3& feet, const Vector3& view, float yaw);
    // Whether a block of the same kind stands there already.
    static bool IsTaken(BlockForm form, const Vector3& place);
    // Whether something of the map, or on it, goes through the middle
    // of a block there, or hides it. Its edges may stick in the ground.
    static bool IsInTheWay(BlockForm form, const Pose& place, const Vector3& eye);

    static std::vector<Pose> Walls();  // that players have built, also those with a window

    // Whether somebody who stands there has his body in a block, from the knees up: what is lower lifts him.
    static bool Holds(const Ref<Collider>& block, const Vector3& feet);

    // Who builds stairs where he stands comes to stand on them: his place there, if there is room.
    static std::optional<Vector3> PlaceOn(BlockForm form, const Pose& place, const Vector3& feet);

    // Effects are made for what stands upright: for them, floors are walls
    // that lie and stairs are walls that lean. Takes the key of a block, on a map or built in a battle.
    static Pose Upright(const std::string& item, const Pose& place);

    // To the nearest multiple of the step; with half a step as the offset, to the middle of the cell.
    static float roundPrecisionWithOffset(float value, float step, float offset);
    static float QuarterTurn(float yaw) { return roundPrecisionWithOffset(yaw, 90, 0); }
};
