#pragma once
#include "BattleResults.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Style.h"
#include "Engine/Text/Text.h"
#include "ModeRules.h"

// One of the numbers in the result of a match. What its mode doesn't
// count isn't there, nor is the best score when this one is it.
class FinishFigure : public Component {
public:
    void Show(const ModeRules::Figure* figure) {
        const bool isBest = BattleResults::Best == BattleResults::Score;
        const bool isTold = figure && figure->value == &BattleResults::Best && isBest;
        Object()->SetActive(figure && !isTold);
        if (!figure || isTold) return;
        _value->SetText(Text::Grouped(*figure->value));
        const bool isRecord = figure->value == &BattleResults::Score && BattleResults::IsRecord;
        _text->SetText(Localization::Text(isRecord ? "finish.record" : figure->text));
        if (isRecord) {
            _value->SetColor(Style::ColorOf("money"));
            _text->SetColor(Style::ColorOf("money"));
        }
        if (_icon) _icon->SetPicture(std::string("icon ") + figure->icon);
    }

private:
    Ref<Label> _value, _text;
    Ref<Sprite> _icon;

    DESCRIBE(FinishFigure, (Component), (), (_value, _text, _icon))
};
