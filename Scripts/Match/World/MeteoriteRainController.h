#pragma once
#include "Engine/Engine.h"

// While it is active, a meteorite falls now and then, from somewhere around its point in the sky.
class MeteoriteRainController : public Component {
public:
    float shortest = 0, longest = 1.5f;  // seconds from one to the next

private:
    Ref<SceneObject> throwPoint, sourceMeteorite, parentMeteorite;

    void OnActivated() override { Start(Throw()); }
    void OnDeactivated() override { StopAll(); }
    Routine Throw();

    DESCRIBE(MeteoriteRainController, (Component), (shortest, longest), (throwPoint, sourceMeteorite, parentMeteorite))
};
