#pragma once
#include "Engine/Interface/Button.h"
#include "Engine/Interface/ClickSound.h"
#include "Engine/Interface/TouchArea.h"

// One choice of a RadioGroupObject, beside its button. While it is chosen it can't be touched.
class RadioButton : public Component {
public:
    bool Locked() const { return _locked; }
    void SetLocked(bool locked);  // a locked one can't be chosen, and says so
    virtual void OnLockedClick() {}

    Ref<::Button> Button() const { return Object()->Get<::Button>(); }
    bool Selected() const { return _selected; }
    void SetSelected(bool selected);
    bool IsInited() const { return _inited; }  // it has been in the scene

private:
    Ref<SceneObject> _selectFrame;  // only there while it is chosen
    bool _locked = false;
    bool _selected = false, _inited = false;
    const Sound* _usual = nullptr;  // what is heard when it can be chosen

    void OnCreated() override;
    void SayWhetherLocked();

    DESCRIBE(RadioButton, (Component), (Locked, SetLocked, Selected), (_selectFrame, _locked))
};
