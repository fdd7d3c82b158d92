#include "GlideWind.h"

void GlideWind::OnActivated() {
    _place = Object()->Position();
    _yaw = Object()->EulerAngles().y;
}

void GlideWind::OnFrame() {
    constexpr float follows = 2.5f, calm = 0.55f;  // times a second; what is heard when it hardly moves
    if (Time::Delta() <= 0) return;
    _strain += (Strain() - _strain) * std::min(1.f, follows * Time::Delta());
    _air->volume = Lerp(calm, 1.f, _strain);
    _rush->volume = _strain;
}

float GlideWind::Strain() {
    constexpr float slow = 5, fast = 13, sharp = 90;  // meters and degrees a second
    constexpr float bySpeed = 0.7f, byTurn = 0.6f;
    const Vector3 place = Object()->Position();
    const float yaw = Object()->EulerAngles().y;
    const float speed = Vector3::Distance(place, std::exchange(_place, place)) / Time::Delta();
    const float turn = std::abs(std::remainder(yaw - std::exchange(_yaw, yaw), 360.f)) / Time::Delta();
    return Clamp01(bySpeed * Clamp01((speed - slow) / (fast - slow)) + byTurn * Clamp01(turn / sharp));
}
