/*
 * Moves the bar towards the share of steps that have started. AddStep must have named the steps
 * before StepStarted tells of them.
 */
#include "LoadingProgressBar.h"

#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"

static constexpr const char* stories[] = {"0771", "0772", "0773", "0774", "0775", "1229", "1230"};

void LoadingProgressBar::AddStep(int step) {
    const std::string story = Localization::Text(stories[Random::Between(0, int(std::size(stories)))]);
    // A step that is added twice keeps its first story.
    _stepLocalizations.try_emplace(step, Text::Format("{0} {1}: {2}", Localization::Text("1245"), step, story));
    _lastStepNum = step;
}

void LoadingProgressBar::OnCreated() {
    StepStarted.Add({this, &LoadingProgressBar::ShowStep});
    SetActive.Add({this, &LoadingProgressBar::ShowBar});
}

void LoadingProgressBar::ShowStep(int step) {
    // With 5 as the last step added, step 2 asks for 0.4.
    _wanted = float(step) / float(_lastStepNum);
    _storyUI->SetText(_stepLocalizations[step]);
}

// Steps take more or less long; the bar comes after them softly.
void LoadingProgressBar::OnFrame() {
    constexpr float haste = 6;  // of what is left, in a second
    const float value = _progressBar->Value(), left = _wanted - value;
    // A long frame can't overshoot, as the share is at most 1; a lower goal is taken at once.
    _progressBar->SetValue(left < 0.002f ? _wanted : value + left * std::min(1.f, haste * Time::RealDelta()));
}
