#pragma once
#include "Engine/Interface/Label.h"

// Says on the page of keys what went wrong: that a key can't be chosen, or which commands have none, since another one
// has taken it. Whoever leaves the page with such a loss is told once more, since he may have lost the way to walk.
class MissingKeys : public Component {
    Ref<Label> _label;
    std::string _before;  // when the page was opened

    void OnActivated() override;
    void OnFrame() override;
    void OnDeactivated() override;

    DESCRIBE(MissingKeys, (Component), (), (_label))
};
