/*
 * Holds unsent changes, refused ones, gifts and marks in memory and writes them to the open
 * account's settings in one go. Whatever alters them calls SaveSoon, which only raises a flag;
 * PostponeVisorTasks sees it and calls SaveNow. SendFromTimeToTime asks TransferController to
 * send, and that one takes the changes from here. Load must have merged the disk's content into
 * memory before a save, since a save replaces the stored lists.
 */
#include "PostponeController.h"

#include <algorithm>

#include "Dal/DAL/Settings.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "TransferController.h"

static constexpr const char* PREFS_TASKS_LIST = "TaskList";
static constexpr const char* PREFS_TASKS_MADE_UNDER = "TaskListMadeUnder";
static constexpr const char* PREFS_REFUSED = "TaskListRefused";
static constexpr const char* PREFS_GIFTS = "TaskListGifts";
static constexpr const char* PREFS_MARKS = "TaskListMarks";

// The items that a change speaks of, where it is about a list. The end of a
// quest speaks of nothing but itself: the one before may have been better.
static std::set<std::string> ItemsOf(const DAL::DataTransportTask& task) {
    // An entry with Type "Gun" and Id "7" becomes "Gun 7", and a plain entry stays its own text.
    // Data that can't be read gives an empty set.
    Json data;
    if (!Json::Parse(task.Field("data"), data)) return {};
    if (data.Has("QuestId")) return {task.Field("data")};
    const Json items = data["Items"];
    std::set<std::string> names;
    for (size_t i = 0; i < items.Size(); i++)
        names.insert(items[i].IsObject() ? items[i]["Type"].Text() + " " + items[i]["Id"].Text() : items[i].Text());
    return names;
}
bool PostponeController::IsCovered(const DAL::DataTransportTask& older, const DAL::DataTransportTask& newer) {
    // The newer one must name everything that the older one names: {A, B} covers {A}, but {A, C}
    // doesn't. An older change without items is covered by any newer one of the same route and
    // type.
    return older.Route() == newer.Route() && older.Field("type") == newer.Field("type") &&
        std::ranges::includes(ItemsOf(newer), ItemsOf(older));
}

template <class T>
static T ReadKept(const char* key) {
    T kept;
    std::string mistake;
    const std::string text = StoredSettings::Account().Get(key, "");
    if (!text.empty() && !Json::Read(text, kept, &mistake))
        Log::Error("What was kept to be sent later can't be read: " + mistake);
    return kept;
}

void PostponeController::Load() {
    Tasks all = ReadKept<Tasks>(PREFS_TASKS_LIST);
    // Replaced only if changes were kept; otherwise a sign-in that was set before loading stays.
    if (!all.empty()) _madeUnder = StoredSettings::Account().Get(PREFS_TASKS_MADE_UNDER, "");
    // Changes made before loading go behind the kept ones, and all are added afresh, so a newer
    // one pushes out the kept one that it covers.
    std::ranges::copy(std::exchange(_dataTasks, {}), std::back_inserter(all));
    for (const DAL::DataTransportTask& task : all) AddToTaskToSync(task);
    _refused = ReadKept<Tasks>(PREFS_REFUSED);
    // The kept gifts come first, then those given before loading.
    const std::vector<Gift> given = std::exchange(_gifts, ReadKept<std::vector<Gift>>(PREFS_GIFTS));
    _gifts.insert(_gifts.end(), given.begin(), given.end());
    for (const std::string& mark : ReadKept<std::vector<std::string>>(PREFS_MARKS)) _marks.insert(mark);
    // Before the player is given anything it has to be known whether the disk is full.
    if (StoredSettings::OpenedAccount().empty() || StoredSettings::Account().Change({})) return;
    // Reached when an account is open and even an empty change wasn't taken. The raised flag makes
    // PostponeVisorTasks try until a save succeeds, which sets this true again.
    _canSave = false;
    SaveSoon();
}
void PostponeController::OpenAccount(const std::string& name) {
    if (name == StoredSettings::OpenedAccount()) return;
    // The order matters: Load merges with what is in memory, so the old account's changes must be
    // gone before the new one is read, or they would be stored under its name.
    TransferController::StopTransfer();
    ForgetAll();
    StoredSettings::OpenAccount(name);
    Reload();
}
void PostponeController::Reload() {
    if (Instantiated()) Load();  // or it does so when it begins
}
void PostponeController::OnFirstRun() {
    Start(PostponeVisorTasks());
    Start(SendFromTimeToTime());
}

