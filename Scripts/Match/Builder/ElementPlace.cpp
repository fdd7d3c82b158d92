/*
 * Finds the pose in which an element should stand for the place that the player points at.
 * Elements of the grid go through GridSearch: it offers candidate places, lifts each to a height
 * given by the land or a neighbor, adds up a cost and keeps the cheapest. The others snap to half
 * meters and drop onto what lies below. CarriedAt holds the rules of what stands on what,
 * TakeOnePlace those of what excludes what. The search works on copies and moves nothing itself.
 */
#include "ElementPlace.h"

#include <algorithm>
#include <limits>

#include "BuildElement.h"
#include "BuildGrid.h"

static constexpr float Cell = BuildGrid::Cell, same = ElementPlace::Same;

// Lift sets flat elements higher by Seen; this takes it off again, so that floors, walls and roofs
// can be compared at one height.
float PlacedElement::Level() const { return pose.position.y - (IsFlat() ? ElementPlace::Seen : 0); }
bool PlacedElement::IsAt(const Vector3& place) const {
    return std::abs(pose.position.x - place.x) < ElementPlace::Same &&
        std::abs(pose.position.z - place.z) < ElementPlace::Same;
}
// Rounded to half a meter, so that what stands on it starts at an even height: a wall at level 0
// whose box ends at 2.9 has its top at Round(5.8) / 2 = 3.
float PlacedElement::Top() const { return Level() + (IsFlat() ? 0 : Round(size.highest.y * 2) / 2); }

static bool IsOnGrid(const PlacedElement& element) { return element.stands != Stands::Anywhere; }
static bool FillsCell(const PlacedElement& element) {
    return element.stands == Stands::Cell || element.stands == Stands::Top;
}
static bool IsStairs(const PlacedElement& element) { return element.stands == Stands::Cell && !element.IsFlat(); }
static Vector3 MiddleOfCell(const Vector3& place) {
    return {(std::floor(place.x / Cell) + 0.5f) * Cell, place.y, (std::floor(place.z / Cell) + 0.5f) * Cell};
}
static Vector3 Aside(int quarters) { return Quaternion::Euler(0, float(quarters) * 90, 0) * Vector3::Forward; }

static bool AreBothRoofs(const PlacedElement& one, const PlacedElement& other) {
    return one.stands == Stands::Top && other.stands == Stands::Top;
}
// Different kinds may share a spot: a floor and the stairs on it differ in being flat, a floor and
// a wall in whether they fill a cell.
static bool TakeOnePlace(const PlacedElement& one, const PlacedElement& other) {
    if (!IsOnGrid(other) || FillsCell(one) != FillsCell(other) || one.IsFlat() != other.IsFlat()) return false;
    if (!other.IsAt(one.pose.position)) return false;
    const float apart = std::abs(one.Level() - other.Level());
    if (one.IsFlat()) return apart < 2 * same;
    if (AreBothRoofs(one, other)) return apart < Cell - same;  // no roof on a roof
    // Heights that merely touch don't clash: for walls from 0 to 3 and from 3 to 6 the test 3 < 3
    // - same fails, so they can be stacked.
    return one.Level() < other.Top() - same && other.Level() < one.Top() - same;
}
bool ElementPlace::IsTaken(const PlacedElement& element, const std::vector<PlacedElement>& others) {
    const auto takesIt = [&](const PlacedElement& other) { return TakeOnePlace(element, other); };
    return IsOnGrid(element) && std::ranges::any_of(others, takesIt);
}

// A wall stands half a cell ahead of the middle of its cell, so that middle is found by going back
// against its front.
Vector3 ElementPlace::MiddleOfTurn(const PlacedElement& element) {
    const float away = element.stands == Stands::Border ? Cell / 2 : 0;
    return element.pose.position - element.pose.rotation * Vector3::Forward * away;
}

// --- What lies below

