/*
 * Ties the scroll position of one long view to the chosen tab, in both directions. SelectPad moves
 * the view to PlaceOf a list and sets the state, while OnFrame reads the position back and changes
 * the state when the view has crossed a border between lists. Both end in ChangeState, and both
 * compute from the current sizes of the lists in SoftTaskController.
 */
#include "QuestTabs.h"

#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "GetServerDateTime.h"
#include "SoftTaskController.h"

using SoftTasks::SoftTaskController;
using enum QuestTabs::TaskState;

static constexpr int item = 119, gap = 60;  // units
static int WidthOf(const SoftTaskController::Tasks& tasks) { return item * int(tasks.size()); }
static const SoftTaskController& Quests() { return SoftTaskController::Instance(); }

// Only a call with None can reach the daily first showing and store the date; a named list returns
// earlier, so it doesn't use up the showing for that day.
QuestTabs::TaskState QuestTabs::BeginWith(TaskState wanted) {
    constexpr const char* shown = "FirstShowMarathon";
    if (wanted == Tasks && Quests().CheckRewardReady()) return Marathon;
    if (wanted == Tasks && Quests().data.mainTasks.empty()) return Daily;
    const std::string today = GetServerDateTime::dtm.Print("yyyy-MM-dd");
    if (wanted != None || StoredSettings::Account().Get(shown, "") == today) return wanted;
    StoredSettings::Account().Set(shown, today);
    return Marathon;
}

// Where a list begins in the view. The marathon begins at its day; those before lie to the left.
static float PlaceOf(QuestTabs::TaskState list) {
    // The extra 80 must stay above gap, or OnFrame would undo what SelectPad chose. With 7
    // marathon tasks the next list begins at 7 * 119 + 80 = 913, past the border at 833 + 60 =
    // 893.
    const int tasks = WidthOf(Quests().marathonTasks) + 80;
    if (list == Tasks) return float(tasks);
    if (list == Daily) return float(tasks + WidthOf(Quests().data.mainTasks) + 240);
    return float(item * (Quests().marathonDay - 1));
}
void QuestTabs::OnFirstRun() {
    for (const auto& [pad, list] : {std::pair(_tasks, Tasks), std::pair(_daily, Daily)})
        if (pad) pad->left = {{}, 0, PlaceOf(list)};
}

// At the very end of a list nothing changes yet.
void QuestTabs::OnFrame() {
    const float at = _scrollView->Position().x;
    const float first = float(WidthOf(Quests().marathonTasks) + gap);
    const float second = first + float(WidthOf(Quests().data.mainTasks) + gap);
    if (at == first || at == second) return;
    // Comparing with _state keeps the title and the shades from being set again in each frame.
    if (const TaskState now = at > second ? Daily : at > first ? Tasks : Marathon; now != _state) ChangeState(now);
}

void QuestTabs::SelectPad(TaskState state) {
    _scrollView->SetPosition({PlaceOf(state), 0});
    ChangeState(state);
}
void QuestTabs::ChangeState(TaskState state) {
    constexpr const char* titles[] = {"1011", "1012", "1013"};
    _state = state;
    for (size_t tab = 0; tab < _shades.size(); tab++) _shades[tab]->SetActive(tab != size_t(state));
    // None has no entry in titles, so the last title stays and all the shades are on.
    if (state != None) namePanel->SetText(Localization::Text(titles[size_t(state)]));
}
