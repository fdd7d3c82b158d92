#pragma once
#include "Engine/Objects/SceneObject.h"

// Lets the player change a stored setting with what stands beside it, and shows the changes that come from elsewhere.
// In panels it is an attribute: `<Slider setting="Sensitivity"/>`.
class SettingLink : public Component {
public:
    const std::string& Setting() const { return _setting; }
    void SetSetting(const std::string& name);

private:
    void OnActivated() override;
    void OnDeactivated() override;
    void Show();
    void Store();

    std::string _setting;

    DESCRIBE(SettingLink, (Component), (Setting, SetSetting), (_setting))
};
