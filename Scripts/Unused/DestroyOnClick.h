#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"

// Whoever clicks it removes something, such as a hint.
class DestroyOnClick : public Component, public TouchNotices {
    Ref<::SceneObject> SceneObject;

    void OnClick() override {
        if (SceneObject) SceneObject->Destroy();
    }

    DESCRIBE(DestroyOnClick, (Component), (), (SceneObject))
};
