#pragma once
#include "Engine/Objects/SceneObject.h"

// The ears of the player. Of several, the one that was enabled last hears. Only code switches it, never a camera.
// Without any, only what has no place is heard.
class AudioListener : public Component {
public:
    static Ref<AudioListener> Hearing();

private:
    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(AudioListener, (Component), (Hearing))
};
