#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Interface/ScrollView.h"

// For a panel that has all lists of quests, side by side in one view that
// scrolls: each tab brings its list, and the title follows the view.
class QuestTabs : public Component {
public:
    enum class TaskState { Marathon, Tasks, Daily, None };

    // Where the player begins who came for this list: at a prize that waits, and
    // at the marathon when he opens the panel for the first time in a day.
    static TaskState BeginWith(TaskState wanted);
    void SelectPad(TaskState state);
    TaskState State() const { return _state; }

private:
    Ref<ScrollView> _scrollView;
    Ref<Widget> _tasks, _daily;             // the lists behind the marathon; one may be missing
    std::vector<Ref<SceneObject>> _shades;  // over the tabs that are not chosen
    Ref<Label> namePanel;
    TaskState _state = TaskState::None;

    void OnFirstRun() override;
    void OnFrame() override;
    void ChangeState(TaskState state);

    DESCRIBE(QuestTabs, (Component), (SelectPad, State), (_scrollView, _tasks, _daily, _shades, namePanel))
};
DESCRIBE_ENUM(QuestTabs::TaskState, (Marathon, Tasks, Daily, None))
