#include "DateManager.h"

#include <cmath>

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Engine/Text/Text.h"
#include "GameMode.h"
#include "Garage.h"
#include "GetServerDateTime.h"
#include "ModeController.h"

void DateManager::Begin() { Scenes::onLoaded.Add({this, &DateManager::OnSceneLoaded}); }

void DateManager::Init() {
    if (!std::exchange(_initialized, true)) Start(CheckCounters());
}

Routine DateManager::CheckCounters() {
    while (true) {
        co_await RealSeconds(0.5f);
        CheckCountersImidiately();
    }
}

std::shared_ptr<TimeCounter> DateManager::Find(TimeCounterType type) const {
    const auto found = std::ranges::find(_counters, type, [](const auto& counter) { return counter->type; });
    return found == _counters.end() ? nullptr : *found;
}

void DateManager::SetTimeCounter(TimeCounterType type, const DateTime& dateEnd, Action actionEnd, bool doInGarage) {
    const std::shared_ptr<TimeCounter> known = type == TimeCounterType::SimpleAction ? nullptr : Find(type);
    if (!known) return _counters.push_back(std::make_shared<TimeCounter>(TimeCounter{type, dateEnd, std::move(actionEnd), doInGarage}));
    known->dateEnd = dateEnd;
    known->actionEnd = std::move(actionEnd);
}
void DateManager::SetTimeCounter(float waitSeconds, Action actionEnd, bool doInGarage) {
    SetTimeCounter(TimeCounterType::SimpleAction, GetServerDateTime::dtm + TimeSpan::FromSeconds(waitSeconds), std::move(actionEnd), doInGarage);
}
void DateManager::RemoveTimeCounter(TimeCounterType type) {
    std::erase_if(_counters, [type](const auto& counter) { return counter->type == type; });
}

// A counter goes before its action runs, since that may set it anew.
void DateManager::CheckCountersImidiately() {
    std::vector<std::shared_ptr<TimeCounter>> due;
    for (const auto& counter : _counters)
        if (counter->dateEnd < GetServerDateTime::dtm) due.push_back(counter);
    for (size_t i = due.size(); i-- > 0;) {
        if (!std::erase(_counters, due[i]) || !due[i]->actionEnd) continue;
        Guard("a timed action", [&] { due[i]->actionInGarage ? AddGarageAction(due[i]->actionEnd) : due[i]->actionEnd(); });
    }
}

void DateManager::AddGarageAction(Action action) {
    if (Garage::IsHere()) action();
    else _garageActions.push_back(std::move(action));
}
void DateManager::AddGaragePersistanceAction(Action action) {
    if (Garage::IsHere()) action();
    _garagePersistanceActions.push_back(std::move(action));
}

void DateManager::OnSceneLoaded(std::string scene, Loading) {
    Init();
    if (scene != "GaragePlayer") return;
    ModeController::SetModeGame(int(GameMode::None));
    RunGarageActions();
}

void DateManager::RunGarageActions() {
    std::vector<Action> actions = _garagePersistanceActions;
    const std::vector<Action> once = std::exchange(_garageActions, {});
    actions.insert(actions.end(), once.begin(), once.end());
    for (size_t i = actions.size(); i-- > 0;)
        if (actions[i]) Guard("an action that waited for the garage", actions[i]);
}

void DateManager::WriteTimerOnLabel(const Ref<Label>& label, TimeCounterType type) {
    if (const auto writer = _writers.find(label); writer != _writers.end()) writer->second.Stop();
    std::erase_if(_writers, [&](const auto& writer) { return !writer.second.IsRunning() || SameTarget(writer.first, label); });
    const Routine writer = Start(WriteTimer(label, type));
    if (writer.IsRunning()) _writers[label] = writer;
}

static std::string PrintTimeLeft(TimeSpan left) {
    if (left.TotalDays() >= 2) return Localization::Text("1093", int(std::ceil(left.TotalDays())));
    return Text::Format("{0}:{1:00}:{2:00}", left.Days() * 24 + left.Hours(), left.Minutes(), left.Seconds());
}

Routine DateManager::WriteTimer(Ref<Label> label, TimeCounterType type) {
    const std::shared_ptr<TimeCounter> counter = Find(type);
    while (label) {
        const TimeSpan left = counter ? counter->dateEnd - GetServerDateTime::dtm : TimeSpan();
        if (left <= TimeSpan()) co_return label->Object()->SetActive(false);
        label->SetText(PrintTimeLeft(left));
        co_await Seconds(1);
    }
}
