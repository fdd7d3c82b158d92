#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// A row that names something and says its value.
class KeyValueObject : public Component {
public:
    Ref<Label> KeyLabel, ValueLabel;

    void SetData(const std::string& key, const std::string& baseValue) {
        KeyLabel->SetText(key);
        ValueLabel->SetText(baseValue);
    }

    DESCRIBE(KeyValueObject, (Component), (KeyLabel, ValueLabel, SetData))
};
