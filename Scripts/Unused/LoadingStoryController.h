#pragma once
#include "Engine/Interface/Label.h"

// What a story says from a certain progress on: a text by its key, and one for whoever lacks that.
struct CoolStory {
    int Progress = 0;  // percent
    std::string LocalizationId, DefaultText;

    DESCRIBE(CoolStory, (), (Progress, LocalizationId, DefaultText))
};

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
