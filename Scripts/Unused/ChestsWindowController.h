#pragma once
#include "Engine/Engine.h"

// Shows and hides what the window of the chests holds.
class ChestsWindowController : public Component {
public:
    void Show() { _content->SetActive(true); }
    void Hide() { _content->SetActive(false); }

private:
    Ref<SceneObject> _content;

    DESCRIBE(ChestsWindowController, (Component), (Show, Hide), (_content))
};
