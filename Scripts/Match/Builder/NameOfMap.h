#pragma once
#include "MenuBase.h"

class TextInput;

// The player names the map that he builds. Parameter: what follows when he has done so.
class NameOfMap : public MenuBase {
public:
    void NameOfMapEntered();

private:
    Ref<TextInput> _input;

    void OnShow() override;

    DESCRIBE(NameOfMap, (MenuBase), (NameOfMapEntered), (_input))
};
