#pragma once
#include "Engine/Objects/SceneObject.h"
#include "TouchNotices.h"

// Says more about its object while the mouse rests on it.
class Tooltip : public Component, public TouchNotices {
public:
    std::string text;

private:
    void OnHover(bool hovered) override;
    void OnDeactivated() override { OnHover(false); }
    Routine ShowSoon();

    Ref<SceneObject> _shown;

    DESCRIBE(Tooltip, (Component), (text))
};
