#pragma once
#include "Animation.h"

enum class WrapMode { AsClip, Once, Loop, ToAndFro };
DESCRIBE_ENUM(WrapMode, (AsClip, Once, Loop, ToAndFro))

// Plays clips by name, one after another: for doors, guns and other things that need no state machine.
// At its end a clip that does not loop leaves everything as it is then.
class ClipPlayer : public Animation {
public:
    struct Entry {
        std::string name;  // without one: the clip's own
        const Clip* clip = nullptr;
        float speed = 1;
        WrapMode wrap = WrapMode::AsClip;

        const std::string& Name() const { return name.empty() ? clip->name : name; }
        DESCRIBE(Entry, (), (name, clip, speed, wrap))
    };
    std::vector<Entry> clips;
    std::string atOnce;  // is played when the object becomes active

    std::vector<std::string> Names() const;
    bool Has(const std::string& name) const;
    float LengthOf(const std::string& name) const;  // seconds at speed 1; 0 when there is none
    void SetSpeed(const std::string& name, float speed);
    void SetWrap(const std::string& name, WrapMode wrap);

    void Play(const std::string& name) { CrossFade(name, 0); }  // from its start
    void CrossFade(const std::string& name, float seconds);
    void Queue(const std::string& name);  // behind what plays
    void Stop();
    bool IsPlaying() const { return !_playing.empty(); }
    bool Plays(const std::string& name) const;

private:
    struct Playing {
        int entry = 0;
        float time = 0, fade = 0, sinceStart = 0;
    };
    std::vector<Playing> _playing;  // the last one leads, the others fade
    std::vector<int> _queue;

    void OnActivated() override;
    void OnDeactivated() override;
    void Advance(float seconds) override;
    bool AdvanceOne(Playing& playing, float seconds, bool leads);
    int Find(const std::string& name) const;
    int Require(const std::string& name) const;

    DESCRIBE(ClipPlayer, (Animation),
        (clips, atOnce, Names, Has, LengthOf, SetSpeed, SetWrap, Play, CrossFade, Queue, Stop, IsPlaying, Plays))
};
