#include "MusicContainer.h"

#include "PlayerSettings.h"

void MusicContainer::OnCreated() {
    instance = this;
    _audioSource = Object()->GetOrAdd<AudioSource>();
    PlayerSettings::SettingsMusic.onChange.Add({this, [this] { SetMusicEnabled(PlayerSettings::SettingsMusic); }});
}

void MusicContainer::PlayTrack(const std::string& nameOfTrack) {
    const auto track = std::ranges::find(tracks, nameOfTrack, &Track::trackName);
    _audioSource->SetClip(track == tracks.end() ? nullptr : track->clip);
    SetMusicEnabled(PlayerSettings::SettingsMusic);
}

void MusicContainer::SetMusicEnabled(bool state) {
    if (!state || !_audioSource->Clip()) _audioSource->Stop();
    else if (!_audioSource->IsPlaying()) _audioSource->Play();
}
