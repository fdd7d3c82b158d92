#pragma once
#include <string>

#include "LoadingProgressBar.h"

// One thing that is done before the player can begin. It tells its end only by
// its state, at once or later; GameStartController looks at that each frame. What
// it waits for may come when the step is long gone, so it hands out Handlers.
class GameStep : public Referable {
public:
    explicit GameStep(int stepNum) : StepNum(stepNum) { LoadingProgressBar::AddStep(stepNum); }

    enum class StartStepState { READY_TO_START, IN_PROGRESS, SUCCESS, FAILED };

    virtual std::string ToString() const = 0;  // its name in the log
    virtual void ProcessStep() { State = StartStepState::IN_PROGRESS; }
    virtual void ResetState() { State = StartStepState::READY_TO_START; }  // and takes back what it shows

    StartStepState State = StartStepState::READY_TO_START;
    const int StepNum;  // its place on the progress bar
    bool IsRepeatAfterFail() const { return _isRepeatAfterFail; }

protected:
    void TryAgainSoon();  // for what can fail while the game is as it should be: the server, the way to it
    void End(bool isGood) { State = isGood ? StartStepState::SUCCESS : StartStepState::FAILED; }
    // What a step shows may be gone with its scene.
    static void Show(const Ref<SceneObject>& object, bool shown) {
        if (object) object->SetActive(shown);
    }
    bool _isRepeatAfterFail = false;
};
