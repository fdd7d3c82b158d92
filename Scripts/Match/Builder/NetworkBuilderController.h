#pragma once
#include "Engine/Engine.h"

// Makes a battle of the scene in which maps are built, when others
// have come to fight there: once the map of the room stands.
class NetworkBuilderController : public Component {
    std::vector<std::pair<int, Ref<SceneObject>>> _elements;

    void OnCreated() override;
    void OnDestroyed() override;
    void Begin();

    DESCRIBE(NetworkBuilderController, (Component), ())
};
