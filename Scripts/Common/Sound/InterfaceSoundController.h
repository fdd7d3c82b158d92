#pragma once
#include "Engine/Engine.h"

// Plays the sounds of menus and of what happens to the player himself: any number once, and one that loops.
// Where the scene has none of these, nothing is heard.
class InterfaceSoundController : public Component {
public:
    static inline Ref<InterfaceSoundController> instance;

    static void PlaySound(const Sound* clip);
    static void PlayButtonClickSound();
    // Single sounds that follow are as loud as this one.
    static void StartLoopSound(const Sound* clip, float volumeCoef);
    static void StopLoopSound();
    static void StopLoopSoundWithFade(float fadeSpeed);  // in so many seconds

private:
    const Sound* _soundButtonClick = nullptr;
    Ref<AudioSource> primaryAudio;
    Routine _fading;
    float _volume = 1;  // before it began to fade

    void OnCreated() override;
    void EndLoop();
    Routine FadingStop(float fadeSpeed);

    DESCRIBE(InterfaceSoundController, (Component),
        (PlaySound, PlayButtonClickSound, StartLoopSound, StopLoopSound, StopLoopSoundWithFade), (_soundButtonClick))
};
