/*
 * Keeps small typed values in three stores, each with a JSON file that is read at first use and
 * written whole after a change. Two of them are encrypted with libsodium's secretbox, under a key
 * made for the folder. A change holds a Files::Turn, takes in what others have written meanwhile,
 * alters the map in memory and saves it. Texts from Give lie over all stores and go before the
 * stored values until a change removes them.
 */
#include "StoredSettings.h"

#include <sodium.h>

#include <algorithm>

#include "Engine/Describe/Value.h"
#include "Engine/Log/Log.h"
#include "Engine/Time/RunState.h"
#include "Files.h"
#include "Json.h"
#include "LostSettings.h"

static constexpr const char* protectedFile = "settings.protected";

namespace {
    const unsigned char* Raw(const std::string& bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
    unsigned char* Raw(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

    // Empty when the key doesn't fit, or when a bit of either is wrong.
    std::string Open(const std::string& bytes, const std::string& key) {
        // The nonce of 24 bytes goes first, then the 16 of the authentication code with the locked
        // text, so 40 bytes hold no text at all. An empty result can stand for failure, since what
        // Save locks is at least "{}".
        constexpr size_t least = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
        if (bytes.size() < least || key.size() != crypto_secretbox_KEYBYTES) return {};
        std::string text(bytes.size() - least, '\0');
        const bool fits = !crypto_secretbox_open_easy(Raw(text), Raw(bytes) + crypto_secretbox_NONCEBYTES,
            bytes.size() - crypto_secretbox_NONCEBYTES, Raw(bytes), Raw(key));
        return fits ? text : "";
    }

    // Never freed, so it can still be used while static objects are destroyed at the end.
    auto& keys = *new std::map<std::string, std::string>;  // of each folder

    // A damaged key is as long as a whole one: only what was locked with it can tell them apart.
    bool HasOpened(const std::string& key) {
        std::vector<std::string> locked{protectedFile, std::string(protectedFile) + ".copy"};
        for (const std::string& name : Files::List("accounts")) locked.push_back("accounts/" + name);
        const auto opens = [&](const std::string& file) { return !Open(Files::Read(file).value_or(""), key).empty(); };
        // One file that opens is enough. Where nothing has been locked yet no key passes, and Key
        // has to do without this proof.
        return std::ranges::any_of(locked, opens);
    }
    // Made once for each installation. Empty when it can't be kept: what it locked would be lost at the next start.
    const std::string& Key() {
        // Other folders have other keys. The reference holds until Reload clears the map.
        std::string& key = keys[Files::Folder().string()];
        if (!key.empty()) return key;
        key = Files::ReadEither("settings.key", &HasOpened).value_or("");
        if (!key.empty()) return key;
        key = Files::Read("settings.key").value_or("");  // nothing shows that it is right, so its copy stays as it is
        if (key.size() == crypto_secretbox_KEYBYTES) return key;
        key.resize(crypto_secretbox_KEYBYTES);
        randombytes_buf(key.data(), key.size());
        // Cleared on failure, so that Save refuses to lock anything and the next call tries again.
        if (!Files::WriteTwice("settings.key", key)) key.clear();
        return key;
    }

    // Needs a whole key, because the library reads 32 bytes from it whatever its length; Save
    // checks that first. The nonce is drawn anew each time, since using one twice under the same
    // key would give away how the texts relate.
    std::string Lock(const std::string& text) {
        std::string once(crypto_secretbox_NONCEBYTES, '\0'), locked(text.size() + crypto_secretbox_MACBYTES, '\0');
        randombytes_buf(once.data(), once.size());
        crypto_secretbox_easy(Raw(locked), Raw(text), text.size(), Raw(once), Raw(Key()));
        return once + locked;
    }
    std::string Unlock(const std::string& bytes) { return Open(bytes, Key()); }

    bool IsLocked(const std::string& bytes) { return !Unlock(bytes).empty(); }
    bool IsPlain(const std::string& bytes) {
        Json all;
        return Json::Parse(bytes, all) && all.IsObject();
    }

    auto& given = *new std::map<std::string, std::string>;

    // The kinds by name, in the order of the variant.
    constexpr const char* kinds[] = {"int", "float", "flag", "text", "pair"};
}

StoredSettings& StoredSettings::Protected() {
    static StoredSettings store(protectedFile, true);
    return store;
}
StoredSettings& StoredSettings::Plain() {
    static StoredSettings store("settings.json", false);
    return store;
}

static std::string account;
static std::string FileOf(const std::string& account) { return "accounts/" + (account.empty() ? "none" : account); }
StoredSettings& StoredSettings::Account() {
    static StoredSettings store(FileOf(""), true);
    return store;
}
// The store is assigned in place, so references to Account() stay good. The new one is not loaded
// yet and reads its own file at the next use.
void StoredSettings::OpenAccount(const std::string& name) {
    account = name;
    Account() = StoredSettings(FileOf(name), true);
}
const std::string& StoredSettings::OpenedAccount() { return account; }
std::map<std::string, StoredSettings::Value> StoredSettings::AllOfAccount(const std::string& name) {
    // A store for this call alone; the open account is not touched.
    return StoredSettings(FileOf(name), true).All();
}

BEGINS_ANEW(keys, given, account, StoredSettings::Protected(), StoredSettings::Plain(), StoredSettings::Account())

void StoredSettings::Give(const std::string& key, const std::string& text) { given[key] = text; }
bool StoredSettings::IsGiven(const std::string& key) { return given.contains(key); }

template <class T>
bool StoredSettings::ReadGiven(const std::string& key, T& value) {
    const auto found = given.find(key);
    if (found == given.end()) return false;
    try {
        value = ::Value(found->second).As<T>();
        return true;
    } catch (const BadValue& error) {
        Log::Error("The setting " + key + " was given as " + error.what() + ", so it is left as it was.");
        // Removed, so that the error is logged once and the stored value counts from then on.
        given.erase(found);
        return false;
    }
}
// Find in the header calls this template from other files, so each type that Get offers needs its
// line here, or linking fails.
template bool StoredSettings::ReadGiven(const std::string&, int&);
template bool StoredSettings::ReadGiven(const std::string&, float&);
template bool StoredSettings::ReadGiven(const std::string&, bool&);
template bool StoredSettings::ReadGiven(const std::string&, std::string&);
template bool StoredSettings::ReadGiven(const std::string&, Vector2&);

void StoredSettings::Reload() {
    // The key goes too, as the file it came from may have been replaced.
    keys.clear();
    for (StoredSettings* store : {&Protected(), &Plain(), &Account()}) store->_loaded = false;
}

void StoredSettings::Load() {
    if (_loaded) return;
    // A file that doesn't exist counts as on disk: it holds nothing, and neither does the map.
    _loaded = _isOnDisk = true;
    _values.clear();
    _known.clear();
    const auto whole = Files::ReadEither(_file, _protected ? &IsLocked : &IsPlain);
    // When nothing passes the check, the file is read as it is, to tell a missing one, which is no
    // damage, from one that can't be used.
    const auto bytes = whole ? whole : Files::Read(_file);
    if (!bytes || Read(*bytes)) return;
    Log::Error("The stored settings in " + _file + " are damaged. They begin anew; the old ones are kept beside them.");
    Files::Write(_file + ".damaged", *bytes);
    _values[LostSettings::Entry] = true;
    // Keeps LoadChanges from going back to the damaged file, and makes the next Set write even a
    // value that is already there.
    _isOnDisk = false;
}

// Before each change: another game may have written the file.
void StoredSettings::LoadChanges() {
    Load();
    // After a failed save the map holds more than the file does, and reading would throw that
    // away.
    if (!_isOnDisk) return;
    const auto bytes = Files::Read(_file);
    if (bytes && *bytes != _known) Read(*bytes);
}

// What can't be read replaces nothing.
bool StoredSettings::Read(const std::string& bytes) {
    Json all;
    if (!Json::Parse(_protected ? Unlock(bytes) : bytes, all) || !all.IsObject()) return false;
    _known = bytes;
    _values.clear();
    for (const std::string& key : all.Names()) {
        const Json entry = all[key];
        double number = 0, second = 0;
        int64_t whole = 0;
        bool flag = false;
        // An absent kind reads as null, which the conversions refuse, so the chain goes on to the
        // kind that is there. {"pair":[1,2]} falls through "int", "float" and "text" and becomes
        // Vector2{1, 2}.
        if (entry["int"].ToWhole(whole)) _values[key] = int(whole);
        else if (entry["float"].ToNumber(number)) _values[key] = float(number);
        else if (entry["text"].IsText()) _values[key] = entry["text"].Text();
        else if (entry["pair"][0].ToNumber(number) && entry["pair"][1].ToNumber(second))
            _values[key] = Vector2{float(number), float(second)};
        else if (entry["flag"].ToFlag(flag)) _values[key] = flag;
    }
    return true;
}

bool StoredSettings::Save() {
    // Stays false through each early return and failed write, so that later changes know the file
    // is behind.
    _isOnDisk = false;
    if (this == &Account() && account.empty())
        Log::Warning("Something is kept for an account before one is open. Nobody will find it again.");
    if (_protected && Key().empty()) return false;
    Json all;
    all.SetObject();
    for (const auto& [key, value] : _values) {
        // The kind is written as a name around the value: 0.5f under "Volume" becomes
        // {"Volume":{"float":0.5}}, which Read takes apart again.
        Json entry = all.Add(key).Add(kinds[value.index()]);
        if (const auto* whole = std::get_if<int>(&value)) entry.SetWhole(*whole);
        else if (const auto* number = std::get_if<float>(&value)) entry.SetFraction(*number);
        else if (const auto* flag = std::get_if<bool>(&value)) entry.SetFlag(*flag);
        else if (const auto* text = std::get_if<std::string>(&value)) entry.SetText(*text);
        else if (const auto* pair = std::get_if<Vector2>(&value)) {
            entry.Add().SetFraction(pair->x);
            entry.Add().SetFraction(pair->y);
        }
    }
    const std::string bytes = _protected ? Lock(all.Print()) : all.Print();
    if (Files::WriteTwice(_file, bytes)) {
        // The bytes as they lie on the disk, not the text: with a new nonce even equal values lock
        // to other bytes.
        _known = bytes;
        _isOnDisk = true;
    }
    return _isOnDisk;
}

const std::map<std::string, StoredSettings::Value>& StoredSettings::All() {
    Load();
    return _values;
}
bool StoredSettings::Has(const std::string& key) {
    Load();
    return given.contains(key) || _values.contains(key);
}
void StoredSettings::Set(const std::string& key, const Value& value) {
    // Taken before the file is looked at and held until the return, so that reading, changing and
    // writing belong together. Without LoadChanges, writing the whole map would drop entries that
    // another game has added.
    const Files::Turn turn;
    LoadChanges();
    given.erase(key);
    // An equal value costs no write, unless an earlier save failed and the file still lacks it.
    if (const auto known = _values.find(key); _isOnDisk && known != _values.end() && known->second == value) return;
    _values[key] = value;
    Save();
}
bool StoredSettings::Change(const std::map<std::string, std::optional<Value>>& values) {
    const Files::Turn turn;
    LoadChanges();
    for (const auto& [key, value] : values) {
        given.erase(key);
        if (value) _values[key] = *value;
        else _values.erase(key);
    }
    // One save for all of them, so the file never holds just a part.
    return Save();
}
void StoredSettings::Delete(const std::string& key) {
    const Files::Turn turn;
    LoadChanges();
    given.erase(key);
    if (_values.erase(key)) Save();
}
void StoredSettings::DeleteAll() {
    const Files::Turn turn;
    LoadChanges();
    // This takes the given texts from all stores, not from this one alone.
    given.clear();
    if (_isOnDisk && _values.empty()) return;
    _values.clear();
    Save();
}
