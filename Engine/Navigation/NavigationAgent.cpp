/*
 * Joins the crowd when activated and leaves it when deactivated. Speed and destination are stored
 * here, while position, velocity and the way left are asked of the crowd.
 */
#include "NavigationAgent.h"

#include "NavigationCrowd.h"

void NavigationAgent::OnActivated() { NavigationCrowd::Enter(*this); }
void NavigationAgent::OnDeactivated() { NavigationCrowd::Leave(*this); }

void NavigationAgent::SetSpeed(float speed) {
    // Put this way round, the test refuses NaN too, which speed < 0 would let through.
    if (!(speed >= 0)) throw BadValue("a speed is at least 0");
    _speed = speed;
}
void NavigationAgent::SetDestination(const Vector3& place) {
    _destination = place;
    _hasDestination = true;
}
Vector3 NavigationAgent::NextPosition() const { return NavigationCrowd::PlaceOf(*this); }
void NavigationAgent::SetNextPosition(const Vector3& position) { NavigationCrowd::Put(*this, position); }
float NavigationAgent::RemainingDistance() const {
    return NavigationCrowd::WayLeft(const_cast<NavigationAgent&>(*this));
}
bool NavigationAgent::CanArrive() const { return NavigationCrowd::CanArrive(const_cast<NavigationAgent&>(*this)); }
Vector3 NavigationAgent::Velocity() const { return NavigationCrowd::VelocityOf(*this); }
