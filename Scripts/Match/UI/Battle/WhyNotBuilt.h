#pragma once
#include "BuildInGameElement.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Messages.h"

// Says why a block can't be built, as long as that holds. Where something is in its way, its red light says enough.
// A message that has just said the same goes.
class WhyNotBuilt : public Component {
    Ref<Label> infoLabel;
    std::string _message;  // the last one

    void OnCreated() override {
        Messages::onShow.Add({this, [this](const std::string& text, float) { _message = text; }});
    }
    void OnAfterUpdates() override {
        const Ref<BuildInGameController>& building = BuildInGameController::instance;
        const Ref<BuildInGameElement> block = building ? building->CurrentElement() : nullptr;
        const char* const why = block ? TextFor(block->WhyNot()) : nullptr;
        infoLabel->Object()->SetActive(why);
        if (!why) return;
        infoLabel->SetText(Localization::Text(why));
        if (infoLabel->Text() == _message) Messages::Show("", 0);
    }
    static const char* TextFor(BuildInGameElement::Obstacle obstacle) {
        using enum BuildInGameElement::Obstacle;
        return obstacle == TooDear ? "1052" : obstacle == TooHigh ? "1053" : obstacle == TooMany ? "1315" : nullptr;
    }

    DESCRIBE(WhyNotBuilt, (Component), (), (infoLabel))
};
