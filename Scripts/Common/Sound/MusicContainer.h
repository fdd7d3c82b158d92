#pragma once
#include "Engine/Engine.h"

// Holds the game's music and plays one track of it, as long as the player wants music. How tracks come and go is said
// with their sounds. Those of battles have a second layer, composed to be blended with the first: the more dangerous it
// is for the player, the louder it is.
class MusicContainer : public Component {
public:
    struct Track {
        std::string trackName;
        const Sound *clip = nullptr, *danger = nullptr;
        std::string then;  // the track that follows when this one is over
        DESCRIBE(Track, (), (trackName, clip, danger, then))
    };
    static inline Ref<MusicContainer> instance;

    void PlayTrack(const std::string& nameOfTrack);  // one that isn't there is silence
    void StopMusic();
    void SetMusicEnabled(bool state);

    // Whoever knows of a danger tells how great it is, 0 to 1. It takes
    // a while to be forgotten, unless somebody knows that it is over.
    static void FeelDanger(float danger);
    static void Relax();
    // For two seconds it is a little softer, so that something faint is heard over it.
    static void GiveWay();

private:
    std::vector<Track> tracks;
    Ref<AudioSource> _audioSource, _second;
    const Track* _track = nullptr;
    double _begun = 0;              // when it was its turn
    bool _isToBegin = false;        // as soon as both layers can
    bool _plays = false;            // or has come to its end
    float _danger = 0, _heard = 0;  // the second follows the first
    bool _isRelieved = false;       // and then does so at once
    double _givesWayUntil = 0;
    float _whole = 1;  // less while it gives way

    void OnCreated() override;
    void OnFrame() override;
    void Begin();
    bool IsOver() const;
    void Blend();

    DESCRIBE(MusicContainer, (Component), (PlayTrack, StopMusic, SetMusicEnabled, FeelDanger, Relax, GiveWay),
        (tracks, _second))
};
