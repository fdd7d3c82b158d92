#pragma once
#include "Engine/Objects/SceneObject.h"

// Works on the finished picture of the camera beside it. What an effect's enable switch says is taken over once a
// frame, or at once by Apply, for as long as its control switch is on. While that is off, the effect stays as it was.
class PostEffects : public Component {
public:
    bool depthOfFieldEnabled = false, depthOfFieldControlled = true;
    float focusDistance = 10;  // meters; what is nearer or farther is blurred
    float focalLength = 30;    // the longer, the more so
    bool bloomEnabled = false, bloomControlled = true;

    void Apply();

    struct Shown {
        float focusDistance = 0, focalLength = 0;  // 0: everything is sharp
        bool bloom = false;
    };
    const Shown& Now() const { return _shown; }

private:
    Shown _shown;

    void OnAfterUpdates() override { Apply(); }

    DESCRIBE(PostEffects, (Component),
        (depthOfFieldEnabled, depthOfFieldControlled, focusDistance, focalLength, bloomEnabled, bloomControlled, Apply))
};
