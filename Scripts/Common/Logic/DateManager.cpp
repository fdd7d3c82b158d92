/*
 * Keeps counters that run an action once the server's time has passed their end. The first scene
 * load starts a routine that checks them twice a second. What is due is removed and run, or handed
 * to GarageActions if it belongs in the garage.
 */
#include "DateManager.h"

#include "Engine/Interface/Label.h"
#include "GetServerDateTime.h"
#include "TimeLeftLabel.h"

void DateManager::Begin() {
    Scenes::onLoaded.Add({this, [this](const std::string&, Loading) { Init(); }});
}

void DateManager::Init() {
    // Each scene load comes here, but only the first may start the routine, or several would check
    // side by side.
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
    // Simple actions are never looked up, so any number can wait together. Other types have one
    // counter, changed in place, so that whoever holds it sees the new end.
    const std::shared_ptr<TimeCounter> known = type == TimeCounterType::SimpleAction ? nullptr : Find(type);
    if (!known) {
        TimeCounter made{type, dateEnd, std::move(actionEnd), doInGarage};
        return _counters.push_back(std::make_shared<TimeCounter>(std::move(made)));
    }
    known->dateEnd = dateEnd;
    known->actionEnd = std::move(actionEnd);
}
void DateManager::SetTimeCounter(float waitSeconds, Action actionEnd, bool doInGarage) {
    const DateTime end = GetServerDateTime::dtm + TimeSpan::FromSeconds(waitSeconds);
    SetTimeCounter(TimeCounterType::SimpleAction, end, std::move(actionEnd), doInGarage);
}
void DateManager::RemoveTimeCounter(TimeCounterType type) {
    // For SimpleAction this removes all that wait.
    std::erase_if(_counters, [type](const auto& counter) { return counter->type == type; });
}

// A counter goes before its action runs, since that may set it anew.
void DateManager::CheckCountersImidiately() {
    // Collected first, because actions may add or remove counters, which would upset a loop over
    // _counters.
    std::vector<std::shared_ptr<TimeCounter>> due;
    for (const auto& counter : _counters)
        if (counter->dateEnd < GetServerDateTime::dtm) due.push_back(counter);
    for (size_t i = due.size(); i-- > 0;) {
        const Action& action = due[i]->actionEnd;
        // Nothing is erased if an action before it has removed this counter, and then it must not
        // run. One without an action just goes.
        if (!std::erase(_counters, due[i]) || !action) continue;
        Guard("a timed action", [&] { due[i]->actionInGarage ? GarageActions::Add(action) : action(); });
    }
}

void DateManager::WriteTimerOnLabel(const Ref<Label>& label, TimeCounterType type) {
    label->Object()->GetOrAdd<TimeLeftLabel>()->Show(Find(type));
}
