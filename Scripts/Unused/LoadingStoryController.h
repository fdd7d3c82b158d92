#pragma once
#include "Engine/Interface/Label.h"

// A line of a story on a loading screen.
class LoadingStoryController : public Component {
public:
    static inline Ref<LoadingStoryController> instance;  // the last one that came

    void ShowStory(const std::string& text) { _storyUI->SetText(text.empty() ? _defaultText : text); }

private:
    Ref<Label> _storyUI;
    std::string _defaultText;

    void OnCreated() override { instance = this; }

    DESCRIBE(LoadingStoryController, (Component), (ShowStory), (_storyUI, _defaultText))
};
