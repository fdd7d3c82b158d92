#pragma once
#include "Engine/Interface/Sprite.h"

// How hard something is about to be thrown.
class PowerIndicator : public Component {
public:
    static inline Ref<PowerIndicator> instance;
    void SetFill(float amount) const { Object()->Get<FilledSprite>()->SetFillAmount(amount); }

private:
    void OnCreated() override {
        instance = this;
        SetFill(0);
    }

    DESCRIBE(PowerIndicator, (Component), (SetFill))
};