void PostponeController::AddToTaskToSync(const DAL::DataTransportTask& transportTask) {
    // Comes before the push, because a change covers itself and would be erased at once.
    ForgetOlder(transportTask);
    _dataTasks.push_back(transportTask);
    SaveSoon();
}
void PostponeController::ForgetOlder(const DAL::DataTransportTask& sent) {
    if (std::erase_if(_dataTasks, [&](const auto& task) { return IsCovered(task, sent); })) SaveSoon();
}
Routine PostponeController::SendFromTimeToTime() {
    constexpr float pause = 30;
    while (true) {
        co_await Until(&NeedUpdate);
        co_await RealSeconds(pause);
        // Without a token the changes stay where they are and are looked at again after the next
        // pause.
        if (!DAL::Settings::Token.empty()) TransferController::Instance().SendAll();
    }
}

PostponeController::Tasks PostponeController::Unsent() {
    Tasks all = _dataTasks;
    // Changes that TransferController has taken over still count, so a save doesn't drop them from
    // the disk before they are through.
    std::ranges::copy(TransferController::Instance().Waiting(), std::back_inserter(all));
    return all;
}
PostponeController::Tasks PostponeController::Unsent(const std::string& route) {
    Tasks all = Unsent();
    std::erase_if(all, [&](const auto& task) { return task.Route() != route; });
    return all;
}

bool PostponeController::IsAllSent() { return _dataTasks.empty() && TransferController::Instance().Waiting().empty(); }

void PostponeController::Refuse(const Tasks& changes) {
    _refused.insert(_refused.end(), changes.begin(), changes.end());
    _marks.clear();
    SaveSoon();
}

void PostponeController::KeepGift(const std::string& receiver, const std::string& gift) {
    _gifts.push_back({receiver, gift});
    SaveSoon();
}
std::vector<std::string> PostponeController::TakeGifts(const std::string& receiver) {
    std::vector<std::string> taken;
    for (const Gift& gift : _gifts)
        if (gift.Receiver == receiver) taken.push_back(gift.What);
    // Taken gifts leave the list at once, so a second call for the same receiver gets nothing.
    if (std::erase_if(_gifts, [&](const Gift& gift) { return gift.Receiver == receiver; })) SaveSoon();
    return taken;
}

Routine PostponeController::PostponeVisorTasks() {
    constexpr float pause = 5;
    while (true) {
        co_await Until([] { return _needSave && !_isLeft; });
        Log::Information("<color=blue>PostponeVisor yeld</color>");
        SaveNow();
        // After a failed save the flag is still up and the wait above would pass at once; the
        // pause keeps the tries five seconds apart.
        if (!_canSave) co_await RealSeconds(pause);
    }
}
void PostponeController::SaveNow() {
    if (!_needSave || _isLeft) return;
    using Kept = std::optional<StoredSettings::Value>;
    // An empty list becomes no value, which deletes its key instead of storing an empty text.
    const auto print = [](const auto& list) { return list.empty() ? Kept() : Kept(Json::Write(list)); };
    const Tasks all = Unsent();
    auto values = _settings;
    values.emplace(PREFS_TASKS_LIST, print(all));
    values.emplace(PREFS_TASKS_MADE_UNDER, all.empty() ? Kept() : Kept(_madeUnder));
    values.emplace(PREFS_REFUSED, print(_refused));
    values.emplace(PREFS_GIFTS, print(_gifts));
    values.emplace(PREFS_MARKS, print(std::vector<std::string>(_marks.begin(), _marks.end())));
    _canSave = StoredSettings::Account().Change(values);
    // After a failure the flag and _settings both stay, so the next try writes the same settings
    // together with the lists as they are then.
    _needSave = !_canSave;
    if (_canSave) _settings.clear();
}
void PostponeController::ForgetAll() {
    _dataTasks.clear();
    _refused.clear();
    _madeUnder.clear();
    _gifts.clear();
    _marks.clear();
    _settings.clear();
    // Lowered too, or the next save would write the emptied lists over what is on the disk.
    _needSave = false;
}
void PostponeController::OnQuit() { TransferController::StopTransfer(); }
void PostponeController::DeleteAllPrefs() {
    StoredSettings::Account().Change({{PREFS_TASKS_LIST, {}}, {PREFS_TASKS_MADE_UNDER, {}}, {PREFS_REFUSED, {}},
        {PREFS_GIFTS, {}}, {PREFS_MARKS, {}}});
}
