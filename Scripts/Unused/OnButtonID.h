#pragma once
#include "Engine/Engine.h"

// Which thing a button of a generated list stands for, and what marks it as chosen.
class OnButtonID : public Component {
public:
    int ID = 0;
    Ref<SceneObject> SelectSceneObject;

private:
    DESCRIBE(OnButtonID, (Component), (ID, SelectSceneObject))
};
