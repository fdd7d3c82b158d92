#include "FarBang.h"

#include "Engine/Drawing/Camera.h"
#include "Utils.h"

void FarBang::Play(const Sound* sound, const Vector3& place) {
    constexpr float speed = 340;  // meters a second
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    Utils::DelayedCall(Vector3::Distance(camera->Object()->Position(), place) / speed, [sound, place, camera] {
        if (camera) Sounds::PlayAt(sound, place);  // or the player has left the place
    });
}
