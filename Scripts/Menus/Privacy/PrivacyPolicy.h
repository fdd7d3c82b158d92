#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/CheckBox.h"

// Asks the player once to accept the privacy policy. The way on opens when he has ticked it.
class PrivacyPolicy : public Component {
public:
    void ButtonOnOff();
    void LoadFirstStartScene();
    void Read();  // the policy itself

private:
    Ref<CheckBox> toggle;
    Ref<Button> buttonAgree;

    void OnFirstRun() override;

    DESCRIBE(PrivacyPolicy, (Component), (ButtonOnOff, LoadFirstStartScene, Read), (toggle, buttonAgree))
};
