#pragma once
#include "BuildInGameElement.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"

// Says why a block can't be built, as long as that holds. Where something is in its way, its red light says enough.
class WhyNotBuilt : public Component {
    Ref<Label> infoLabel;

    void OnAfterUpdates() override {
        const Ref<BuildInGameController>& building = BuildInGameController::instance;
        const Ref<BuildInGameElement> block = building ? building->CurrentElement() : nullptr;
        const char* const why = block ? TextFor(block->WhyNot()) : nullptr;
        infoLabel->Object()->SetActive(why);
        if (why) infoLabel->SetText(Localization::Text(why));
    }
    static const char* TextFor(BuildInGameElement::Obstacle obstacle) {
        using enum BuildInGameElement::Obstacle;
        return obstacle == TooDear ? "1052" : obstacle == TooHigh ? "1053" : obstacle == TooMany ? "1315" : nullptr;
    }

    DESCRIBE(WhyNotBuilt, (Component), (), (infoLabel))
};