// None where there is neither land nor anything on it.
static std::optional<float> HeightBelow(const Vector3& from, bool landOnly) {
    constexpr float deepest = 100;
    for (const Hit& hit : Physics::RayAll(from, -Vector3::Up, deepest))
        if (!hit.collider->IsTrigger() && !(landOnly && hit.object->GetAbove<BuildElement>())) return hit.point.y;
    return {};
}
// The height of the given place matters only where no land is found between 50 and -50: then it is
// returned as it is.
float ElementPlace::LandAt(const Vector3& place) {
    constexpr float highest = 50;
    return HeightBelow({place.x, highest, place.z}, true).value_or(place.y);
}

// Stairs begin at the land before them, so that they lead up a ledge; walls
// go down to the lowest land below them, all else lies on the highest.
static float LandBelow(const PlacedElement& element) {
    constexpr float side = 1.3f;
    // The points are in the element's own axes, so the result depends on the rotation it has at
    // this moment.
    const auto at = [&](float x, float z) { return ElementPlace::LandAt(element.pose.Point({x, 0, z})); };
    if (element.stands == Stands::Border) return std::min({at(-side, 0), at(0, 0), at(side, 0)});
    if (IsStairs(element)) return at(0, -side);
    return std::max({at(0, 0), at(-side, -side), at(side, -side), at(-side, side), at(side, side)});
}

// --- On the grid

static bool IsUpperEnd(const Vector3& place, const PlacedElement& stairs) {
    return IsStairs(stairs) && stairs.IsAt(place - stairs.pose.rotation * Vector3::Forward * Cell);
}
// The height at which one element carries another one that stands there.
static std::optional<float> CarriedAt(const PlacedElement& carried, const PlacedElement& by) {
    // The distance in the plane tells how the two lie: 0 is the same spot, half a cell is a border
    // of the cell, one cell is a neighbor across a side. Diagonal neighbors are 1.41 cells away
    // and carry nothing.
    const Vector3 way = by.pose.position - carried.pose.position;
    const float away = std::hypot(way.x, way.z);
    const bool isHere = away < same;
    const bool isOnBorder = std::abs(away - Cell / 2) < same;
    const bool isNext = std::abs(away - Cell) < same;
    if (carried.stands == Stands::Border) {
        if (by.stands == Stands::Border && isHere) return by.Top();
        if (by.IsFlat() && isOnBorder) return by.Level();
    } else if (carried.IsFlat() || carried.stands == Stands::Top) {
        if (by.stands == Stands::Border && isOnBorder) return by.Top();
        if (by.IsFlat() && (isHere || isNext)) return by.Level();
        if (by.stands == Stands::Top && isNext) return by.Level();
        if (IsUpperEnd(carried.pose.position, by)) return by.Top();
    } else if (by.IsFlat() && isHere) return by.Level();
    return {};
}
static bool IsCarriedAt(float level, const PlacedElement& carried, const PlacedElement& by) {
    const std::optional<float> its = CarriedAt(carried, by);
    const float off = AreBothRoofs(carried, by) ? Cell / 2 + same : same;  // roofs rise from cell to cell
    return its && std::abs(*its - level) < off;
}

namespace {
    // Looks at the places near the pointer and keeps the one that costs
    // least: meters away from it, and more for what is meant less often.
    class GridSearch {
    public:
        GridSearch(
            const PlacedElement& element, const ElementPlace::Where& where, const std::vector<PlacedElement>& others)
            : _element(element), _where(where), _others(others) {}

        Pose Find() {
            const bool isSide = _where.normal.y < 0.5f, isStairs = IsStairs(_element);
            // A point on a side can lie right between two cells; the small step along the normal
            // puts it into the cell before the surface, not the one behind.
            const Vector3 before = _where.point + _where.normal * (isSide ? same : 0);
            // Without a level Lift refuses nothing, so this first round leaves a pose in _best
            // even on an empty map.
            OfferAround(before, {}, isSide ? CostBefore(before) : 0, FillsCell(_element) ? 1 : 0);
            if (isSide && _element.stands == Stands::Border) OfferOnTop();
            if (!isStairs)
                for (const float level : LevelsAbove()) OfferWhereSeen(level);
            return _best;
        }

