/*
 * Feels how fast its object moves and turns, smooths both, and from them sets the volumes of two
 * sounds each frame.
 */
#include "GlideWind.h"

// Starts from the present pose, so that the first frame feels no leap.
void GlideWind::OnActivated() {
    _place = Object()->Position();
    _yaw = Object()->EulerAngles().y;
}

void GlideWind::OnFrame() {
    constexpr float calm = 0.55f;  // what is heard when it hardly moves
    // Feel divides by the frame's time.
    if (Time::Delta() > 0) Feel();
    _rush->volume = Strain();
    _air->volume = Lerp(calm, 1.f, _rush->volume);
}

void GlideWind::Feel() {
    constexpr float follows = 2.5f;  // times a second
    const Vector3 place = Object()->Position();
    const float yaw = Object()->EulerAngles().y, share = std::min(1.f, follows * Time::Delta());
    const float moved = Vector3::Distance(place, std::exchange(_place, place));
    const float turned = std::abs(std::remainder(yaw - std::exchange(_yaw, yaw), 360.f));
    _speed += (moved / Time::Delta() - _speed) * share;
    _turn += (turned / Time::Delta() - _turn) * share;
}

float GlideWind::Strain() const {
    constexpr float slow = 5, fast = 13, sharp = 90;  // meters and degrees a second
    constexpr float bySpeed = 0.6f, byTurn = 0.6f;
    // At 9 meters and 45 degrees a second each part gives 0.3, together 0.6. Neither alone gets
    // beyond 0.6; both at their fullest are cut to 1.
    return Clamp01(bySpeed * Clamp01((_speed - slow) / (fast - slow)) + byTurn * Clamp01(_turn / sharp));
}
