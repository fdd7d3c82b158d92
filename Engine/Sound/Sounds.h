#pragma once
#include "Sound.h"

// Plays sounds that belong to no source, and knows how loud everything is. A missing sound is silence.
class Sounds {
public:
    static void Play(const Sound* sound, float volume = 1);  // heard everywhere alike
    static void PlayAt(const Sound* sound, const Vector3& place, float volume = 1);

    static float Volume();  // of all, 0 to 1
    static void SetVolume(float volume);
    static void SetMusic(bool wanted);  // whether the player wants any

    // What the listener hears, the most important first. It is the same without a device, so that tests can listen.
    struct Heard {
        const Sound* sound;
        float loudness;  // against its file
        Vector3 toward;  // as seen from the listener; zero when it is everywhere
    };
    static std::vector<Heard> Now();
};
