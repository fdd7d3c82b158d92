#pragma once
#include "Engine/Objects/SceneObject.h"
#include "PlayingSound.h"

// Plays sounds at its object: one clip that can be started, stopped and looped, and others once over it.
// All of them end when it is disabled or its object is switched off.
class AudioSource : public Component {
public:
    float volume = 1;
    bool loop = false;        // also without it, sounds loop that say so themselves
    float spatialBlend = 1;   // 1: heard from its place, 0: everywhere alike
    bool playAtOnce = false;  // when its object becomes active

    const Sound* Clip() const { return _clip; }
    void SetClip(const Sound* clip);  // another one than before stops what plays
    void Play();                      // from the start
    void Stop();
    void PlayOnce(const Sound* sound, float ownVolume = 1);

    bool IsPlaying() const;                        // the clip
    int SamplePosition() const;                    // where the clip is
    std::vector<float> PresentSamples(int count);  // from there on, -1 to 1

private:
    const Sound* _clip = nullptr;
    PlayingSound::Held _playing;

    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(AudioSource, (Component),
        (volume, loop, spatialBlend, playAtOnce, Clip, SetClip, Play, Stop, PlayOnce, IsPlaying, SamplePosition),
        (_clip))
};
