#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"
#include "Engine/Interface/TouchArea.h"

// One mode among several that are shown side by side: while it
// is the chosen one, it says what it is and offers its rooms.
class ChoiceModeHub : public Component {
public:
    HandlerList<ChoiceModeHub&> OnShowModeButtonClick;  // whoever has all of them shows this one and hides the others

    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

private:
    bool _defaultSelect = false;
    Ref<Button> _modeSwitchButton, _roomsListOpenButton;
    Ref<Label> _modeDescriptionLabel;
    Ref<Sprite> _modeButtonSelection;

    void OnActivated() override {
        SetShown(_defaultSelect);
        _modeSwitchButton->onClick.Add({this, &ChoiceModeHub::Tell});
    }
    void OnDeactivated() override { _modeSwitchButton->onClick.Remove({this, &ChoiceModeHub::Tell}); }
    void Tell() { OnShowModeButtonClick(*this); }
    void SetShown(bool shown) {
        _roomsListOpenButton->Object()->SetActive(shown);
        _modeDescriptionLabel->Object()->SetActive(shown);
        _modeButtonSelection->Object()->SetActive(shown);
        if (const Ref<TouchArea> area = Object()->GetBelow<TouchArea>()) area->SetEnabled(!shown);
    }

    DESCRIBE(ChoiceModeHub, (Component), (Show, Hide),
        (_defaultSelect, _modeSwitchButton, _roomsListOpenButton, _modeDescriptionLabel, _modeButtonSelection))
};
