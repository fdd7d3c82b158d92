/*
 * Hands sounds over to be played and holds on only to the latest one of its clip, so what it tells
 * of position and samples leaves out sounds played once.
 */
#include "AudioSource.h"

void AudioSource::SetClip(const Sound* clip) {
    // The same clip set again goes on undisturbed.
    if (clip == _clip) return;
    if (_playing) _playing->End();
    _playing.reset();
    _clip = clip;
}

void AudioSource::Play() {
    if (_playing) _playing->End();
    _playing = _clip && IsActive() ? PlayingSound::Begin({.sound = _clip, .source = this, .mayLoop = true}) : nullptr;
}

void AudioSource::Stop() {
    // By source, as `_playing` doesn't know the sounds played once.
    PlayingSound::EndAllOf(*this);
    _playing.reset();
}

void AudioSource::PlayOnce(const Sound* sound, float ownVolume) {
    if (sound && IsActive()) PlayingSound::Begin({.sound = sound, .volume = ownVolume, .source = this});
}

bool AudioSource::IsPlaying() const { return _playing && !_playing->IsOver(); }
int AudioSource::SamplePosition() const { return IsPlaying() ? _playing->Position() : 0; }
std::vector<float> AudioSource::PresentSamples(int count) {
    return IsPlaying() ? _playing->Samples(count) : std::vector<float>();
}

void AudioSource::OnActivated() {
    if (playAtOnce) Play();
}
void AudioSource::OnDeactivated() { Stop(); }
