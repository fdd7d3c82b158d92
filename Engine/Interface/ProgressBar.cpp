/*
 * Draws a bar whose value, when it drops, leaves a strip that shows the loss and shrinks away over
 * about a second.
 */
#include "ProgressBar.h"

#include "Brush.h"
#include "Engine/Time/Time.h"
#include "Style.h"

void ProgressBar::SetValue(float value) {
    value = Clamp01(value);
    if (value == _value) return;
    // The strip's right end stays put: from 0.8 to 0.5 the loss is 0.3, and back to 0.6 leaves
    // 0.2.
    if (IsActive()) SetLoss(std::max(0.f, _loss + _value - value));
    _value = value;
    Redraw();
}
void ProgressBar::SetLoss(float loss) {
    _loss = _fading = Clamp01(loss);
    Redraw();
}

void ProgressBar::OnFrame() {
    if (_loss <= 0) return;
    _loss = std::max(0.f, _loss - _fading * Time::RealDelta());
    Redraw();
}

void ProgressBar::Draw(Brush& brush) {
    const Vector2 size = LocalSize();
    const float all = size.x - 4, full = _value * all;
    brush.Sprite("bar", {0, 0, size.x, size.y});
    brush.Sprite("plain", {2, 2, full, size.y - 4}, brush.color);
    if (_loss > 0)
        brush.Sprite("plain", {2 + full, 2, std::min(_loss, 1 - _value) * all, size.y - 4}, Style::ColorOf("text"));
}
