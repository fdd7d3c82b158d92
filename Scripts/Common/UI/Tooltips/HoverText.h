#pragma once
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Interface/Tooltip.h"

// Names a button that has only an icon, while the mouse rests on it: <HoverText text="@builder.save"/>
class HoverText : public Component {
    std::string text;

    void OnCreated() override { Object()->GetOrAdd<Tooltip>()->text = LocalizedText::Read(text); }

    DESCRIBE(HoverText, (Component), (text))
};
