#pragma once
#include "Engine/Interface/TextureWidget.h"
#include "InterfaceSoundController.h"
#include "MenuBase.h"

// Says that something is complete now. Parameters: a picture of each of its parts.
class CongratsPanel : public MenuBase {
    Ref<SceneObject> _pictures, _picture;  // where they stand, and what they are copies of
    const Sound* _sound = nullptr;

    void OnShow() override {
        InterfaceSoundController::PlaySound(_sound);
        for (const Value& file : Params().Parameters) {
            const Ref<SceneObject> picture = Copy(_picture, _pictures);
            picture->SetActive(true);
            picture->GetBelow<TextureWidget>()->SetTexture(Texture::Load(file.Text()));
        }
    }

    DESCRIBE(CongratsPanel, (MenuBase), (), (_pictures, _picture, _sound))
};
