/*
 * Plays single sounds and one loop through the same audio source, so they share its volume. The
 * static methods pass the work to the instance that was created last and do nothing without one.
 * Each way of ending a loop goes through EndLoop, also the end of a fade and the leaving of a
 * battle.
 */
#include "InterfaceSoundController.h"

#include "Events.h"

void InterfaceSoundController::OnCreated() {
    instance = this;
    primaryAudio = Object()->GetOrAdd<AudioSource>();
    Events::onBattleLeft.Add({this, &InterfaceSoundController::EndLoop});
}

void InterfaceSoundController::PlaySound(const Sound* clip) {
    if (instance) instance->primaryAudio->PlayOnce(clip);
}
void InterfaceSoundController::PlayButtonClickSound() {
    if (instance) PlaySound(instance->_soundButtonClick);
}

void InterfaceSoundController::StartLoopSound(const Sound* clip, float volumeCoef) {
    if (!instance) return;
    // A fade that still ran would lower the new loop and then stop it.
    instance->EndLoop();
    AudioSource& audio = *instance->primaryAudio;
    audio.loop = true;
    audio.SetClip(clip);
    audio.volume = Sounds::Volume() * volumeCoef;
    audio.Play();
}
void InterfaceSoundController::StopLoopSound() {
    if (instance) instance->EndLoop();
}
void InterfaceSoundController::StopLoopSoundWithFade(float fadeSpeed) {
    if (!instance) return;
    // A second fade must not take the half faded volume for the real one: begun at 0.8 and asked
    // again at 0.4, it still gives back 0.8.
    if (!instance->_fading.IsRunning()) instance->_volume = instance->primaryAudio->volume;
    instance->_fading.Stop();
    instance->_fading = instance->Start(instance->FadingStop(fadeSpeed));
}

// What comes next is as loud as it was before the fade.
void InterfaceSoundController::EndLoop() {
    // Without a fade _volume may belong to an earlier loop, so the source keeps its own.
    if (_fading.IsRunning()) primaryAudio->volume = _volume;
    _fading.Stop();
    primaryAudio->Stop();
    primaryAudio->loop = false;
    primaryAudio->SetClip(nullptr);
}

Routine InterfaceSoundController::FadingStop(float fadeSpeed) {
    const float from = primaryAudio->volume;
    for (float left = 1; left > 0; left -= Time::Delta() / fadeSpeed) {
        primaryAudio->volume = left * from;
        co_await NextFrame();
    }
    EndLoop();
}
