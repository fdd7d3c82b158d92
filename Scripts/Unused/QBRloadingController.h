#pragma once
#include "Engine/Engine.h"

// Puts the battle royale's title on the loading screen.
class QBRloadingController : public Component {
    Ref<SceneObject> korTitle, battleRoyaleTitle;

    void OnCreated() override { battleRoyaleTitle->SetActive(true); }

    DESCRIBE(QBRloadingController, (Component), (), (korTitle, battleRoyaleTitle))
};