    private:
        const PlacedElement& _element;
        const ElementPlace::Where& _where;
        const std::vector<PlacedElement>& _others;
        // LookAt fills this and has to run before Lift, Offer and the questions about neighbors,
        // or they would judge by what is near an earlier place.
        std::vector<PlacedElement> _near;  // to where it looks now
        Pose _best;
        float _least = std::numeric_limits<float>::infinity();

        // Of the place before something that stands there. Whoever
        // points at the foot of a wall from inside means the floor.
        float CostBefore(const Vector3& place) const {
            constexpr float foot = 1;
            if (_element.stands == Stands::Top) return 5;
            if (_element.stands == Stands::Cell) return _element.IsFlat() ? 1.5f : 0.3f;
            const Vector3 middle = MiddleOfCell(place);
            const bool isInside = std::ranges::any_of(_others, [&](const PlacedElement& other) {
                return other.IsFlat() && other.IsAt(middle) && place.y > other.Level() &&
                    place.y < other.Level() + foot;
            });
            // Two meters up a wall, a place before it starts at 5, so the free top for 1.5 wins.
            // Half a meter above a floor it starts at 0.3, and the places around that floor win.
            return isInside ? 0.3f : 5;
        }
        std::vector<float> LevelsAbove() const {
            constexpr float far = 4 * Cell;
            std::vector<float> levels;
            for (const PlacedElement& other : _others) {
                const Vector3 way = other.pose.position - _where.point;
                const float level = other.stands == Stands::Top ? other.Level() : other.Top();
                if (!IsOnGrid(other) || level <= _where.point.y + same || std::hypot(way.x, way.z) >= far) continue;
                if (!std::ranges::count(levels, level)) levels.push_back(level);
            }
            return levels;
        }
        // Whoever points at a wall means the next one over it.
        void OfferOnTop() {
            constexpr float thick = 0.5f, cost = 1.5f;
            LookAt(_where.point);
            for (const PlacedElement& other : _others) {
                // In the wall's own axes x runs along it and z through it. Height isn't asked, so
                // every wall of a stack is tried; the lower ones drop out because the next wall
                // takes the place on top of them.
                const Vector3 way = other.pose.rotation.Inverse() * (_where.point - other.pose.position);
                if (other.stands != Stands::Border || std::abs(way.x) > Cell / 2 || std::abs(way.z) > thick) continue;
                PlacedElement there = _element;
                there.pose.position = {other.pose.position.x, other.Top(), other.pose.position.z};
                // A wall with isTurned set keeps its rotation and skips those that run the other
                // way; else it copies the wall below.
                if (there.isTurned && IsAcross(there, other.pose.rotation * Vector3::Forward)) continue;
                if (!there.isTurned) there.pose.rotation = other.pose.rotation;
                if (!ElementPlace::IsTaken(there, _others)) Offer(there, cost, 0);  // else that one is offered too
            }
        }
        // Where the view passes that height, before it meets anything.
        void OfferWhereSeen(float level) {
            const Vector3 view = _where.point - _where.eye;
            // With the eye at 10, the point at 0 and a level of 3, the share is -7 / -10 = 0.7 of
            // the way. A view that doesn't go down gets -1 and offers nothing.
            const float share = view.y < 0 ? (level - _where.eye.y) / view.y : -1;
            if (share > 0 && share <= 1) OfferAround(_where.eye + view * share, level, 0, 1);
        }

