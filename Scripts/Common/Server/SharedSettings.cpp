/*
 * Builds one user's settings from the shared ones: both stores are merged into a copy, then the
 * waiting changes are exchanged for his own and the purchases lose their buyer. The stores
 * themselves stay as they are.
 */
#include "SharedSettings.h"

#include "Engine/Data/Json.h"
#include "Engine/Services/Store.h"

static std::string TextOf(const SharedSettings::Entries& entries, const char* key) {
    const auto found = entries.find(key);
    const auto* text = found == entries.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : "";
}

// What waits is that of the last user. That of the others stands in a list.
static void KeepWaiting(SharedSettings::Entries& entries, const std::string& user) {
    // With last user "7", user "7" keeps the entries as they stand, while for "9" they are
    // replaced from the list.
    if (const std::string last = TextOf(entries, "TaskListUser"); last.empty() || last == user) return;
    Json others;
    Json::Parse(TextOf(entries, "TaskListOthers"), others);
    for (const auto& [key, name] :
        {std::pair{"TaskList", "Changes"}, {"TaskListGifts", "Gifts"}, {"TaskListMarks", "Marks"}}) {
        // Erased first, so a user who isn't in the list gets nothing rather than the last user's
        // changes.
        entries.erase(key);
        for (size_t i = 0; i < others.Size(); i++)
            if (others[i]["User"].Text() == user) entries[key] = others[i][name].Print();
    }
}

// Who has paid gets his goods, whatever number he had where he paid.
static void KeepPaid(SharedSettings::Entries& entries) {
    std::vector<Store::Purchase> paid;
    if (!Json::Read(TextOf(entries, "StoreUnconfirmed"), paid)) return;
    for (Store::Purchase& purchase : paid) purchase.buyer.clear();
    entries["StoreUnconfirmed"] = Json::Write(paid);
}

SharedSettings::Entries SharedSettings::Of(int64_t user) {
    Entries entries = StoredSettings::Protected().All();
    // insert replaces nothing: a key in both stores keeps its protected value.
    entries.insert(StoredSettings::Plain().All().begin(), StoredSettings::Plain().All().end());
    KeepWaiting(entries, std::to_string(user));
    KeepPaid(entries);
    return entries;
}
