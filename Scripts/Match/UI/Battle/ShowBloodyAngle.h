#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// Points from the crosshair to whoever has hit the player, also while he turns toward him.
class ShowBloodyAngle : public Component {
public:
    void StartBlood(const Ref<SceneObject>& enemy);

private:
    Ref<Widget> mySprite;
    Ref<SceneObject> killer;
    Vector3 _from;     // where he stands, or stood
    float _shown = 0;  // seconds left

    void OnCreated() override;
    void OnDeactivated() override;
    void OnAfterUpdates() override;

    DESCRIBE(ShowBloodyAngle, (Component), (StartBlood), (mySprite))
};
