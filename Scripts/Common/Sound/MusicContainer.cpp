/*
 * Plays one track in up to two layers and sets their volumes anew in each frame. PlayTrack chooses
 * the clips, SetMusicEnabled decides whether they are heard, and Begin starts them once both can.
 * FeelDanger, Relax and GiveWay only set targets; OnFrame moves towards these and Blend turns the
 * result into volumes.
 */
#include "MusicContainer.h"

#include "Engine/Sound/SilentWorld.h"
#include "Engine/Sound/SoundDevice.h"
#include "PlayerSettings.h"

void MusicContainer::OnCreated() {
    instance = this;
    _audioSource = Object()->GetOrAdd<AudioSource>();
    PlayerSettings::SettingsMusic.onChange.Add({this, [this] { SetMusicEnabled(PlayerSettings::SettingsMusic); }});
}

// The track is chosen and its time noted even while music is off, so that IsOver can reckon its
// end and switching music on finds the right clip.
void MusicContainer::PlayTrack(const std::string& nameOfTrack) {
    const auto track = std::ranges::find(tracks, nameOfTrack, &Track::trackName);
    _track = track == tracks.end() ? nullptr : &*track;
    _begun = Time::Now();
    _audioSource->SetClip(_track ? _track->clip : nullptr);
    if (_second) _second->SetClip(_track ? _track->danger : nullptr);
    SetMusicEnabled(PlayerSettings::SettingsMusic);
}

void MusicContainer::StopMusic() {
    // With _plays left on, IsOver would take this silence for the end of the track and go on to
    // the next.
    _isToBegin = _plays = false;
    _audioSource->Stop();
    if (_second) _second->Stop();
}
void MusicContainer::SetMusicEnabled(bool state) {
    if (!state || !_audioSource->Clip()) return StopMusic();
    if (!_audioSource->IsPlaying()) Begin();
}

// Both layers begin in the same frame, or they would never be together.
void MusicContainer::Begin() {
    const auto isReady = [](const Ref<AudioSource>& layer) {
        // A layer that is missing or has no clip counts as ready, or it would hold back the other
        // for good.
        return !layer || !layer->Clip() || (layer->IsActive() && SoundDevice::IsReady(layer->Clip()->File(0)));
    };
    const bool first = isReady(_audioSource), second = isReady(_second);
    // While this is set, OnFrame tries again in each frame and does nothing else.
    _isToBegin = !first || !second;
    if (_isToBegin) return;
    Blend();
    _audioSource->Play();
    _plays = true;
    if (_second) _second->Play();
}

// A tune goes by also for who has switched the music off: it would come up where nothing calls for it any more.
bool MusicContainer::IsOver() const {
    if (PlayerSettings::SettingsMusic) return _plays && !_audioSource->IsPlaying();
    return _track->clip && Time::Now() > _begun + _track->clip->Length();
}

void MusicContainer::OnFrame() {
    if (_isToBegin) return Begin();
    if (_track && !_track->then.empty() && IsOver()) PlayTrack(std::string(_track->then));
    constexpr float forgets = 10, rises = 1.5f, sinks = 6, breathesOut = 1;  // seconds
    _danger = std::max(0.f, _danger - Time::Delta() / forgets);
    // One FeelDanger(1) out of calm is caught up with after about 1.3 seconds, at 0.87, and from
    // there both sink together by 0.1 a second. After Relax the layer is down within one second.
    _heard += Clamp(_danger - _heard, -Time::Delta() / (_isRelieved ? breathesOut : sinks), Time::Delta() / rises);
    constexpr float softer = 0.63f, goes = 0.3f, returns = 2;  // 4 dB
    const bool givesWay = Time::Now() < _givesWayUntil;
    // The way between 1 and 0.63 takes 0.3 seconds down and 2 seconds up.
    _whole = Clamp(_whole + Time::Delta() * (1 - softer) / (givesWay ? -goes : returns), softer, 1.f);
    Blend();
}
// The layer of danger is never quite silent: what nobody hears gives up its voice, and with it the beat.
void MusicContainer::Blend() {
    constexpr float least = 0.01f, givesWay = 0.3f;
    if (_second) _second->volume = _whole * Lerp(least, 1.f, _heard);
    // At full danger the first layer falls to 0.7 of the whole, but only if there is a second to
    // make up for it.
    _audioSource->volume = _whole * (_second && _second->Clip() ? 1 - givesWay * _heard : 1);
}

void MusicContainer::FeelDanger(float danger) {
    if (!instance || danger <= 0) return;
    // The greatest danger told wins: 0.3 after 0.8 doesn't calm the music.
    instance->_danger = std::max(instance->_danger, Clamp01(danger));
    instance->_isRelieved = false;
}
void MusicContainer::Relax() {
    if (!instance) return;
    instance->_danger = 0;
    instance->_isRelieved = true;
}
void MusicContainer::GiveWay() {
    constexpr double lasts = 2;
    // Calls don't add up: each one sets the end to two seconds from now.
    if (instance && !SilentWorld::IsThere()) instance->_givesWayUntil = Time::Now() + lasts;
}
