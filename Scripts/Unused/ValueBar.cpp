/*
 * Shows a value as text and as a filled share, at once or with one fill trailing the other. An
 * animated SetValue starts Animate, which ends in Finish; there both fills get the exact share and
 * the follow-up action runs.
 */
#include "ValueBar.h"

void ValueBar::SetValue(float newCurrent, float newMax, bool animate, Action afterAnimation) {
    if (_text) _text->SetText(std::to_string(int(newCurrent)) + "/" + std::to_string(int(newMax)));
    const float from = Share();
    _valueCurrent = newCurrent;
    _valueMax = newMax;
    if (!animate) {
        _imageFill->SetFillAmount(Share());
        if (_imageFillBack) _imageFillBack->SetFillAmount(Share());
    } else if (_imageFillBack && Object()->IsActive()) {
        // The earlier run must end first, or two would move the same fills.
        StopAll();
        _afterAnimation = std::move(afterAnimation);
        _animation = Start(Animate(from, Share()));
    }
}

Routine ValueBar::Animate(float from, float to) {
    // From 0.8 to 0.5 the front drops at once and the back follows; when it rises, the back jumps
    // ahead and the front follows.
    const bool shrinks = from > to;
    (shrinks ? _imageFill : _imageFillBack)->SetFillAmount(to);
    for (float way = 0; way <= 1; way += Time::Delta() * _backSpeed) {
        (shrinks ? _imageFillBack : _imageFill)->SetFillAmount(from + (to - from) * way);
        co_await NextFrame();
    }
    Finish();
}
void ValueBar::Finish() {
    _imageFill->SetFillAmount(Share());
    _imageFillBack->SetFillAmount(Share());
    // Taken out before it is called, so it runs once and may itself set a new one.
    if (const Action after = std::exchange(_afterAnimation, {})) after();
}

void ValueBar::AnimateAndHide(float value, float maxValue, float addValue) {
    SetVisible(true);
    SetValue(value, maxValue);
    ChangeValue(addValue, true, [this] { SetVisible(false); });
}
