#pragma once
#include "Engine/Objects/SceneObject.h"

// As long as one is active the world around the listener is
// silent: of all sounds, only those without a place are heard.
class SilentWorld : public Component {
public:
    static bool IsThere();

private:
    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(SilentWorld, (Component), ())
};
