#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Sprite.h"

// The level in the garage, with a bar for the way to the next one. It is here that a player who has enough experience rises.
class ExpController : public Component {
public:
    void RefreshLevel();

private:
    Ref<Label> levelLabel;
    Ref<Sprite> progressSprite;
    float _maxWidthLine = 90;

    void OnCreated() override;
    static void Rise();
    static void FitExperience();
    void SetWidth(float progress);

    DESCRIBE(ExpController, (Component), (RefreshLevel), (levelLabel, progressSprite, _maxWidthLine))
};
