#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "MenuBase.h"

// Tells the player something. Parameters: text, title and button, each with a text of its own when it is left out.
class PanelInfo : public MenuBase {
public:
    void OnButtonClick() { Close(); }

private:
    Ref<Label> _text, _headerText, _buttonText;

    void OnShow() override {
        const auto show = [this](const Ref<Label>& label, size_t index, const char* otherwise) {
            label->SetText(Params().Has(index) ? Params().At<std::string>(index) : Localization::Text(otherwise));
        };
        show(_text, 0, "0074");
        show(_headerText, 1, "0050");
        show(_buttonText, 2, "0073");
    }

    DESCRIBE(PanelInfo, (MenuBase), (OnButtonClick), (_text, _headerText, _buttonText))
};
