/*
 * Rebuilds the list at each update, with a copy of the template for each quest, numbered from 1.
 */
#include "TaskPad.h"

#include "PadItem.h"
#include "SoftTaskController.h"

using SoftTasks::SoftTaskController;

void TaskPad::UpdatePadTasks() {
    const SoftTaskController& quests = SoftTaskController::Instance();
    const SoftTaskController::Data& data = quests.data;
    // Stands in the order of PadType, whose value is the index below: Daily is 2 and picks
    // dailyTasks. Change both together.
    const SoftTaskController::Tasks* const lists[] = {
        &quests.marathonTasks, &data.mainTasks, &data.dailyTasks, &data.dailyBlockTasks};
    // The template is spared, as the copies are made from it.
    for (const Ref<SceneObject>& item : Object()->Children())
        if (item != _taskItem) item->DestroyNow();
    int number = 0;
    for (const auto& quest : *lists[size_t(typePad)]) {
        const Ref<SceneObject> item = Copy(_taskItem, Object());
        item->SetActive(true);
        item->Get<PadItem>()->Init(++number, quest);
    }
}
