/*
 * Leads its object along the points of the route in a routine that runs without end, one step in
 * each frame.
 */
#include "Stroller.h"

void Stroller::OnActivated() {
    if (route && route->ChildCount() > 0) Start(Stroll());
}

Routine Stroller::Stroll() {
    for (int next = 0;; next = (next + 1) % route->ChildCount()) {
        const Vector3 goal = route->Child(next)->Position();
        while (true) {
            const Vector3 way = goal - Object()->Position(), step = way.Normalized() * (speed * Time::Delta());
            // The step that would reach or pass the point is left out. At 2.5 meters a second and
            // 0.02 seconds a frame he stops within 0.05 meters of it.
            if (way.SquaredLength() <= step.SquaredLength()) break;
            Object()->SetPosition(Object()->Position() + step);
            if (way.x != 0 || way.z != 0) {
                const Quaternion ahead = Quaternion::Look({way.x, 0, way.z});
                Object()->SetRotation(Quaternion::Toward(Object()->Rotation(), ahead, 360 * Time::Delta()));
            }
            co_await NextFrame();
        }
        co_await Seconds(rest);
    }
}
