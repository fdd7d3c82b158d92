#pragma once
#include <string>
#include <utility>
#include <vector>

#include "Engine/Describe/Value.h"
#include "Engine/Time/RunState.h"

// Something that can be changed from outside for one run:
//     static const Setting<std::string> host("ShopHost", "shop.example");
// is read like a text, and `./play --set ShopHost=localhost` changes it, or `./play --shophost localhost`.
// Docs/options.txt has a line for each.
class AnySetting {
public:
    // "NAME=VALUE", also of what the player can set. Fails with a
    // sentence when there is no such setting, or the value does not fit.
    static void Change(const std::string& nameAndValue);
    static std::vector<std::string> Names();

protected:
    explicit AnySetting(const char* name);
    virtual ~AnySetting() = default;
    virtual void Read(const std::string& text) = 0;
};

template <class T>
class Setting final : AnySetting {
public:
    Setting(const char* name, T value) : AnySetting(name), _value(std::move(value)) {}
    operator const T&() const { return _value; }

private:
    void Read(const std::string& text) override { _value = Value(text).As<T>(); }
    T _value;
    RunState _state{_value};
};
