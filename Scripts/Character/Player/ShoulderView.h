#pragma once
#include "Engine/Engine.h"

// Where a camera stands that looks over somebody's shoulder: first beside him, then behind, as far as no wall comes
// between. It comes nearer almost at once, and goes back slowly. People and loose things don't push it.
class ShoulderView {
public:
    struct Reach {
        float side = 0.85f, back = 1.75f;  // meters at most; a side below 0 is his left one
        bool overLowWalls = false;         // else only a little way: their tops would fill half of the picture
        float post = 0.3f;                 // half as wide as what may pass between
    };

    Vector3 Follow(const Vector3& eyes, const Quaternion& view, const Reach& most);
    float Back() const { return _back; }
    void SetBack(float meters) { _back = meters; }

    static LayerMask Walls();
    static float Free(const Vector3& from, const Vector3& direction, float most);  // meters to the first wall
    // Where it comes to in the end.
    static Vector3 PlaceAt(const Vector3& eyes, const Quaternion& view, const Reach& most);

private:
    float _side = 0, _back = 0;  // how far it has come out, to the right and behind
    float _behindPost = 0;       // seconds

    float FreeFor(const Vector3& beside, const Vector3& behind, const Reach& most);
};
