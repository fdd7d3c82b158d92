/*
 * Finds clips by name and keeps a list of running ones, of which the last leads and fades in over
 * those before it. Advance moves their times on, lays their poses into one layer of _joints,
 * newest first, and drops what is fully covered. When the leading clip ends, the first queued one
 * takes its place. Running and queued clips are kept as positions in clips, so that list must keep
 * its order meanwhile.
 */
#include "ClipPlayer.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "Engine/Log/Log.h"

int ClipPlayer::Find(const std::string& name) const {
    // Entries without a clip are passed over, since Name() may have to read the clip's own name;
    // of equal names the first counts.
    const auto found = std::ranges::find_if(clips, [&](const Entry& one) { return one.clip && one.Name() == name; });
    return found == clips.end() ? -1 : int(found - clips.begin());
}
int ClipPlayer::Require(const std::string& name) const {
    const int entry = Find(name);
    if (entry < 0) Log::Warning(Object()->Name() + " has no clip \"" + name + "\" to play");
    return entry;
}

std::vector<std::string> ClipPlayer::Names() const {
    std::vector<std::string> names;
    for (const Entry& entry : clips)
        if (entry.clip) names.push_back(entry.Name());
    return names;
}
bool ClipPlayer::Has(const std::string& name) const { return Find(name) >= 0; }
float ClipPlayer::LengthOf(const std::string& name) const {
    const int entry = Find(name);
    return entry < 0 ? 0 : clips[size_t(entry)].clip->length;
}
void ClipPlayer::SetSpeed(const std::string& name, float speed) {
    if (const int entry = Require(name); entry >= 0) clips[size_t(entry)].speed = speed;
}
void ClipPlayer::SetWrap(const std::string& name, WrapMode wrap) {
    if (const int entry = Require(name); entry >= 0) clips[size_t(entry)].wrap = wrap;
}

void ClipPlayer::CrossFade(const std::string& name, float seconds) {
    const int entry = Require(name);
    if (entry < 0) return;
    _queue.clear();
    if (seconds <= 0) _playing.clear();
    _playing.push_back({.entry = entry, .fade = seconds});
}
void ClipPlayer::Queue(const std::string& name) {
    if (!IsPlaying()) return Play(name);
    if (const int entry = Require(name); entry >= 0) _queue.push_back(entry);
}
void ClipPlayer::Stop() {
    _playing.clear();
    _queue.clear();
}
bool ClipPlayer::Plays(const std::string& name) const { return IsPlaying() && _playing.back().entry == Find(name); }

void ClipPlayer::OnActivated() {
    Animation::OnActivated();
    if (!atOnce.empty()) Play(atOnce);
}
void ClipPlayer::OnDeactivated() {
    Animation::OnDeactivated();
    Stop();
}

void ClipPlayer::Advance(float seconds) {
    if (!IsPlaying()) return;
    _joints.Begin();
    bool over = false;
    for (Playing& playing : _playing) {
        const bool leads = &playing == &_playing.back(), ended = AdvanceOne(playing, seconds, leads);
        over = ended && leads;
    }
    float left = 1;
    // From the newest back, each takes its share of what is left. With a fade of 0.4, after 0.1
    // seconds the leader gets 0.25 and a fully faded-in clip behind it 0.75; then nothing is left,
    // and older ones are erased.
    for (size_t i = _playing.size(); i-- > 0 && left > 0;) {
        const Playing& playing = _playing[i];
        const Clip& clip = *clips[size_t(playing.entry)].clip;
        const float share = left * (playing.sinceStart < playing.fade ? playing.sinceStart / playing.fade : 1);
        // A clip that goes to and fro is on its way back in the second half.
        _joints.Lay(clip, playing.time > clip.length ? 2 * clip.length - playing.time : playing.time, share);
        left -= share;
        if (left <= 0) _playing.erase(_playing.begin(), _playing.begin() + long(i));
    }
    _joints.EndLayer();
    _joints.Apply();

    // The last pose is applied by now. With an empty queue it stays, as later calls return at
    // once.
    if (!over) return;
    _playing.clear();
    if (_queue.empty()) return;
    _playing.push_back({.entry = _queue.front()});
    _queue.erase(_queue.begin());
}

// Answers whether it has come to its end.
bool ClipPlayer::AdvanceOne(Playing& playing, float seconds, bool leads) {
    const Entry& entry = clips[size_t(playing.entry)];
    const Clip& clip = *entry.clip;
    const bool toAndFro = entry.wrap == WrapMode::ToAndFro;
    const bool loops = toAndFro || entry.wrap == WrapMode::Loop || (entry.wrap == WrapMode::AsClip && clip.loop);
    // To and fro with a length of 2 makes a round of 4; at time 3 Advance shows the clip at 1.
    const float round = toAndFro ? 2 * clip.length : clip.length;
    const float before = playing.time;
    const float now = before + seconds * entry.speed;
    playing.sinceStart += seconds;

    constexpr float End = std::numeric_limits<float>::infinity();
    const bool ends = now >= round;
    playing.time = !ends ? now : loops ? std::fmod(now, round) : round;
    if (leads && seconds > 0) {
        // Up to infinity, so that an event at the very end is called too. A loop of length 2 going
        // from 1.9 to 2.1 calls those from 1.9 on, then those before 0.1.
        CallEvents(clip, before, ends ? End : now);
        if (ends && loops) CallEvents(clip, 0, playing.time);
    }
    return ends && !loops;
}
