#pragma once
#include "Engine/Engine.h"

// Flies through the air with all that is on its object, so that trails stream and clouds stay behind. The same clouds come again and again.
class StageFlight : public Component {
public:
    void SetWay(const Vector3& way) { _way = way; }  // meters a second

private:
    Vector3 _way, _room{160, 110, 160};  // a cloud that leaves this room comes in again on the other side
    Ref<SceneObject> _clouds;

    void OnFrame() override {
        const Vector3 step = _way * Time::Delta();
        Object()->SetPosition(Object()->Position() + step);
        for (const Ref<SceneObject>& cloud : _clouds->Children()) {
            Vector3 place = cloud->LocalPosition() - step;
            for (int axis = 0; axis < 3; axis++) place[axis] = std::remainder(place[axis], _room[axis]);
            cloud->SetLocalPosition(place);
        }
    }

    DESCRIBE(StageFlight, (Component), (SetWay), (_way, _room, _clouds))
};
