/*
 * Moves a clock forward, calls the clip events and actions that the step passed over, and then
 * lays the clip's pose at the new time. Activation starts it from zero; at the end it stops there
 * or, in a loop, goes round.
 */
#include "Timeline.h"

#include <algorithm>
#include <cmath>
#include <limits>

void Timeline::OnActivated() {
    Animation::OnActivated();
    Play();
}

void Timeline::Play() {
    _time = 0;
    _plays = true;
}

float Timeline::End() const {
    if (length > 0) return length;
    float end = clip ? clip->length : 0;
    for (const Moment& moment : moments) end = std::max(end, moment.at);
    return end;
}

void Timeline::Advance(float seconds) {
    if (!_plays) return;
    const float before = _time, end = End();
    _time += seconds;
    const bool ends = _time >= end;
    if (ends) {
        // A range leaves out its upper end, so infinity is what lets a moment exactly at the end
        // be called. In a loop of 4 seconds a step from 3.9 to 4.1 calls what lies from 3.9 on,
        // then what lies from 0 up to 0.1.
        CallMoments(before, std::numeric_limits<float>::infinity());
        // A loop without length would divide by zero in fmod, so it ends instead.
        _plays = loop && end > 0;
        _time = _plays ? std::fmod(_time, end) : end;
    }
    if (_plays) CallMoments(ends ? 0 : before, _time);

    if (!clip) return;
    _joints.Begin();
    _joints.Lay(*clip, clip->loop ? std::fmod(_time, clip->length) : _time, 1);
    _joints.EndLayer();
    _joints.Apply();
}

void Timeline::CallMoments(float from, float to) {
    if (clip) CallEvents(*clip, from, to);
    for (size_t i = 0; i < moments.size(); i++)
        if (moments[i].at >= from && moments[i].at < to)
            Afterwards([timeline = Ref<Timeline>(this), i] {
                if (timeline && i < timeline->moments.size()) timeline->moments[i].actions();
            });
}
