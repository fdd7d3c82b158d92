/*
 * Draws a day of the marathon as taken, waiting or still to come. PadItem::Init calls UpdateItem,
 * which lets PadItem fill the common parts, with the title from Header here, and then sets the
 * marks and the button's look. A tap goes up to the TaskPanel that holds the card.
 */
#include "MarathonItem.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Button.h"
#include "SoftTaskController.h"
#include "TaskPanel.h"

using SoftTasks::SoftTaskController;

// And its prize waits for the player.
bool MarathonItem::IsToday() const {
    return numQuest == SoftTaskController::Instance().marathonDay && SoftTaskController::Instance().CheckRewardReady();
}

void MarathonItem::UpdateItem() {
    PadItem::UpdateItem();
    const bool isDone = !_quest->activated;
    _done->SetActive(isDone);
    _count->Object()->SetActive(!isDone);
    for (const Ref<SceneObject>& one : _today) one->SetActive(IsToday());
    // Levels below 1 count as 1: level 0 gives "slot 1", level 3 gives "slot 3".
    Object()->Get<Button>()->SetKind(IsToday() ? "reward" : "slot " + std::to_string(std::max(1, _quest->level)));
}
std::string MarathonItem::Header() const {
    return IsToday() ? Localization::Text("quests.today") : Localization::Text("quests.day", numQuest);
}

void MarathonItem::SetChosen(bool chosen) { Object()->Get<Button>()->SetChosen(chosen); }
void MarathonItem::Look() { Object()->GetAbove<TaskPanel>()->Look(numQuest); }
