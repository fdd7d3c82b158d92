#pragma once
#include "Engine/Engine.h"

// Makes its objects larger or smaller; each call goes on from where they are.
class UIObjectsResizer : public Component {
public:
    std::vector<Ref<SceneObject>> uiObjects;
    float multiplier = 0.7f;

    void ResizeObjects() {
        for (const Ref<SceneObject>& object : uiObjects)
            if (object) object->SetLocalScale(object->LocalScale() * multiplier);
    }

private:
    DESCRIBE(UIObjectsResizer, (Component), (uiObjects, multiplier, ResizeObjects))
};
