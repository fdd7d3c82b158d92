#pragma once
#include "Engine/Engine.h"

// Writes the key of a command, such as "Reload", into the label on its
// object or below it. A title that is a number leaves the label as it is.
class UIHintWebGL : public Component {
public:
    std::string title;

    void SetKeyButtonText();

private:
    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(UIHintWebGL, (Component), (title, SetKeyButtonText))
};
