/*
 * Moves the stone along its forward direction each frame and ends it in Boom at the first hit or
 * below the water level.
 */
#include "Meteorite.h"

#include "Engine/Drawing/Surroundings.h"
#include "FarBang.h"

void Meteorite::OnFirstRun() {
    const auto any = [this] { return Random::Between(-rotationSpeed, rotationSpeed); };
    _spin = {any(), any(), any()};
}

void Meteorite::OnFrame() {
    const Vector3 place = Object()->Position(), way = Object()->Forward();
    const float step = speed * Time::Delta();
    rotator->SetLocalRotation((rotator->LocalRotation() * Quaternion::Euler(_spin * Time::Delta())).Normalized());
    // The ray covers just this frame's step, so even a fast stone cannot pass through a thin wall
    // between two frames.
    const std::optional<Hit> hit = Physics::Ray(place, way, step);
    Object()->SetPosition(hit ? hit->point : place + way * step);
    if (hit || Object()->Position().y < Surroundings::OfScene().waterLevel) Boom();
}

void Meteorite::Boom() {
    const Vector3 place = Object()->Position();
    Effects::Play(explosionName, {place});
    FarBang::Play(bang, place);
    Object()->Destroy();
}
