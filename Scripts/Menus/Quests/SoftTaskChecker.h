#pragma once
#include "Engine/Engine.h"

// In the garage's button of the quests: a badge says that a prize of the marathon waits. Then its panel also comes by
// itself, once in a run, to whoever knows the island or the arena by then and comes home from a match.
class SoftTaskChecker : public Component {
    Ref<SceneObject> _getBonusBalloon;
    static inline bool _marathonShowed = false;
    BEGINS_ANEW(_marathonShowed)

    void OnActivated() override;
    void OnDeactivated() override;
    void ShowBadge();
    Routine Look();

    DESCRIBE(SoftTaskChecker, (Component), (), (_getBonusBalloon))
};
