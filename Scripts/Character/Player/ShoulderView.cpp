/*
 * Places a camera by sweeping a small ball against the walls, first sideways from the eyes and
 * then backward from the point reached. Follow moves _side and _back a step toward what is free,
 * by the time of one frame, so it has to run once in each. PlaceAt keeps no state and gives the
 * resting place at once.
 */
#include "ShoulderView.h"

LayerMask ShoulderView::Walls() {
    static const LayerMask walls = LayerMask::None().With(Layers::Find("Default")).With(Layers::Find("Terrain"));
    return walls;
}
float ShoulderView::Free(const Vector3& from, const Vector3& direction, float most) {
    // A ball and not a ray, so that some room stays between camera and wall. Whatever has a Body
    // counts as free way.
    constexpr float thickness = 0.15f;
    const std::optional<Hit> wall = Physics::SphereCast(from, thickness, direction, most, Walls());
    return wall && !wall->collider->Body() ? wall->distance : most;
}

// Meters to the first wall that is no post: beside one the way is free on both sides, and behind it too.
static float FreePastPosts(const Vector3& from, const Vector3& way, float most, float beside) {
    // With beside 0.3, most 1.75 and a wall at 0.8, deep is 0.4 and past 1.2. It is a post if rays
    // 1.2 long are free 0.3 to both sides, and a sweep back from 1.2 meets something within 0.4.
    // Then the way goes on behind it, up to 1.75.
    const float deep = beside + 0.1f, free = ShoulderView::Free(from, way, most), past = free + deep;
    const Vector3 aside = Vector3::Cross(Vector3::Up, way).Normalized() * beside, behind = from + way * past;
    const auto isFree = [&](const Vector3& place) { return !Physics::Ray(place, way, past, ShoulderView::Walls()); };
    const bool isFreeBeside = past < most && isFree(from + aside) && isFree(from - aside);
    const bool isPost = isFreeBeside && ShoulderView::Free(behind, -way, deep) < deep;
    return isPost ? past + ShoulderView::Free(behind, way, most - past) : free;
}
// Its length is 1, so what it is multiplied by stays in meters.
static Vector3 Aside(const Quaternion& view, float side) { return view * Vector3{side < 0 ? -0.96f : 0.96f, 0.28f, 0}; }
static float FreeBehind(
    const Vector3& beside, const Vector3& behind, const ShoulderView::Reach& most, bool pastPosts = false) {
    constexpr float lower = 0.55f, overHedge = 1;
    const auto freeFrom = [&](const Vector3& place) {
        if (pastPosts) return FreePastPosts(place, behind, most.back, most.post);
        return ShoulderView::Free(place, behind, most.back);
    };
    const float free = freeFrom(beside);
    // A hedge 0.4 behind him that only the lower sweep meets leaves 1.4.
    return most.overLowWalls ? free : std::min(free, freeFrom(beside - Vector3::Up * lower) + overHedge);
}

// Whoever passes a post sees it pass: no camera leaps before it, unless he stays there.
float ShoulderView::FreeFor(const Vector3& beside, const Vector3& behind, const Reach& most) {
    constexpr float passes = 0.5f;  // seconds
    const float free = FreeBehind(beside, behind, most);
    const float past = free < most.back ? FreeBehind(beside, behind, most, true) : free;
    // Counts only while a post makes the difference; otherwise both are equal and it starts from 0
    // again.
    _behindPost = past > free ? _behindPost + Time::Delta() : 0;
    return _behindPost < passes ? past : free;
}

Vector3 ShoulderView::Follow(const Vector3& eyes, const Quaternion& view, const Reach& most) {
    constexpr float nearer = 0.08f, farther = 0.3f;  // seconds for the whole way
    const auto go = [](float to, float way, float now) {
        if (to < now) return std::max(to, now - way * Time::Delta() / nearer);
        return std::min(to, now + way * Time::Delta() / farther);
    };
    const float which = most.side < 0 ? -1 : 1;  // from one shoulder it comes to the other over his head
    const float free = FreePastPosts(eyes, Aside(view, which), std::abs(most.side), most.post);
    // Multiplied by which, the way out is positive on the wanted shoulder: coming from 0.85 on the
    // other one, it starts at -0.85 and rises through 0.
    _side = which * go(free, most.back / 2, which * _side);
    const Vector3 beside = eyes + Aside(view, _side) * std::abs(_side), behind = view * -Vector3::Forward;
    // Measured from beside, so the side has to be settled first.
    _back = go(FreeFor(beside, behind, most), most.back, _back);
    return beside + behind * _back;
}
Vector3 ShoulderView::PlaceAt(const Vector3& eyes, const Quaternion& view, const Reach& most) {
    const Vector3 aside = Aside(view, most.side);
    const Vector3 behind = view * -Vector3::Forward;
    const Vector3 beside = eyes + aside * Free(eyes, aside, std::abs(most.side));
    return beside + behind * FreeBehind(beside, behind, most);
}
