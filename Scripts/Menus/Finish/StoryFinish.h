#pragma once
#include "Engine/Interface/Interface.h"

// What the result of the story has in place of other matches'
// numbers: how the harbor is, and the stars, which come one by one.
class StoryFinish : public Component {
public:
    void Show();  // the last match, if it was one

private:
    Ref<Label> _line, _saved, _carriedOff, _time;
    std::vector<Ref<SceneObject>> _stars;
    Ref<SceneObject> _noStars;  // why there are none

    Routine ShowStars();

    DESCRIBE(StoryFinish, (Component), (), (_line, _saved, _carriedOff, _time, _stars, _noStars))
};