        void LookAt(const Vector3& place) {
            // The farthest border offered is 2 cells from the place along an axis, and its
            // neighbors reach one cell further; 3.2 covers both.
            constexpr float far = 3.2f * Cell;
            _near.clear();
            for (const PlacedElement& other : _others) {
                const Vector3 way = other.pose.position - place;
                if (std::abs(way.x) < far && std::abs(way.z) < far && IsOnGrid(other)) _near.push_back(other);
            }
        }
        // In the cell of that place, and in so many around it.
        void OfferAround(const Vector3& place, std::optional<float> level, float cost, int cells) {
            LookAt(place);
            for (int x = -cells; x <= cells; x++)
                for (int z = -cells; z <= cells; z++) {
                    const Vector3 middle = MiddleOfCell(place) + Vector3(float(x), 0, float(z)) * Cell;
                    if (FillsCell(_element)) OfferCell(middle, place, level, cost);
                    else
                        for (int side = 0; side < 4; side++) OfferBorder(middle, Aside(side), place, level, cost);
                }
        }

        void OfferBorder(const Vector3& middle, const Vector3& outward, const Vector3& place,
            std::optional<float> level, float cost) {
            PlacedElement there = _element;
            if (there.isTurned && IsAcross(there, outward)) return;
            there.pose.position = middle + outward * (Cell / 2);
            if (!there.isTurned) there.pose.rotation = Quaternion::Look(outward);
            const Vector3 along = Vector3::Cross(Vector3::Up, outward), way = place - there.pose.position;
            const float beyond = std::max(0.f, std::abs(Vector3::Dot(way, along)) - Cell / 2);
            constexpr float open = 0.1f;   // rather at the far side, where it hides nothing
            constexpr float inner = 0.3f;  // rather at the edge of all floors than between two
            constexpr float edge = 0.75f;  // half a cell beyond a floor its edge is meant
            constexpr float aslant = 1;    // on the land one sees the wall from its front
            const Vector3 view = Vector3{_where.point.x - _where.eye.x, 0, _where.point.z - _where.eye.z}.Normalized();
            // The side away from the eye becomes up to 0.1 cheaper, the near one as much dearer.
            // The distance comes on top: a border one meter away adds 0.5 without a level, but 1 +
            // 1.5 = 2.5 with one.
            cost -= Vector3::Dot(view, outward) * open;
            // First all sides of a cell, then the next storey.
            cost += std::hypot(Vector3::Dot(way, outward), beyond) * (level ? 1 : 0.5f) + (level ? 1.5f : 0);
            // Position and rotation must be set by now, as Lift probes the land along the wall;
            // FloorsBeside in turn needs the height that Lift finds.
            if (!Lift(there, level, place.y)) return;
            const auto [inside, outside] = FloorsBeside(there, outward);
            // Its front looks away from the floor.
            if (!there.isTurned && outside && !inside) there.pose.rotation = Quaternion::Look(-outward);
            if (inside && outside) cost += inner;
            else if (inside || outside) cost -= edge;
            else if (!there.isTurned && !level) {
                // With no floor beside it the wall turns to the side that front points to.
                // Straight on this costs nothing; at 45 degrees it costs 1 - 0.71 = 0.29.
                const float faces = Vector3::Dot(outward, _where.front);
                there.pose.rotation = Quaternion::Look(faces < 0 ? -outward : outward);
                cost += (1 - std::abs(faces)) * aslant;
            }
            Offer(there, cost, 1.7f);
        }
        static bool IsAcross(const PlacedElement& wall, const Vector3& way) {
            return std::abs(Vector3::Dot(way, wall.pose.rotation * Vector3::Forward)) < 0.5f;
        }
        std::pair<bool, bool> FloorsBeside(const PlacedElement& wall, const Vector3& outward) const {
            bool inside = false, outside = false;
            for (const PlacedElement& other : _near)
                if (other.IsFlat() && IsCarriedAt(wall.Level(), wall, other))
                    (Vector3::Dot(other.pose.position - wall.pose.position, outward) < 0 ? inside : outside) = true;
            return {inside, outside};
        }

