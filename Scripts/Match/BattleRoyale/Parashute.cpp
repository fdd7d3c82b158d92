/*
 * Builds a parachute or glider under a given body and animates its two moments. Open plays its
 * sound and unfolds it by scale; LetGo frees it from the body, after which it drifts off, shrinks
 * and destroys itself.
 */
#include "Parashute.h"

#include "Engine/Data/GameData.h"

Ref<Parashute> Parashute::InstantiateOffline(const std::string& parashuteId, const Ref<SceneObject>& parentTo) {
    // An id from any other slot gives an empty reference, which the caller has to check.
    if (GameData::Text(parashuteId, "Slot") != "Fliers") return {};
    const Ref<SceneObject> object = SceneObject::Make("Parashute", parentTo);
    object->Add<Model>()->SetPath(parashuteId);
    const Ref<Parashute> parashute = object->Add<Parashute>();
    parashute->_isGlider = GameData::Text(parashuteId, "clip") != "parachute";
    return parashute;
}

void Parashute::Open() {
    Copy("BattleRoyale/GlideWind", Object());
    if (_isGlider) Object()->GetOrAdd<AudioSource>()->PlayOnce(Sound::Find("things/glider-open"));
    else Effects::PlayOn("parachute", Object()->Parent());
    Start(Unfold());
}
// It shoots up, swells beyond its size and settles.
Routine Parashute::Unfold() {
    constexpr float length = 0.45f;
    for (float passed = 0; passed < length; passed += Time::Delta()) {
        // The width starts at 0, swells to about 1.22 at a share of 0.39 and swings back towards
        // 1; the height is full from 0.28 on.
        const float share = passed / length, width = 1 - std::cos(share * 8) * std::pow(1 - share, 3.f);
        Object()->SetLocalScale({width, std::min(1.f, 0.3f + share * 2.5f), width});
        co_await NextFrame();
    }
    // The loop ends without reaching exactly 1.
    Object()->SetLocalScale(Vector3::One);
}

void Parashute::LetGo() {
    // An Unfold still running would fight FlyOff over the scale.
    StopAll();
    Object()->SetParent({});
    Start(FlyOff());
}
Routine Parashute::FlyOff() {
    constexpr float length = 0.9f, rises = 9;  // seconds, meters a second
    for (float left = length; left > 0; left -= Time::Delta()) {
        const float share = left / length;
        const Vector3 way = Vector3::Up - Object()->Forward() * 0.6f;
        Object()->SetPosition(Object()->Position() + way * (rises * Time::Delta()));
        Object()->Turn(Vector3{-70, 0, 40} * Time::Delta());
        // It narrows faster than it shortens: with a quarter of the time left, a quarter of the
        // width but half the height.
        Object()->SetLocalScale(Vector3{share, std::sqrt(share), share});
        co_await NextFrame();
    }
    Object()->Destroy();
}
