/*
 * Moves the arms by adding offsets to their resting pose: lag behind the view, recoil, and the
 * rise of a new weapon. Rise and Kick only set these amounts; OnAfterUpdates lets them fade and
 * writes the pose anew, so nothing piles up in it.
 */
#include "HandsMotion.h"

#include "CameraController.h"

void HandsMotion::Rise() { _low = 1; }
void HandsMotion::Kick(float degrees) {
    constexpr float most = 9, aside = 0.35f, back = 0.008f;  // meters a degree
    _kick.x = std::max(_kick.x - degrees, -most);
    _kick.y += degrees * aside * (2 * Random::Share() - 1);
    // Shots in quick succession add up only to 9 degrees' worth, 0.072 meters.
    _back = std::min(_back + degrees * back, most * back);
    _low = 0;
}

void HandsMotion::OnAfterUpdates() {
    constexpr float follows = 0.1f, most = 2, comesUp = 12, calmsDown = 11;  // share of a turn; degrees; times a second
    const Vector3 turned = _look->currentViewRotation - std::exchange(_view, _look->currentViewRotation);
    const auto hang = [](float degrees) { return Clamp(degrees, -most, most); };
    _behind = {hang(_behind.x - turned.x * follows), hang(_behind.y - turned.y * follows), 0};
    // Exponential decay keeps the speed of return the same at whatever frame rate.
    _behind *= std::exp(-comesUp * Time::Delta());
    const float left = std::exp(-calmsDown * Time::Delta());
    _kick *= left;
    _back *= left;

    constexpr float rises = 0.32f, depth = 0.3f, droops = 28;  // seconds, meters, degrees
    _low = std::max(0.f, _low - Time::Delta() / rises);
    // Halfway through the rise a quarter is left: 0.075 meters and 7 degrees.
    const float low = _low * _low;  // slower and slower

    Object()->SetLocalPosition(_rest + aim - Vector3::Forward * _back - Vector3::Up * (depth * low));
    Object()->SetLocalEulerAngles(_behind + _kick + Vector3::Right * (droops * low));
}
