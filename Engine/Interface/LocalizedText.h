#pragma once
#include "Engine/Engine.h"

// Fills the label beside it with a text of the current language, and again when that changes.
class LocalizedText : public Component {
public:
    const std::string& Key() const { return _key; }
    void SetKey(const std::string& key);
    // Stands in the text where that says {0}.
    void SetArgument(const std::string& argument);

private:
    void OnActivated() override;
    void OnDeactivated() override;
    void Show();

    std::string _key, _argument;

    DESCRIBE(LocalizedText, (Component), (Key, SetKey, SetArgument), (_key, _argument))
};
