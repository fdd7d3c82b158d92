#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// A text that slides in from above, stays for a while and goes again.
class GlobalMessage : public Component {
public:
    static const Ref<GlobalMessage>& instance() { return _instance; }  // of the current scene, which may have none

    void ShowMessage(const std::string& text, float time);

private:
    static inline Ref<GlobalMessage> _instance;
    Ref<Label> _label;
    Ref<SceneObject> _canvas, _frame;
    Vector3 _start, _finish;  // of the frame, in its canvas

    void OnCreated() override { _instance = this; }
    Routine Slide(float time);

    DESCRIBE(GlobalMessage, (Component), (ShowMessage), (_label, _canvas, _frame, _start, _finish))
};
