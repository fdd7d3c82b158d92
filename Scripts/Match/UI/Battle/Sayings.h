#pragma once
#include "Engine/Engine.h"

// Shows what people of the story say, over their heads.
class Sayings : public Component {
    void OnCreated() override;
    void Show(const Ref<SceneObject>& somebody, const std::string& text);

    DESCRIBE(Sayings, (Component), ())
};