        void OfferCell(const Vector3& middle, const Vector3& place, std::optional<float> level, float cost) {
            constexpr float less = 0.6f, next = 1.5f;  // a meter up there counts less, as one aims at what is below
            constexpr float landing = -0.5f;           // stairs that lead nowhere wait for it
            PlacedElement there = _element;
            there.pose.position = middle;
            if (!Lift(there, level, place.y)) return;
            // Only after Lift, since ToNextStorey compares the top of the stairs with what is
            // around them.
            if (IsStairs(there) && !there.isTurned) there.pose.rotation = ToNextStorey(there);
            const auto beyond = [](float way) { return std::max(0.f, std::abs(way) - Cell / 2); };
            cost += std::hypot(beyond(place.x - middle.x), beyond(place.z - middle.z)) * less;
            const auto carries = [&](const PlacedElement& other) { return IsCarriedAt(*level, there, other); };
            const bool isCarriedWell = level && std::ranges::count_if(_near, carries) > 1;
            // Up on two or more carriers a roof costs nothing more, on a single one 1.2. Down
            // between walls it costs 4, so that it rather goes on top of them.
            if (there.stands == Stands::Top && level) cost += isCarriedWell ? 0 : 1.2f;
            else if (there.stands == Stands::Top) cost += HasWalls(there) ? 4 : 0.5f;
            else if (LeadsThere(there)) cost += landing;
            else if (!level) cost += there.IsAt(MiddleOfCell(place)) ? 0 : next;  // where that is taken
            else cost += isCarriedWell ? 0.6f : 1.2f;
            // When the cell pointed at has its floor already, that place costs 4, while a free
            // neighbor whose edge is one meter away costs 1.5 + 0.6 = 2.1: the floor grows
            // sideways.
            Offer(there, cost, 4);
        }
        // Stairs turn to where something is as high as they are: a floor or a roof, or else a wall.
        Quaternion ToNextStorey(const PlacedElement& stairs) const {
            PlacedElement turned = stairs;
            Quaternion best = stairs.pose.rotation;
            int most = 0;
            // It begins with the rotation the stairs have, and an equal find doesn't replace an
            // earlier one, so they turn only where that gains something.
            for (int quarters = 0; quarters < 4; quarters++) {
                turned.pose.rotation = Quaternion::Euler(0, float(quarters) * 90, 0) * stairs.pose.rotation;
                const Vector3 edge = stairs.pose.position + turned.pose.rotation * Vector3::Forward * (Cell / 2);
                int reached = 0;
                for (const PlacedElement& other : _near) {
                    const bool isFloor = FillsCell(other) && IsUpperEnd(other.pose.position, turned);
                    const bool isWall = other.stands == Stands::Border && other.IsAt(edge);
                    if (isFloor && std::abs(other.Level() - turned.Top()) < same) reached = 2;
                    if (isWall && std::abs(other.Top() - turned.Top()) < same) reached = std::max(reached, 1);
                }
                if (reached <= most) continue;
                most = reached;
                best = turned.pose.rotation;
            }
            return best;
        }
        bool LeadsThere(const PlacedElement& floor) const {
            return std::ranges::any_of(_near, [&](const PlacedElement& other) {
                return IsUpperEnd(floor.pose.position, other) && std::abs(other.Top() - floor.Level()) < same;
            });
        }
        bool HasWalls(const PlacedElement& cell) const {
            return std::ranges::any_of(_near, [&](const PlacedElement& other) {
                return other.stands == Stands::Border && CarriedAt(cell, other) &&
                    other.Level() < cell.Level() + same && other.Top() > cell.Level() + same;
            });
        }

