#include "PostponeController.h"

#include <algorithm>
#include <set>

#include "Dal/DAL/Settings.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "TransferController.h"

static constexpr const char *PREFS_TASKS_LIST = "TaskList", *PREFS_TASKS_USER = "TaskListUser", *PREFS_GIFTS = "TaskListGifts", *PREFS_MARKS = "TaskListMarks",
                            *PREFS_OTHERS = "TaskListOthers";

static std::string CurrentUser() { return DAL::Settings::Token.empty() ? "" : std::to_string(DAL::Settings::UserId()); }

// The items that a change speaks of, where it is about a list.
static std::set<std::string> ItemsOf(const DAL::DataTransportTask& task) {
    Json data;
    if (!Json::Parse(task.Field("data"), data)) return {};
    const Json items = data["Items"];
    std::set<std::string> names;
    for (size_t i = 0; i < items.Size(); i++) names.insert(items[i].IsObject() ? items[i]["Type"].Text() + " " + items[i]["Id"].Text() : items[i].Text());
    return names;
}
static bool IsCovered(const DAL::DataTransportTask& older, const DAL::DataTransportTask& newer) {
    return older.Route() == newer.Route() && older.Field("type") == newer.Field("type") && std::ranges::includes(ItemsOf(newer), ItemsOf(older));
}

template <class T>
static T ReadKept(const char* key) {
    T kept;
    std::string mistake;
    const std::string text = StoredSettings::Protected().Get(key, "");
    if (!text.empty() && !Json::Read(text, kept, &mistake)) Log::Error("What was kept to be sent later can't be read: " + mistake);
    return kept;
}

void PostponeController::Begin() {
    Tasks all = ReadKept<Tasks>(PREFS_TASKS_LIST);
    std::ranges::copy(std::exchange(_dataTasks, {}), std::back_inserter(all));
    for (const DAL::DataTransportTask& task : all) AddToTaskToSync(task);
    const std::vector<Gift> given = std::exchange(_gifts, ReadKept<std::vector<Gift>>(PREFS_GIFTS));
    _gifts.insert(_gifts.end(), given.begin(), given.end());
    for (const std::string& mark : ReadKept<std::vector<std::string>>(PREFS_MARKS)) _marks.insert(mark);
    _others = ReadKept<std::vector<Other>>(PREFS_OTHERS);
    _player = StoredSettings::Protected().Get(PREFS_TASKS_USER, "");
}
void PostponeController::OnFirstRun() {
    Start(PostponeVisorTasks());
    Start(SendFromTimeToTime());
}

void PostponeController::AddToTaskToSync(const DAL::DataTransportTask& transportTask) {
    ForgetOlder(transportTask);
    _dataTasks.push_back(transportTask);
    SaveSoon();
}
void PostponeController::ForgetOlder(const DAL::DataTransportTask& sent) {
    if (std::erase_if(_dataTasks, [&](const auto& task) { return IsCovered(task, sent); })) SaveSoon();
}

void PostponeController::SendAgain() {
    if (_player != CurrentUser()) ChangePlayer();
    TransferController& worker = TransferController::Instance();
    const auto newer = worker.Waiting();
    for (const DAL::DataTransportTask& task : std::exchange(_dataTasks, {}))
        if (std::ranges::none_of(newer, [&](const auto& one) { return IsCovered(task, one); })) worker.EnqueueTask(task);
}
void PostponeController::ChangePlayer() {
    if (const std::string before = std::exchange(_player, CurrentUser()); !before.empty()) {
        _others.push_back({before, std::exchange(_dataTasks, {}), std::exchange(_gifts, {}), {_marks.begin(), _marks.end()}});
        _marks.clear();
    }
    if (const auto his = std::ranges::find(_others, _player, &Other::User); his != _others.end()) {
        _dataTasks = his->Changes;
        _gifts = his->Gifts;
        _marks = {his->Marks.begin(), his->Marks.end()};
        _others.erase(his);
    }
    SaveSoon();
}
Routine PostponeController::SendFromTimeToTime() {
    constexpr float pause = 30;
    while (true) {
        co_await Until(&NeedUpdate);
        co_await RealSeconds(pause);
        if (!DAL::Settings::Token.empty()) SendAgain();
    }
}

PostponeController::Tasks PostponeController::Unsent(const std::string& route) {
    Tasks all = _dataTasks;
    std::ranges::copy(TransferController::Instance().Waiting(), std::back_inserter(all));
    std::erase_if(all, [&](const auto& task) { return task.Route() != route; });
    return all;
}

void PostponeController::KeepGift(const std::string& receiver, const std::string& gift) {
    _gifts.push_back({receiver, gift});
    SaveSoon();
}
std::vector<std::string> PostponeController::TakeGifts(const std::string& receiver) {
    std::vector<std::string> taken;
    for (const Gift& gift : _gifts)
        if (gift.Receiver == receiver) taken.push_back(gift.What);
    if (std::erase_if(_gifts, [&](const Gift& gift) { return gift.Receiver == receiver; })) SaveSoon();
    return taken;
}

Routine PostponeController::PostponeVisorTasks() {
    constexpr float pause = 5;
    while (true) {
        co_await Until([] { return _needSave && !_isLeft; });
        Log::Information("<color=blue>PostponeVisor yeld</color>");
        SaveNow();
        if (!_canSave) co_await RealSeconds(pause);
    }
}
void PostponeController::SaveNow() {
    if (!_needSave || _isLeft) return;
    Tasks all = _dataTasks;
    std::ranges::copy(TransferController::Instance().Waiting(), std::back_inserter(all));
    const auto print = [](const auto& list) { return list.empty() ? std::nullopt : std::optional<StoredSettings::Value>(Json::Write(list)); };
    std::map<std::string, std::optional<StoredSettings::Value>> changes{{PREFS_TASKS_LIST, print(all)}, {PREFS_GIFTS, print(_gifts)},
        {PREFS_MARKS, print(std::vector<std::string>(_marks.begin(), _marks.end()))}, {PREFS_OTHERS, print(_others)}};
    if (!_player.empty()) changes[PREFS_TASKS_USER] = _player;
    _canSave = StoredSettings::Protected().Change(changes);
    _needSave = !_canSave;
}
void PostponeController::ForgetAll() {
    _dataTasks.clear();
    _gifts.clear();
    _marks.clear();
    _others.clear();
    _needSave = false;
}
void PostponeController::OnQuit() { TransferController::StopTransfer(); }
void PostponeController::DeleteAllPrefs() { StoredSettings::Protected().Change({{PREFS_TASKS_LIST, {}}, {PREFS_GIFTS, {}}, {PREFS_MARKS, {}}, {PREFS_OTHERS, {}}}); }
