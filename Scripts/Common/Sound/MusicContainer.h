#pragma once
#include "Engine/Engine.h"

// Holds the game's music and plays one track of it, as long as the player wants music. How tracks come and go is said with their sounds.
class MusicContainer : public Component {
public:
    struct Track {
        std::string trackName;
        const Sound* clip = nullptr;
        DESCRIBE(Track, (), (trackName, clip))
    };
    static inline Ref<MusicContainer> instance;

    void PlayTrack(const std::string& nameOfTrack);  // one that isn't there is silence
    void StopMusic() { _audioSource->Stop(); }
    void SetMusicEnabled(bool state);

private:
    std::vector<Track> tracks;
    Ref<AudioSource> _audioSource;

    void OnCreated() override;

    DESCRIBE(MusicContainer, (Component), (PlayTrack, StopMusic, SetMusicEnabled), (tracks))
};
