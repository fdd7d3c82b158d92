#pragma once
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/TouchNotices.h"

// Every color there is: the hues side by side, from white above to black below, and a
// slider for how vivid they are. It stands beside the widget that shows them. What is below
// the pointer is painted with at once; who lets it go has chosen, and the window closes.
class SkinEditorPalette : public Component, public TouchNotices {
    Ref<Slider> _vividness;
    Ref<SceneObject> _window;

    void OnFirstRun() override;
    void OnPress(bool pressed) override;
    void OnDrag(Vector2) override { Choose(); }
    void Show();
    void Choose();
    Color At(Vector2 place) const;  // in shares, from the lower left

    DESCRIBE(SkinEditorPalette, (Component), (), (_vividness, _window))
};
