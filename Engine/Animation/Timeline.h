#pragma once
#include "Animation.h"
#include "Engine/Events/ActionList.h"

// Plays from its start each time its object becomes active: a
// clip that moves what lies below, and actions at their moments.
//     <Timeline clip="Scenes/opening">
//         <moments at="2.5"><actions target="/Door" call="Open"/></moments>
//     </Timeline>
class Timeline : public Animation {
public:
    struct Moment {
        float at = 0;  // seconds
        ActionList actions;
        DESCRIBE(Moment, (), (at, actions))
    };
    const Clip* clip = nullptr;
    std::vector<Moment> moments;
    float length = 0;  // seconds; without it: until all is over
    bool loop = false;

    bool IsPlaying() const { return _plays; }
    float Now() const { return _time; }
    void Play();
    void Stop() { _plays = false; }

private:
    float _time = 0;
    bool _plays = false;

    void OnActivated() override;
    void Advance(float seconds) override;
    float End() const;
    void CallMoments(float from, float to);

    DESCRIBE(Timeline, (Animation), (clip, moments, length, loop, IsPlaying, Now, Play, Stop))
};
