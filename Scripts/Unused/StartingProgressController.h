#pragma once
#include "Engine/Interface/Sprite.h"
#include "SingletonComponent.h"

// A bar that runs by itself up to the middle, and to its end once there is a load to follow.
class StartingProgressController : public SingletonComponent<StartingProgressController> {
public:
    void NextStepAsync(std::shared_ptr<SceneLoad> operation) { _operation = std::move(operation); }

private:
    int _currentProgress = 1;  // percent
    std::shared_ptr<SceneLoad> _operation;
    Ref<FilledSprite> _progressBar;

    void OnFrame() override;

    DESCRIBE(StartingProgressController, (SingletonComponent<StartingProgressController>), (), (_progressBar))
};
