#pragma once
#include <map>
#include <optional>
#include <string>
#include <variant>

#include "Engine/Maths/Vector.h"

// Small values that stay on this machine: the player's options, counters, what must survive a restart. Each change is
// on disk at once, which takes some milliseconds. An entry of another kind than asked for reads as the default. Several
// games on one folder share them: a change touches only its own entries.
class StoredSettings {
public:
    // Of this machine and whoever plays on it: one that others can't read, and a plain one.
    static StoredSettings& Protected();
    static StoredSettings& Plain();
    // Of the account that is open, which is the player's at one server. There he owns, wears and has seen other things
    // than elsewhere, and meets other people: whatever speaks of that stays here. Others can't read it.
    static StoredSettings& Account();

    // The name of the account that is open from now on; empty for none.
    static void OpenAccount(const std::string& name);
    static const std::string& OpenedAccount();

    bool Has(const std::string& key);
    int Get(const std::string& key, int otherwise) { return Find(key, otherwise); }
    float Get(const std::string& key, float otherwise) { return Find(key, otherwise); }
    bool Get(const std::string& key, bool otherwise) { return Find(key, otherwise); }
    Vector2 Get(const std::string& key, Vector2 otherwise) { return Find(key, otherwise); }
    std::string Get(const std::string& key, const std::string& otherwise) { return Find(key, otherwise); }
    std::string Get(const std::string& key, const char* otherwise) { return Find(key, std::string(otherwise)); }

    using Value = std::variant<int, float, bool, std::string, Vector2>;
    void Set(const std::string& key, const Value& value);
    void Set(const std::string& key, const char* value) { Set(key, std::string(value)); }
    // Several at once: either all of them are on the disk or none,
    // whatever happens. None deletes. Answers whether the disk takes them.
    bool Change(const std::map<std::string, std::optional<Value>>& values);
    void Delete(const std::string& key);
    void DeleteAll();
    const std::map<std::string, Value>& All();
    static std::map<std::string, Value> AllOfAccount(const std::string& name);  // which need not be open

    // Lets all stores read this text, as whatever is asked for, until
    // the game sets a value of its own. It is not kept on disk.
    static void Give(const std::string& key, const std::string& text);
    static bool IsGiven(const std::string& key);

    // Reads the files anew: after Files::SetFolder, and in tests as after a restart.
    static void Reload();

private:
    StoredSettings(std::string file, bool isProtected) : _file(std::move(file)), _protected(isProtected) {}

    template <class T>
    T Find(const std::string& key, const T& otherwise) {
        if (T given; ReadGiven(key, given)) return given;
        Load();
        const auto found = _values.find(key);
        const T* value = found == _values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }
    template <class T>
    static bool ReadGiven(const std::string& key, T& value);
    void Load();
    void LoadChanges();
    bool Read(const std::string& bytes);
    bool Save();

    std::string _file;
    bool _protected, _loaded = false;
    bool _isOnDisk = true;  // all of it, as it is now
    std::map<std::string, Value> _values;
    std::string _known;  // the file, as it was read or written last
};
