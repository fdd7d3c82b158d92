#pragma once
#include <utility>
#include <vector>

#include "Engine/Describe/Value.h"
#include "Engine/Time/RunState.h"

// Something that can be changed from outside for one run: `static const Setting<std::string> host("ShopHost", "shop.example");`
// is read like a text, and `./play --set ShopHost=localhost` changes it. One with a line of help is also an option: `./play --shophost localhost`.
class AnySetting {
public:
    // "NAME=VALUE". Other names are those of stored settings. Fails with a sentence when the value does not fit.
    static void Change(const std::string& nameAndValue);
    static std::string Names();
    // Those that are options, with their help.
    static std::vector<std::pair<std::string, std::string>> Options();

protected:
    explicit AnySetting(const char* name, const char* help);
    virtual ~AnySetting() = default;
    virtual void Read(const std::string& text) = 0;

private:
    const char* _help;
};

template <class T>
class Setting final : AnySetting {
public:
    Setting(const char* name, T value, const char* help = "") : AnySetting(name, help), _value(std::move(value)) {}
    operator const T&() const { return _value; }

private:
    void Read(const std::string& text) override { _value = Value(text).As<T>(); }
    T _value;
    RunState _state{_value};
};
