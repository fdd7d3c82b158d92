/*
 * Holds unsent changes in one static list, which Begin fills from the disk, Keep extends and
 * SendAgain works off from the front. Additions and replacements raise _needSave, and the routine
 * PostponeVisorTasks writes the list out when it sees the flag. SendAgain belongs after the
 * sign-in: it compares the stored user with the present one and relies on the present token and
 * host.
 */
#include "PostponeController.h"

#include <algorithm>
#include <set>

#include "Dal/DAL/Settings.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "TransferController.h"

static constexpr const char *PREFS_TASKS_LIST = "TaskList", *PREFS_TASKS_USER = "TaskListUser";

// Of whom the kept changes are; empty before anyone has signed in.
static std::string CurrentUser() { return DAL::Settings::Token.empty() ? "" : std::to_string(DAL::Settings::UserId()); }

// Skips the two slashes before the host and cuts through the next one: //b/c/d gives c/d. That
// slash goes too, so a host put in front must end with one. Without such a slash npos + 1 is 0 and
// the whole address comes back.
static std::string RouteOf(const std::string& address) { return address.substr(address.find('/', address.find("//") + 2) + 1); }
static std::string FieldOf(const DAL::DataTransportTask& task, std::string_view name) {
    const auto found = std::ranges::find(task.Parameters, name, [](const auto& field) { return field.first; });
    return found == task.Parameters.end() ? "" : found->second;
}
// The items that a change speaks of, where it is about a list.
static std::set<std::string> ItemsOf(const DAL::DataTransportTask& task) {
    Json data;
    if (!Json::Parse(FieldOf(task, "data"), data)) return {};
    const Json items = data["Items"];
    std::set<std::string> names;
    // Type and id are joined, so that id 5 of type 1 ("1 5") stays apart from id 5 of type 2.
    for (size_t i = 0; i < items.Size(); i++) names.insert(items[i].IsObject() ? items[i]["Type"].Text() + " " + items[i]["Id"].Text() : items[i].Text());
    return names;
}
static bool IsCovered(const DAL::DataTransportTask& older, const DAL::DataTransportTask& newer) {
    // The newer change must name every item of the older: {1, 2} is covered by {1, 2, 3}, not the
    // other way round. A change without a list has an empty set, which is part of any other, so
    // route and type alone decide.
    return RouteOf(older.Address) == RouteOf(newer.Address) && FieldOf(older, "type") == FieldOf(newer, "type") && std::ranges::includes(ItemsOf(newer), ItemsOf(older));
}

void PostponeController::Begin() {
    Tasks stored;
    std::string mistake;
    const std::string text = StoredSettings::Protected().Get(PREFS_TASKS_LIST, "");
    if (!text.empty() && !Json::Read(text, stored, &mistake)) Log::Error("What was kept to be sent later can't be read: " + mistake);
    // Tasks added before this point go behind the stored ones and so count as newer when Keep
    // replaces what they cover.
    stored.insert(stored.end(), _dataTasks.begin(), _dataTasks.end());
    _dataTasks.clear();
    for (const DAL::DataTransportTask& task : stored) Keep(task);
}

void PostponeController::Keep(const DAL::DataTransportTask& task) {
    // Has to come before the push, or the new task would cover itself and be erased.
    ForgetOlder(task);
    _dataTasks.push_back(task);
}
void PostponeController::AddToTaskToSync(const DAL::DataTransportTask& transportTask) {
    Keep(transportTask);
    SaveSoon();
}
void PostponeController::SaveSoon() {
    _needSave = true;
    StoredSettings::Protected().Set(PREFS_TASKS_USER, CurrentUser());
}
void PostponeController::ForgetOlder(const DAL::DataTransportTask& sent) {
    if (std::erase_if(_dataTasks, [&](const auto& task) { return IsCovered(task, sent); })) _needSave = true;
}

Routine PostponeController::SendAgain() {
    // Must come before the loop, which puts the present token into each task and would send
    // another player's changes as this one's.
    if (StoredSettings::Protected().Get(PREFS_TASKS_USER, "") != CurrentUser()) _dataTasks.clear();
    constexpr int mostFailures = 10;
    // Failures are counted over the whole run, not for each task: if three tasks all fail, the
    // first is tried four times and the others three times.
    for (int failures = 0; !_dataTasks.empty() && failures < mostFailures;) {
        DAL::DataTransportTask task = _dataTasks.front();
        task.Address = DAL::Settings::WebHost() + RouteOf(task.Address);  // the backend may have moved
        for (auto& [name, value] : task.Parameters)
            if (name == "token") value = DAL::Settings::Token;
        const auto failed = std::make_shared<bool>(false);
        co_await TransferController::RequestDataTaskToServer(
            task, [failed](const std::string& answer) { *failed = !TransferController::IsDecided(answer); }, [failed](const std::string&) { *failed = true; }, 1);
        if (*failed) {
            failures++;
            std::ranges::rotate(_dataTasks, _dataTasks.begin() + 1);  // one that never gets through holds up none of the others
            co_await Seconds(1);
        } else _dataTasks.erase(_dataTasks.begin());
    }
    Save();
}

Routine PostponeController::PostponeVisorTasks() {
    while (true) {
        co_await Until([] { return _needSave; });
        Log::Information("<color=blue>PostponeVisor yeld</color>");
        Save();
    }
}
void PostponeController::Save() {
    // Lowered here, or PostponeVisorTasks would save again at each check.
    _needSave = false;
    Tasks all = _dataTasks;
    // These still belong to TransferController, but after the next start Begin reads them as
    // postponed tasks.
    std::ranges::copy(TransferController::Instance().Waiting(), std::back_inserter(all));
    if (all.empty()) DeleteAllPrefs();
    else StoredSettings::Protected().Set(PREFS_TASKS_LIST, Json::Write(all));
}
void PostponeController::OnQuit() { TransferController::StopTransfer(); }
void PostponeController::DeleteAllPrefs() { StoredSettings::Protected().Delete(PREFS_TASKS_LIST); }
