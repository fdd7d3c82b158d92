/*
 * Runs one routine from the first run on: wait, draw whether to play, then draw which state. The
 * list is looked at before each wait, and once it is found empty the routine ends for good, since
 * only OnFirstRun starts it.
 */
#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Engine.h"

// Now and then plays one of several states of the animator beside it.
class AnimationRandomaiser : public Component {
public:
    float delayBetweenAnimations = 5;  // seconds
    float chanceToPlayAnimation = 0.5f;
    std::vector<std::string> animationsNames;

private:
    void OnFirstRun() override { Start(Repeat()); }
    Routine Repeat() {
        while (!animationsNames.empty()) {
            co_await Seconds(delayBetweenAnimations);
            // At a chance of 0.5 a share of 0.7 skips this turn and 0.3 plays; either way a full
            // delay follows.
            if (Random::Share() >= chanceToPlayAnimation) continue;
            const int drawn = Random::Between(0, int(animationsNames.size()));
            Object()->Get<Animator>()->Play(animationsNames[size_t(drawn)]);
        }
    }

    DESCRIBE(AnimationRandomaiser, (Component), (delayBetweenAnimations, chanceToPlayAnimation, animationsNames))
};
