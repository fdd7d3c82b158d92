#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Widget.h"

// Lets a picture talk: it stands beside the picture that is seen while
// its clip is quiet, and shows another object while that is loud.
class AudioClipLoudness : public Component {
public:
    bool playOnEnable = false;
    Ref<SceneObject> testObject;
    std::vector<const Sound*> clipsForPlay;
    float updateStep = 0.1f;  // seconds between measurements
    int sampleDataLength = 1024;
    float lowerLimit = 2.5f;  // above it the clip is loud; 10 is the loudest

    void Play();  // one of its clips

private:
    Ref<Widget> myTexture;
    Ref<AudioSource> audioSource;
    float currentUpdateTime = 0, clipLoudness = 0;

    void OnCreated() override;
    void OnActivated() override;
    void OnFrame() override;

    DESCRIBE(AudioClipLoudness, (Component),
        (playOnEnable, testObject, clipsForPlay, updateStep, sampleDataLength, lowerLimit, Play))
};
