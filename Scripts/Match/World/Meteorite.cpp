#include "Meteorite.h"

#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Surroundings.h"
#include "Utils.h"

void Meteorite::OnFirstRun() {
    const auto any = [this] { return Random::Between(-rotationSpeed, rotationSpeed); };
    _spin = {any(), any(), any()};
}

void Meteorite::OnFrame() {
    const Vector3 place = Object()->Position(), way = Object()->Forward();
    const float step = speed * Time::Delta();
    rotator->SetLocalRotation((rotator->LocalRotation() * Quaternion::Euler(_spin * Time::Delta())).Normalized());
    const std::optional<Hit> hit = Physics::Ray(place, way, step);
    Object()->SetPosition(hit ? hit->point : place + way * step);
    if (hit || Object()->Position().y < Surroundings::OfScene().waterLevel) Boom();
}

void Meteorite::Boom() {
    constexpr float soundSpeed = 340;
    const Vector3 place = Object()->Position();
    Effects::Play(explosionName, {place});
    const Ref<Camera> camera = Camera::Main();
    const float away = camera ? Vector3::Distance(camera->Object()->Position(), place) : 0;
    Utils::DelayedCall(away / soundSpeed, {[place, bang = bang] { Sounds::PlayAt(bang, place); }});
    Object()->Destroy();
}
