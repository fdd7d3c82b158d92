#pragma once
#include "Engine/Data/Localization.h"
#include "RadioButton.h"
#include "TooltipController.h"

// The choice of a map.
class RadioButtonMap : public RadioButton {
public:
    std::string MapName;  // its key, or one of the special values of the mode selection
    bool MyMap = false;   // the one that the player builds himself: locked until it is finished

    void OnLockedClick() override {
        if (MyMap) TooltipController::CreateTooltip(Localization::Text("0876"));
    }

private:
    DESCRIBE(RadioButtonMap, (RadioButton), (MapName, MyMap))
};
