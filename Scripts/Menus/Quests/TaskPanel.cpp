/*
 * Shows the marathon as SoftTaskController knows it, and draws it again at each change reported
 * while the panel is active. Refresh decides between the waiting sign, the notice that all is
 * done, and the days; it rebuilds the cards and then has Look choose one. Look also answers a tap
 * on a card and fills in the details below.
 */
#include "TaskPanel.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/ScrollView.h"
#include "ItemKind.h"
#include "MarathonItem.h"
#include "MarathonPosition.h"
#include "Prize.h"
#include "SoftTaskController.h"
#include "TaskPad.h"

using SoftTasks::MarathonPosition;
using SoftTasks::SoftTask;
using SoftTasks::SoftTaskController;

void TaskPanel::OnActivated() { SoftTaskController::onChanged.Add({this, &TaskPanel::Refresh}); }
void TaskPanel::OnDeactivated() { SoftTaskController::onChanged.Remove({this, &TaskPanel::Refresh}); }

void TaskPanel::OnShow() {
    SoftTaskController& quests = SoftTaskController::Instance();
    quests.CheckMarathonTasks();
    // Settled once for each show; a later Refresh uses the same answer.
    _isAllDone = Params().Has(0) && quests.TasksCompletedToday();
    Refresh();
    Start(ScrollToToday());
}
void TaskPanel::Refresh() {
    const bool isKnown = MarathonPosition::IsKnown();
    _waiting->SetActive(!isKnown);
    _allTaskComplete->SetActive(isKnown && _isAllDone);
    for (const Ref<SceneObject>& days : {_scrollView, _prize}) days->SetActive(isKnown && !_isAllDone);
    // The day and the list are not read before the position is known, so the title does without
    // numbers until then.
    if (!isKnown) return namePanel->SetText(Localization::Text("garage.quests"));
    // The cards have to be rebuilt before Look below, which marks the chosen one among them.
    for (const Ref<TaskPad>& pad : Object()->GetAllBelow<TaskPad>()) pad->UpdatePadTasks();
    const SoftTaskController& quests = SoftTaskController::Instance();
    const int day = quests.marathonDay, days = int(quests.marathonTasks.size());
    namePanel->SetText(Localization::Text("1011", day, days));
    // With an empty list the remainder below would divide by zero, and Look would have no quest to
    // show.
    if (!days) return _prize->SetActive(false);
    // Of 7 days, day 3 is chosen while its prize waits and day 4 once it is taken. After day 7 it
    // is 7 % 7 + 1 = 1, the first again.
    Look(quests.CheckRewardReady() ? day : day % days + 1);
}
// Once the cards have been laid out. Most screens have room for all.
Routine TaskPanel::ScrollToToday() {
    co_await Until(&MarathonPosition::IsKnown);
    co_await EndOfFrame();
    const Ref<ScrollView> view = _scrollView->GetBelow<ScrollView>();
    const SoftTaskController& quests = SoftTaskController::Instance();
    const size_t days = quests.marathonTasks.size();
    // Day 1 of 7 gives 0, day 4 gives 3 / 6, half the range, and day 7 all of it. A single day
    // would divide by zero, so it is left out.
    if (days > 1) view->SetPosition(view->Range() * (float(quests.marathonDay - 1) / float(days - 1)));
}

// Days count from 1, the list from 0. A day outside the list makes at() throw.
void TaskPanel::Look(int day) {
    const SoftTaskController& quests = SoftTaskController::Instance();
    const SoftTask& quest = *quests.marathonTasks.at(size_t(day - 1));
    const int today = quests.marathonDay, tomorrow = today % int(quests.marathonTasks.size()) + 1;
    const bool isWaiting = quests.CheckRewardReady(), isReady = isWaiting && day == today;
    for (const Ref<MarathonItem>& item : Object()->GetAllBelow<MarathonItem>()) item->SetChosen(item->Number() == day);
    std::string when = Localization::Text("quests.day", day);
    if (day == tomorrow) when = Localization::Text("quests.tomorrow");
    // Comes after the check for tomorrow: in a marathon of one day both are day 1, and a waiting
    // prize has to say today.
    if (isReady) when = Localization::Text("quests.today");
    _when->SetText(when);
    _texture->SetTexture(quest.GetTexture());
    const Prize prize{quest.prizeType, quest.prizeId, "", quest.rewardCount};
    _title->SetText(prize.GetName());
    _kind->SetText(prize.GetKind());
    const char* const description = ItemKind::Of(quest.prizeType).description;
    // Without an id there is nothing to fill into the description, so it is left blank.
    if (quest.prizeId.empty()) _description->SetText("");
    else _description->SetText(Localization::Text(ItemKind::Fill(description, quest.prizeId)));
    // The button depends on the waiting prize and not on the day looked at, since GetPrize passes
    // no day. Its text changes when another day is chosen.
    _buttonGet->SetActive(isWaiting);
    _buttonGet->GetBelow<Label>()->SetText(Localization::Text(isReady ? "quests.take" : "quests.take.today"));
}

void TaskPanel::GetPrize() { SoftTaskController::Instance().GetMarathonTaskReward(); }
