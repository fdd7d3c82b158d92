#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Sprite.h"
#include "Engine/Maths/Random.h"

// Shows the sprite beside it for a moment, again and again.
class BlinkingSprite : public Component {
    Vector2 delayTime{2, 3};  // seconds from one time to the next, at least and at most
    float blinkTime = 0.2f;

    void OnActivated() override { Start(Blink()); }
    Routine Blink() {
        const Ref<Sprite> visual = Object()->Get<Sprite>();
        while (true) {
            visual->SetAlpha(0);
            co_await Seconds(Random::Between(delayTime.x, delayTime.y));
            visual->SetAlpha(1);
            co_await Seconds(blinkTime);
        }
    }

    DESCRIBE(BlinkingSprite, (Component), (), (delayTime, blinkTime))
};
