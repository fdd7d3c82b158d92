#pragma once
#include "Engine/Data/StoredSettings.h"
#include "Engine/Engine.h"
#include "Engine/Interface/DropDown.h"

// For advertisements that nobody sells here.

// Uses up one of the free returns to a battle each time that its button appears.
class ViewVideoButton : public Component {
    void OnActivated() override {
        constexpr const char* counter = "FreeRespawnPlayer";
        const int left = StoredSettings::Protected().Get(counter, 0);
        if (left > 0) StoredSettings::Protected().Set(counter, left - 1);
    }

    DESCRIBE(ViewVideoButton, (Component), ())
};

// Beside a list, in which developers choose the service that advertisements come from.
class SelectVideoAdConsole : public Component {
public:
    void SetAd() { StoredSettings::Protected().Set(stored, Object()->Get<DropDown>()->Value()); }

private:
    static constexpr const char* stored = "CurrentAd";

    void OnActivated() override {
        if (StoredSettings::Protected().Has(stored))
            Object()->Get<DropDown>()->SetValue(StoredSettings::Protected().Get(stored, ""));
    }

    DESCRIBE(SelectVideoAdConsole, (Component), (SetAd))
};

// Marks what belongs to advertisements. It does nothing by itself.
class AdsSceneObjectsActivator : public Component {
    DESCRIBE(AdsSceneObjectsActivator, (Component), ())
};
