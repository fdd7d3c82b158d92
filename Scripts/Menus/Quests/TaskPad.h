#pragma once
#include "Engine/Engine.h"

// One of the player's lists of quests, with an item for each.
class TaskPad : public Component {
public:
    enum class PadType { Marathon, Tasks, Daily, DailyBlock };
    PadType typePad = PadType::Marathon;

    void UpdatePadTasks();

private:
    Ref<SceneObject> _taskItem;

    DESCRIBE(TaskPad, (Component), (typePad, UpdatePadTasks), (_taskItem))
};
DESCRIBE_ENUM(TaskPad::PadType, (Marathon, Tasks, Daily, DailyBlock))
