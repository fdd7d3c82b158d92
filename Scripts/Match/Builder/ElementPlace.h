#pragma once
#include <optional>
#include <vector>

#include "Engine/Engine.h"
#include "Engine/Maths/Bounds.h"

// How a kind of element stands: anywhere, on the border of a cell,
// in the middle of one, or there on top of the walls around it.
enum class Stands { Anywhere, Border, Cell, Top };

// An element as its neighbors see it.
struct PlacedElement {
    std::string name;
    Stands stands = Stands::Anywhere;
    Bounds size;  // around its origin, the middle of its foot
    Pose pose;
    bool isTurned = false;  // by hand: it keeps its angle

    bool IsFlat() const { return stands == Stands::Cell && size.highest.y < 0.5f; }
    float Level() const;                    // of the storey that it stands on
    float Top() const;                      // where the next storey begins
    bool IsAt(const Vector3& place) const;  // seen from above
};

// Says where an element goes that the player drags over the map. What stands on the grid of
// cells finds the place that is nearest to the pointer, of those that are free and that
// something carries: the land, a floor, a wall below, or the neighbor of a floor. All else lies
// where he points, in steps of half a meter, and beside whatever he points at from the side.
class ElementPlace {
public:
    static constexpr float Seen = 0.05f;  // floors lie that much higher than what they lie on
    static constexpr float Same = 0.3f;   // meters; what is nearer counts as the same place

    struct Where {  // what the pointer means
        Vector3 eye, point, normal;
        bool isOnElement = false;  // else on the land
        Vector3 front;             // to where a new wall looks
    };
    static Pose Find(const PlacedElement& element, const Where& where, const std::vector<PlacedElement>& others);
    // Whether one of the same kind stands there already.
    static bool IsTaken(const PlacedElement& element, const std::vector<PlacedElement>& others);
    static float LandAt(const Vector3& place);  // its height there, without what stands on it
    // Standing elements on borders turn from one border of their cell to the next, all others on the spot.
    static Vector3 MiddleOfTurn(const PlacedElement& element);
};
