#pragma once
#include "Engine/Interface/Interface.h"

// One of the missions among which the player chooses.
class StoryMission : public Component {
public:
    int missionMode = 0;         // in which it is played
    std::string descriptionKey;  // of a text
    int lastRecord = 0;          // the stars that he has there

    void SetSelected(bool isSelected) const { selector->SetActive(isSelected); }
    void SetRecord(int count) {
        lastRecord = Clamp(count, 0, int(stars.size()));
        for (size_t i = 0; i < stars.size(); i++) stars[i]->SetActive(int(i) < lastRecord);
    }

private:
    Ref<SceneObject> selector;  // there while it is chosen
    std::vector<Ref<SceneObject>> stars;

    DESCRIBE(StoryMission, (Component), (missionMode, descriptionKey), (selector, stars))
};
