#pragma once
#include "Engine/Engine.h"

// Makes a battle of the scene in which maps are built, when others have come to fight there: once the map of the room stands.
class NetworkBuilderController : public Component {
public:
    static constexpr const char* Map = "Builder";  // in the tables, and its scene

    // What the room plays on, as its opener has stored it. Empty: nobody has it, or nobody answers.
    static Routine GetJSonMap(std::function<void(const std::string& json)> callback);

private:
    std::vector<std::pair<int, Ref<SceneObject>>> _elements;

    void OnCreated() override;
    void OnDestroyed() override;
    void Begin();

    DESCRIBE(NetworkBuilderController, (Component), ())
};
