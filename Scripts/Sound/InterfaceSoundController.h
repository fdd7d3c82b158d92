#pragma once
#include "Engine/Engine.h"

// Plays the sounds of menus and of what happens to the player himself. Where there is none, nothing is heard.
class InterfaceSoundController : public Component {
public:
    static inline Ref<InterfaceSoundController> instance;

    static void PlaySound(const Sound* clip) {
        if (instance && instance->_primaryAudio) instance->_primaryAudio->PlayOnce(clip);
    }

private:
    Ref<AudioSource> _primaryAudio;

    void OnCreated() override {
        instance = this;
        _primaryAudio = Object()->Get<AudioSource>();
    }

    DESCRIBE(InterfaceSoundController, (Component), (PlaySound))
};
