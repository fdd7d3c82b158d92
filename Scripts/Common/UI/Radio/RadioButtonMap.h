#pragma once
#include "RadioButton.h"
#include "SelectMapItemHandler.h"
#include "TooltipController.h"

// The choice of a map.
class RadioButtonMap : public RadioButton {
public:
    std::string MapName;    // its key, or one of the special values of the mode selection
    std::string WhyLocked;  // read by whoever clicks it while it is locked

    // Copies a sample, for a map that can be chosen.
    static Ref<RadioButtonMap> AddSlot(
        const Ref<SceneObject>& sample, const Ref<SceneObject>& grid, const std::string& name, const std::string& map) {
        const Ref<SceneObject> slot = Copy(sample, grid);
        slot->SetName(name);
        slot->SetActive(true);
        slot->Get<SelectMapItemHandler>()->Show(map);
        const Ref<RadioButtonMap> button = slot->Get<RadioButtonMap>();
        button->MapName = map;
        return button;
    }

    void OnLockedClick() override {
        if (!WhyLocked.empty()) TooltipController::CreateTooltip(WhyLocked);
    }

private:
    DESCRIBE(RadioButtonMap, (RadioButton), (MapName, WhyLocked))
};
