#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Text/Text.h"
#include "ModeRules.h"

// One of the numbers in the result of a match. What its mode doesn't count isn't there.
class FinishFigure : public Component {
public:
    void Show(const ModeRules::Figure* figure) {
        Object()->SetActive(figure);
        if (!figure) return;
        _value->SetText(Text::Grouped(*figure->value));
        _text->SetText(Localization::Text(figure->text));
        if (_icon) _icon->SetPicture(std::string("icon ") + figure->icon);
    }

private:
    Ref<Label> _value, _text;
    Ref<Sprite> _icon;

    DESCRIBE(FinishFigure, (Component), (), (_value, _text, _icon))
};
