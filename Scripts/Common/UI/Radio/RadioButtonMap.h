#pragma once
#include "Engine/Data/Localization.h"
#include "RadioButton.h"
#include "SelectMapItemHandler.h"
#include "TooltipController.h"

// The choice of a map.
class RadioButtonMap : public RadioButton {
public:
    std::string MapName;  // its key, or one of the special values of the mode selection
    bool MyMap = false;   // the one that the player builds himself: locked until it is finished

    // Copies a sample, for a map that can be chosen.
    static Ref<RadioButtonMap> AddSlot(const Ref<SceneObject>& sample, const Ref<SceneObject>& grid, const std::string& name, const std::string& map) {
        const Ref<SceneObject> slot = Copy(sample, grid);
        slot->SetName(name);
        slot->SetActive(true);
        slot->Get<SelectMapItemHandler>()->Show(map);
        const Ref<RadioButtonMap> button = slot->Get<RadioButtonMap>();
        button->MapName = map;
        return button;
    }

    void OnLockedClick() override {
        if (MyMap) TooltipController::CreateTooltip(Localization::Text("0876"));
    }

private:
    DESCRIBE(RadioButtonMap, (RadioButton), (MapName, MyMap))
};
