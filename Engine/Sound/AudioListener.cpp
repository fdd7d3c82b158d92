/*
 * Switching on appends and switching off erases, so the one before takes over again.
 */
#include "AudioListener.h"

static std::vector<AudioListener*> active;

Ref<AudioListener> AudioListener::Hearing() { return active.empty() ? nullptr : active.back(); }
void AudioListener::OnActivated() { active.push_back(this); }
void AudioListener::OnDeactivated() { std::erase(active, this); }
