#pragma once
#include "AbstractConsumableController.h"
#include "CarriedConsumables.h"
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// A button of the battle with the grenades or the medkits that the player has chosen. When they are used up, others of
// their kind take the place; without any it isn't there. On a desktop a key does the same. Whoever has none reads so,
// and hears it, as does who has to wait.
class ConsumableButtonController : public Component {
public:
    void OnButtonDown();
    void OnButtonUp();
    void HearKey();  // each frame

private:
    CONSUMABLE_TYPE consType = CONSUMABLE_TYPE::Grenades;
    Ref<SceneObject> container;
    Ref<FilledSprite> waitIndicator;
    Ref<Label> countLabel;
    Ref<TextureWidget> ItemTexture;
    std::unique_ptr<AbstractConsumableController> _consumableController;
    int _itemId = 0;
    bool _held = false;  // the key

    void OnCreated() override;
    void OnFrame() override;
    void Init();
    void UpdateView() const;

    DESCRIBE(ConsumableButtonController, (Component), (OnButtonDown, OnButtonUp),
        (consType, container, waitIndicator, countLabel, ItemTexture))
};
