#pragma once
#include "Engine/Interface/Label.h"

// Shows the key of a command, beside a button. After a click the next key that is pressed becomes its new one.
class KeyInputButton : public Component {
public:
    std::string command;

    void StartSetInput();
    void Show();  // the key as it is now

private:
    Ref<Label> _label;

    void OnFirstRun() override;

    DESCRIBE(KeyInputButton, (Component), (command, StartSetInput), (_label))
};
