#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"

// How much there is of how much. What was just lost or won trails
// behind: the back fill shows where the bar comes from or goes to.
class ValueBar : public Component {
public:
    using Action = std::function<void()>;
    static inline Ref<ValueBar> InCenterOfScreen;  // of what the player has just hit in battle

    void SetVisible(bool state) { _rootWidget->SetAlpha(state ? 1.f : 0.f); }
    // `afterAnimation` is only called when there is an animation: on a bar that is there and has a back fill.
    void SetValue(float newCurrent, float newMax, bool animate = false, Action afterAnimation = {});
    void ChangeValue(float addValue, bool animate = false, Action afterAnimation = {}) {
        SetValue(_valueCurrent + addValue, _valueMax, animate, std::move(afterAnimation));
    }
    void AnimateAndHide(float value, float maxValue, float addValue);
    static void AnimateAndHideInCenterOfScreen(float value, float maxValue, float addValue) {
        if (InCenterOfScreen) InCenterOfScreen->AnimateAndHide(value, maxValue, addValue);
    }

private:
    float _backSpeed = 1;  // whole ways in a second
    Ref<Widget> _rootWidget;
    Ref<Label> _text;
    Ref<FilledSprite> _imageFill, _imageFillBack;  // the text and the back may be absent
    float _valueCurrent = 0, _valueMax = 100;

    Routine _animation;
    Action _afterAnimation;

    void OnDeactivated() override {
        if (_animation.IsRunning()) Finish();
    }
    float Share() const { return _valueMax > 0 ? _valueCurrent / _valueMax : 0; }
    Routine Animate(float from, float to);
    void Finish();

    DESCRIBE(ValueBar, (Component), (SetVisible, AnimateAndHide),
        (_backSpeed, _rootWidget, _text, _imageFill, _imageFillBack, _valueCurrent, _valueMax))
};
