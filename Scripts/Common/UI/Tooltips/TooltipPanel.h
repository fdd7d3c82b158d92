#pragma once
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "MenuController.h"

// One tooltip. The press that closes it also reaches what lies below,
// and going back takes it away with the menu that it belongs to.
class TooltipPanel : public Component {
public:
    void SetText(const std::string& text) { textLabel->SetText(text); }

private:
    Ref<Label> textLabel;

    void OnFrame() override {
        if (Input::WentDown(Key::Mouse0) || MenuController::WentBack()) Object()->Destroy();
    }

    DESCRIBE(TooltipPanel, (Component), (SetText), (textLabel))
};
