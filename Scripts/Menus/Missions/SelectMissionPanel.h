#pragma once
#include "MenuBase.h"
#include "StoryMission.h"

// The missions of the story, with the stars that the player has won in each. The one that he chooses begins at once.
class SelectMissionPanel : public MenuBase {
public:
    static void ShowPanel();
    void SelectMission(int num);  // from 1
    void StartStoryMode();

private:
    std::vector<Ref<StoryMission>> storyMissions;  // in their order
    Ref<Label> _labelDescription;
    Ref<SceneObject> _silent;  // there while the services don't say how many stars he has
    int _selectedMission = 1;
    Routine _asking;

    void OnCreated() override;
    void OnShow() override;
    Routine ShowStars();

    DESCRIBE(SelectMissionPanel, (MenuBase), (ShowPanel, SelectMission, StartStoryMode),
        (storyMissions, _labelDescription, _silent))
};
