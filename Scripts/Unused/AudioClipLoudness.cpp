/*
 * Measures the playing clip at steps of updateStep, and on each frame switches the picture and
 * testObject by the last result.
 */
#include "AudioClipLoudness.h"

#include <cmath>

void AudioClipLoudness::OnCreated() {
    audioSource = Object()->GetOrAdd<AudioSource>();
    myTexture = Object()->Get<Widget>();
}
void AudioClipLoudness::OnActivated() {
    if (playOnEnable) Play();
}

void AudioClipLoudness::Play() {
    if (clipsForPlay.empty()) return;
    audioSource->SetClip(clipsForPlay[size_t(Random::Between(0, int(clipsForPlay.size())))]);
    audioSource->Play();
}

void AudioClipLoudness::OnFrame() {
    currentUpdateTime += Time::Delta();
    if (!audioSource->IsPlaying()) {
        // Silence counts at once, without waiting for the next step.
        clipLoudness = 0;
    } else if (currentUpdateTime >= updateStep) {
        currentUpdateTime = 0;
        float sum = 0;
        for (const float sample : audioSource->PresentSamples(sampleDataLength)) sum += std::abs(sample);
        // The mean distance from zero, times ten: a mean of 0.3 gives 3, above the default limit
        // of 2.5.
        clipLoudness = sum / float(sampleDataLength) * 10;
    }
    const bool isLoud = clipLoudness > lowerLimit;
    if (myTexture) myTexture->SetEnabled(!isLoud);
    if (testObject) testObject->SetActive(isLoud);
}
