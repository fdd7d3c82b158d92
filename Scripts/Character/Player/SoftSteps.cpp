/*
 * Holds a figure back by the height of each step its character takes, and lets it catch up frame
 * by frame.
 */
#include "SoftSteps.h"

void SoftSteps::OnFirstRun() {
    _feet = _motor->Object()->Get<CharacterController>();
    _height = Climbed();
}

void SoftSteps::OnFrame() {
    constexpr float highest = 0.6f, pace = 0.5f / 0.13f;  // what is higher is no step; meters a second
    const float height = Climbed(), rise = height - std::exchange(_height, height);
    // He must be on the ground in both frames: jumps, landings and leaps of 0.6 or more shift
    // nothing.
    const bool walked = std::exchange(_grounded, _motor->IsGrounded()) && _grounded && std::abs(rise) < highest;

    const float behind = Clamp(Object()->LocalPosition().y - (walked ? rise : 0), -highest, highest);
    const float catchesUp = pace * Time::Delta();
    Object()->SetLocalPosition({0, behind - Clamp(behind, -catchesUp, catchesUp), 0});
}
