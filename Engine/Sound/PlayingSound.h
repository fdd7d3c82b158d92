#pragma once
#include <memory>

#include "Engine/Objects/Ref.h"
#include "Sound.h"

class AudioSource;

// A sound while it plays. It keeps its own time, so that everything goes the same way with and without a device;
// a voice of the device follows it for as long as it is among the most important ones that can be heard.
class PlayingSound {
public:
    struct Order {
        const Sound* sound = nullptr;
        float volume = 1;
        Ref<AudioSource> source;  // says the place and the rest; without one:
        bool hasPlace = false;
        Vector3 place;
        bool isClip = false;  // of the source, which may loop
    };
    using Held = std::shared_ptr<PlayingSound>;
    static Held Begin(const Order& order);
    static void EndAllOf(const AudioSource& source);

    void End() { _ends = true; }
    bool IsOver() const;
    int Position() const;  // in samples
    std::vector<float> Samples(int count) const;

private:
    friend struct SoundStage;
    friend class Sounds;

    explicit PlayingSound(const Order& order);
    void Choose(const Sound& version);
    bool Loops() const;
    void Advance(float seconds);
    void Hear();  // works out how loud it is, and from where

    Order _order;
    const Sound* _version = nullptr;                       // the sound, or what is heard of it from afar
    const SoundFile *_file = nullptr, *_voiced = nullptr;  // chosen, and on the device
    float _pitch = 1;
    double _time = 0;  // seconds of the file
    bool _ends = false;
    float _sinceEnd = 0;  // seconds
    int _voice = -1;
    float _loudness = 0;
    Vector3 _place;  // as heard
};
