/*
 * Moves the camera between the pose it had when it left and the pose at the workbench, one routine
 * at a time.
 */
#include "BuildingCameraAnimation.h"

void BuildingCameraAnimation::GoToHorse() {
    // Only the first call while home saves the pose, so a second press in mid-flight can't make a
    // halfway point the way back.
    if (!std::exchange(_isAway, true)) _start = Object()->WorldPose();
    _flight.Stop();
    _workbench->SetActive(true);
    _flight = Start(Fly(_horse->WorldPose(), _flightsPerSecond));
}
void BuildingCameraAnimation::GoBack() {
    _flight.Stop();
    _flight = Start(Leave());
}
Routine BuildingCameraAnimation::Leave() {
    co_await Fly(_start, _flightsPerSecond);
    // Reached only when the flight back has ended, so the workbench stays visible until then.
    _workbench->SetActive(false);
    _isAway = false;
}

Routine BuildingCameraAnimation::Fly(Pose finish, float speed) {
    const Pose start = Object()->WorldPose();
    for (float t = 0; t < 1; t += Time::Delta() * speed) {
        const float share = t * t * (3 - 2 * t);  // starts and stops gently
        Object()->SetPosition(Vector3::Lerp(start.position, finish.position, share));
        Object()->SetRotation(Quaternion::Slerp(start.rotation, finish.rotation, share));
        co_await NextFrame();
    }
    // The loop ends before share reaches 1, so the last bit is set here.
    Object()->SetPosition(finish.position);
    Object()->SetRotation(finish.rotation);
}
