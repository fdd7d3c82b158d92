/*
 * Opens a tooltip with the localized text when its object is clicked, provided that the component
 * is active and has a text.
 */
#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Interface/TouchNotices.h"
#include "TooltipController.h"

// Explains its object when that is clicked: <ShowTooltip text="@map.locked 12"/>
class ShowTooltip : public Component, public TouchNotices {
public:
    enum class Type { OnClick };
    Type type = Type::OnClick;
    std::string text;

private:
    // The text is read anew at each click, so a change of `text` counts from the next one.
    void OnClick() override {
        if (IsActive() && type == Type::OnClick && !text.empty())
            TooltipController::CreateTooltip(LocalizedText::Read(text));
    }

    DESCRIBE(ShowTooltip, (Component), (type, text))
};
DESCRIBE_ENUM(ShowTooltip::Type, (OnClick))
