#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/DropDown.h"
#include "LanguageInitializer.h"

// Fills the list beside it with all languages of the game, by their own names. The chosen one holds at once.
class LanguageList : public Component {
    void OnActivated() override {
        const Ref<DropDown> list = Object()->Get<DropDown>();
        list->items = Localization::Languages();
        list->SetValue(Localization::Language());
        list->onChange.Add({this, &LanguageList::Choose});
    }
    void Choose() { LanguageInitializer::SetLanguageForce(Object()->Get<DropDown>()->Value()); }

    DESCRIBE(LanguageList, (Component), ())
};