        // To the height on which it stands there; false when nothing carries it.
        bool Lift(PlacedElement& there, std::optional<float> level, float highest) const {
            // A reference into the element, so each write below moves it. Even when false is
            // returned its height has changed, and the callers drop that copy.
            float& height = there.pose.position.y;
            if (level) {
                height = *level;
                const auto carries = [&](const PlacedElement& other) { return IsCarriedAt(*level, there, other); };
                if (std::ranges::none_of(_near, carries)) return false;
            } else {
                constexpr float stepDown = 1;
                const float stepUp = there.IsFlat() ? 1.2f : 0.6f;  // a bridge stays level over a shallow place
                const float land = LandBelow(there);
                // A wall may start up to a meter below the land to line up with its neighbors;
                // anything else may sink by no more than twice Seen.
                const float lowest = land - (there.stands == Stands::Border ? stepDown : 2 * ElementPlace::Seen);
                height = land;
                for (const PlacedElement& other : _near) {
                    std::optional<float> its = CarriedAt(there, other);
                    // Walls in a row begin at one height.
                    if (!its && there.stands == Stands::Border && other.stands == Stands::Border &&
                        Vector3::Distance(other.pose.position, there.pose.position) < Cell + same)
                        its = other.Level();
                    if (!its || *its > highest + stepUp || *its < lowest) continue;
                    // The first height in range replaces that of the land even if it is lower;
                    // from then on the higher one wins. Land at 2, then 1.6, then 2.3 ends at 2.3;
                    // without the last it stays at 1.6.
                    if (height == land || *its > height) height = *its;
                }
            }
            if (there.IsFlat()) height += ElementPlace::Seen;
            return true;
        }

        void Offer(const PlacedElement& there, float cost, float costOfTaken) {
            constexpr float stays = 0.25f;  // so that it doesn't tremble between two places
            if (there.pose.position == _element.pose.position) cost -= stays;
            // Taken places stay in the running at a higher cost, so the pose that comes out may be
            // a taken one, and whoever uses it has to ask IsTaken as well.
            if (ElementPlace::IsTaken(there, _near)) cost += costOfTaken;
            if (cost >= _least) return;
            _least = cost;
            _best = there.pose;
        }
    };
}

// --- Anywhere

static Bounds Turned(const Bounds& size, const Quaternion& rotation) {
    // Two opposite corners are enough for quarter turns; at other angles the remaining corners
    // would reach further.
    const Vector3 one = rotation * size.lowest, other = rotation * size.highest;
    Bounds turned{one, one};
    turned.Include(other);
    return turned;
}

static Pose FindAnywhere(const PlacedElement& element, const ElementPlace::Where& where) {
    constexpr float step = 0.5f;
    Pose place = element.pose;
    place.position = where.point;
    const int across = std::abs(where.normal.x) > std::abs(where.normal.z) ? 0 : 2;
    for (const int axis : {0, 2}) place.position[axis] = Round(where.point[axis] / step) * step;
    if (where.normal.y < 0.5f) {  // beside it
        const Bounds size = Turned(element.size, place.rotation);
        const float away = where.normal[across] > 0 ? 1.f : -1.f;
        // This is how far the element reaches from its origin back to the surface. With a surface
        // at 3.1 that faces up the axis and a room of 0.4, ceil(3.45 / 0.5) * 0.5 gives 3.5, so
        // the element begins right at 3.1.
        const float room = away > 0 ? -size.lowest[across] : size.highest[across];
        constexpr float gap = 0.05f;  // that one doesn't see
        place.position[across] = away * std::ceil((away * where.point[across] + room - gap) / step) * step;
    }
    // On top of something the ray starts half a meter higher, to meet a bump where the snapped
    // middle lies; beside something it starts at the height of the point.
    const float highest = where.point.y + (where.normal.y < 0.5f ? 0 : step);
    const float below = HeightBelow({place.position.x, highest, place.position.z}, false).value_or(where.point.y);
    // Its middle may lie beyond the edge.
    place.position.y = where.isOnElement && where.normal.y > 0.5f ? std::max(below, where.point.y) : below;
    return place;
}

Pose ElementPlace::Find(const PlacedElement& element, const Where& where, const std::vector<PlacedElement>& others) {
    return IsOnGrid(element) ? GridSearch(element, where, others).Find() : FindAnywhere(element, where);
}
