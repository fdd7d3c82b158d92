#pragma once
#include <map>

#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/ProgressBar.h"

// Shows how far the start of the game has come, with a line of a story for each step.
class LoadingProgressBar : public Component {
public:
    static inline HandlerList<bool> SetActive;
    static inline HandlerList<int> StepStarted;  // its number; the bar is full at that of the last step

    static void AddStep(int step);

private:
    static inline std::map<int, std::string> _stepLocalizations;
    static inline int _lastStepNum = 0;
    BEGINS_ANEW(_stepLocalizations, _lastStepNum)

    Ref<Label> _storyUI;
    Ref<ProgressBar> _progressBar;
    Ref<SceneObject> _barHolder;

    float _wanted = 0;

    void OnCreated() override;
    void OnFrame() override;
    void ShowStep(int step);
    void ShowBar(bool shown) { _barHolder->SetActive(shown); }

    DESCRIBE(LoadingProgressBar, (Component), (), (_storyUI, _progressBar, _barHolder))
};
