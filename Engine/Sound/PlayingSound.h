#pragma once
#include <memory>

#include "Engine/Objects/Ref.h"
#include "Sound.h"

class AudioSource;

// A sound while it plays. It keeps its own time, so that everything goes the same way with and without a device;
// a voice of the device follows it for as long as it is among the most important ones that can be heard.
// What has a version for afar plays both at once, each as loud as the distance asks.
class PlayingSound {
public:
    struct Order {
        const Sound* sound = nullptr;
        float volume = 1;
        Ref<AudioSource> source;  // says the place and the rest; without one:
        bool hasPlace = false;
        Vector3 place;
        bool mayLoop = false;  // if the sound or its source says so
    };
    using Held = std::shared_ptr<PlayingSound>;
    // A loop that is heard everywhere goes on where it was, if it is asked for anew while it still fades.
    static Held Begin(const Order& order);
    static void EndAllOf(const AudioSource& source);

    void End();
    void SetPlace(const Vector3& place);
    bool Loops() const;
    bool IsOver() const { return _ends || HasRunOut(); }
    int Position() const;  // in samples
    std::vector<float> Samples(int count) const;

private:
    friend struct SoundStage;
    friend class Sounds;

    PlayingSound(const Order& order, const Sound& version);
    bool HasRunOut() const;
    bool HasFaded() const { return _ends && _presence == 0; }
    void Advance(float seconds);
    void Hear();  // works out how loud it is, and from where
    void HearSource();

    Order _order;
    const Sound* _version;  // the sound, or what is heard of it from afar
    Held _afar;             // plays along with it
    const SoundFile* _file;
    float _pitch;
    double _time = 0;  // seconds of the file
    bool _ends = false;
    float _presence;  // 0 to 1, as it fades in and out

    float _ofSource = 1, _blend = 1;  // its source may be gone while it fades
    float _loudness = 0;
    Vector3 _place;  // as heard

    int _voice = -1;
    bool _waits = false;  // for its first beat to be decoded
    float _unheard = 0;   // seconds
};
