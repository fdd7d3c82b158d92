#pragma once
#include "Achievement.h"
#include "Engine/Interface/Interface.h"

// A group of achievements as a row: the step that comes next with its reward, or the last one when he has all.
class AchievementBlock : public Component {
public:
    void SetData(const AchievementGroup& group);

private:
    Ref<Sprite> _icon;
    Ref<Sprite> _iconFrame;  // its color says how far he is
    Ref<Label> _title, _description, _progress, _gems;
    Ref<ProgressBar> _way;
    Ref<SceneObject> _counted, _reward, _done, _closed;
    std::vector<Ref<Sprite>> _stars;

    void ShowStars(int count, int unlocked) const;

    DESCRIBE(AchievementBlock, (Component), (),
        (_icon, _iconFrame, _title, _description, _progress, _gems, _way, _counted, _reward, _done, _closed, _stars))
};
