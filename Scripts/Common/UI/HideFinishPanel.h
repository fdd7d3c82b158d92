#pragma once
#include "Engine/Engine.h"

// Folds a panel away and out again. Its first child is the arrow that says which of both the next press does.
class HideFinishPanel : public Component {
public:
    void Switch() {
        const bool opens = !finish->IsActive();
        finish->SetActive(opens);
        Object()->Child(0)->SetLocalEulerAngles({0, 0, opens ? 90.f : -90.f});
    }

private:
    Ref<SceneObject> finish, timer;  // timer: away from the beginning

    void OnFirstRun() override {
        if (timer) timer->SetActive(false);
    }

    DESCRIBE(HideFinishPanel, (Component), (Switch), (finish, timer))
};
