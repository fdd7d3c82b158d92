#pragma once
#include "Widget.h"

// A bar that is filled from the left. What was just lost stays light for a moment.
class ProgressBar : public Widget {
public:
    float Value() const { return _value; }
    void SetValue(float value);  // 0 to 1
    float Loss() const { return _loss; }
    void SetLoss(float loss);

private:
    Vector2 Contents(float) const override { return {40, 12}; }
    void Draw(Brush& brush) override;
    void OnFrame() override;

    float _value = 0, _loss = 0;
    float _fading = 0;  // of the loss, in a second

    DESCRIBE(ProgressBar, (Widget), (Value, SetValue, Loss, SetLoss), (_value, _loss))
};
