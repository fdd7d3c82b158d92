#pragma once
#include "Engine/Describe/Value.h"
#include "Engine/Time/RunState.h"

// Something that can be changed from outside for one run: `static const Setting<std::string> host("ShopHost", "shop.example");`
// is read like a text, and `./play --set ShopHost=localhost` changes it.
class AnySetting {
public:
    // "NAME=VALUE". Other names are those of stored settings. Fails with a sentence when the value does not fit.
    static void Change(const std::string& nameAndValue);
    static std::string Names();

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
