#include "IslandAir.h"

#include "BattleRoyaleScene.h"
#include "DayNightController.h"
#include "Engine/Sound/AudioListener.h"
#include "Land.h"
#include "StormController.h"

// The share of all directions in which the sea is near: the nearer, the more it counts.
float IslandAir::SeaAround(const Vector3& ears) {
    constexpr int ways = 8;
    constexpr float sky = 300;
    constexpr std::pair<float, float> reaches[] = {{12, 0.4f}, {35, 0.35f}, {80, 0.25f}};  // meters, weight
    // Whoever stands at the shore has it on one side.
    constexpr float all = 0.45f;
    float sea = 0;
    for (int way = 0; way < ways; way++)
        for (const auto& [away, weight] : reaches) {
            const Vector3 place = ears + Quaternion::Euler(0, 360.f * float(way) / ways, 0) * Vector3::Forward * away;
            if (!Land::DryBelow({place.x, sky, place.z})) sea += weight / ways;
        }
    return Clamp01(sea / all);
}

Routine IslandAir::Listen() {
    constexpr float seldom = 0.25f;              // seconds
    constexpr float most = 0.08f, dusk = 0.01f;  // of its loudness, so that one never hears it change
    for (bool isNew = true;; co_await RealSeconds(seldom)) {
        const Ref<AudioListener> ears = AudioListener::Hearing();
        if (!ears) continue;
        FollowSun(isNew ? 1 : dusk);
        Blend(ears->Object()->Position(), isNew ? 1 : most);
        isNew = false;
    }
}

void IslandAir::FollowSun(float most) {
    const Ref<DayNightController>& day = DayNightController::instance;
    _night += Clamp((day && !day->IsDay() ? 1.f : 0.f) - _night, -most, most);
}

void IslandAir::Blend(const Vector3& ears, float most) {
    constexpr float farSea = 0.2f, farLand = 0.25f, inStorm = 0.2f;  // what is left of it there
    constexpr float wind = 0.22f;                                    // how loud it is up there
    constexpr float ground = 20, high = 130;                         // meters
    const float up = Clamp01((BattleRoyaleScene::HeightAboveGround(ears) - ground) / (high - ground));
    const float sea = SeaAround(ears);
    const float whole = StormController::instance && StormController::instance->IsOutside(ears) ? inStorm : 1;
    const auto follow = [&](AudioSource& source, float wanted) {
        source.volume += Clamp(wanted * whole - source.volume, -most, most);
    };
    const float waves = Lerp(farSea, 1.f, sea) * (1 - up), land = Lerp(1.f, farLand, sea) * (1 - up);
    const float byDay = std::sqrt(1 - _night), byNight = std::sqrt(_night);  // together as loud as one
    follow(*_sea, waves * byDay);
    follow(*_seaAtNight, waves * byNight);
    follow(*_land, land * byDay);
    follow(*_landAtNight, land * byNight);
    follow(*_heights, wind * up);
}
