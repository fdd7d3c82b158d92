#pragma once
#include "Engine/Objects/SceneObject.h"

class Label;

// Fills the label beside it with a text of the current language, and
// again when that changes, until someone else writes into the label.
class LocalizedText : public Component {
public:
    const std::string& Key() const { return _key; }
    void SetKey(const std::string& key);
    // Stands in the text where that says {0}.
    void SetArgument(const std::string& argument);

    // Texts as panels have them: "@level 20" is the text of the key
    // "level" with 20 put in, everything else is shown as it is.
    static void Write(Label& label, const std::string& text);
    static std::string Read(const std::string& text);  // as it is in the current language
    static void Check(const std::string& text);        // fails with a sentence when there is no such key

private:
    void OnActivated() override;
    void OnDeactivated() override;
    void Renew();
    void Show();

    std::string _key, _argument, _shown;

    DESCRIBE(LocalizedText, (Component), (Key, SetKey, SetArgument), (_key, _argument, _shown))
};
