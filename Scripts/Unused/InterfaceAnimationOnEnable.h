/*
 * Each activation in one particular scene starts a routine that sets the scale or the alpha once a
 * frame. Scaling overshoots to about 1.1 and settles back, while fading has only the first half.
 */
#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Widget.h"

// Lets a panel of the garage pop up, or fade in, each time that it appears.
class InterfaceAnimationOnEnable : public Component {
public:
    enum class TypeAnimation { Scale, Alpha };

    TypeAnimation typeAnimation = TypeAnimation::Scale;
    float firstSpeed = 5, secondSpeed = 7;  // of both halves, in halves a second

private:
    void OnActivated() override {
        if (Scenes::Active().Name() == "GaragePlayer") Start(Appear());
    }
    Routine Appear() {
        const bool grows = typeAnimation == TypeAnimation::Scale;
        // At speed 5 this half takes 1 / 5 = 0.2 seconds.
        for (float share = 0; share < 1; share += Time::RealDelta() * firstSpeed) {
            Show(grows ? 1.1f * share : share);
            co_await NextFrame();
        }
        for (float share = 0; grows && share < 1; share += Time::RealDelta() * secondSpeed) {
            Show(1.1f - 0.1f * share);
            co_await NextFrame();
        }
        // The loops end before their share of 1 is shown, so the exact final value is set here.
        Show(1);
    }
    void Show(float amount) {
        // Alpha needs a Widget on the same object.
        if (typeAnimation == TypeAnimation::Scale) Object()->SetLocalScale(Vector3::One * amount);
        else Object()->Get<Widget>()->SetAlpha(amount);
    }

    DESCRIBE(InterfaceAnimationOnEnable, (Component), (typeAnimation, firstSpeed, secondSpeed))
};
DESCRIBE_ENUM(InterfaceAnimationOnEnable::TypeAnimation, (Scale, Alpha))
