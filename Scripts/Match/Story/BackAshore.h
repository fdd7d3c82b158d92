#pragma once
#include "Engine/Engine.h"

// Whoever falls into the water climbs out where he stood before, a
// little worse off: a whole evening isn't lost by one wrong step.
class BackAshore : public Component {
    float damage = 15;
    Vector3 _stood, _stands;  // a moment ago; and now, which may be on the edge
    double _looked = 0;

    void OnFrame() override;
    void Watch(const SceneObject& player);

    DESCRIBE(BackAshore, (Component), (damage))
};
