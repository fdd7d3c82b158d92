#pragma once
#include "Engine/Engine.h"

// What is seen and heard of the storm from outside it: three sheets around its circle, what whirls along them near the
// player, and lightning. Only now and then it thunders: whoever fights at the storm must hear the steps behind him.
class StormWall : public Component {
    Ref<SceneObject> _edge;                // is heard, at the nearest place of the wall
    std::vector<Ref<SceneObject>> _boxes;  // side by side along the wall, around that place
    float _piece = 24;                     // meters of the wall that one of them fills
    double _nextStrike = 0, _nextThunder = 0;

    void OnAfterUpdates() override;
    void Strike(float angle);

    DESCRIBE(StormWall, (Component), (), (_edge, _boxes, _piece))
};
