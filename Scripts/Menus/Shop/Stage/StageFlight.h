#pragma once
#include <cmath>

#include "Engine/Engine.h"

// Flies through the air with all that is on its object, so that
// trails stream. Clouds stay behind and come again on the other side.
class StageFlight : public Component {
public:
    // Meters a second, and how what flies leans then, in degrees. Without a way it stands.
    void SetWay(const Vector3& way, const Vector3& lean = {}) {
        _way = way;
        _lean = lean;
    }

private:
    Vector3 _way, _lean;
    Ref<SceneObject> _clouds, _carried;  // _carried: what sways in the wind
    float _wind = 0;                     // 0 to 1

    void OnFrame() override {
        const Vector3 step = _way * Time::Delta();
        Object()->SetPosition(Object()->Position() + step);
        for (const Ref<SceneObject>& cloud : _clouds->Children()) {
            const Vector3 place = cloud->LocalPosition();
            // Half of what is seen there, and of the cloud.
            const float across = place.z * 0.6f + 22, high = place.z * 0.27f + 8;
            const float x = std::remainder(place.x - step.x, 2 * across);
            const float y = std::remainder(place.y - step.y, 2 * high);
            cloud->SetLocalPosition({x, y, place.z});
        }
        _wind += ((_way == Vector3::Zero ? 0.f : 1.f) - _wind) * (1 - std::exp(-3 * Time::Delta()));
        const float time = float(std::fmod(Time::Now(), 1000));
        _carried->SetLocalPosition({0, std::sin(time * 1.3f) * 0.07f * _wind, 0});
        const Vector3 sway{std::sin(time * 0.8f) * 3, 0, std::sin(time * 1.1f) * 5};
        _carried->SetLocalEulerAngles((_lean + sway) * _wind);
    }

    DESCRIBE(StageFlight, (Component), (SetWay), (_way, _clouds, _carried))
};
