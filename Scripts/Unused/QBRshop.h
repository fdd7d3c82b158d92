#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Button.h"

// Fits the shared shop to this edition: skins come before emotions, and are looked at only.
class QBRshop : public Component {
    Ref<SceneObject> heroPanel, heroSkinButton, heroEmotionButton, skinButton;  // the last one may be absent
    bool skinEmotionMoved = false;

    void OnCreated() override {
        heroSkinButton->SetSiblingIndex(heroEmotionButton->SiblingIndex());
        if (!skinButton) return;
        skinButton->SetActive(true);
        if (const Ref<Button> button = skinButton->Get<Button>()) button->Destroy();
    }

    DESCRIBE(QBRshop, (Component), (), (heroPanel, heroSkinButton, heroEmotionButton, skinButton, skinEmotionMoved))
};
