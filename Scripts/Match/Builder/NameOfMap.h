#pragma once
#include "MenuBase.h"

class TextInput;

// The player names the map that he builds. Parameters: its name so far, and who gets the new one.
class NameOfMap : public MenuBase {
public:
    void NameOfMapEntered();

private:
    Ref<TextInput> _input;

    void OnShow() override;
    void Refuse(const std::string& reason);  // he types on at once

    DESCRIBE(NameOfMap, (MenuBase), (NameOfMapEntered), (_input))
};
