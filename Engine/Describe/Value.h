#pragma once
#include <memory>

#include "Type.h"

// A value of any kind, for calls by name and parameters: none, flag, number, text, enumeration, object, callback, list.
// Numbers turn into each other, everything reads as text, and texts read as whatever they spell.
class Value {
public:
    using List = std::vector<Value>;

    Value() = default;
    template <class T>
        requires(!std::same_as<T, Value> && !std::same_as<T, const char*>)
    Value(T content) : _type(&TypeOf<T>()), _content(std::make_shared<const T>(std::move(content))) {}
    Value(const char* text) : Value(std::string(text)) {}

    bool IsNone() const { return !_type; }
    std::string Text() const { return _type ? _type->Print(_content.get()) : std::string(); }
    bool ToNumber(double& number) const { return _type && _type->ToNumber(_content.get(), number); }
    bool ToWhole(int64_t& number) const { return _type && _type->ToWhole(_content.get(), number); }

    // Fails with a sentence when the value can't be read that way. None reads as the default of T.
    template <class T>
    T As() const {
        if constexpr (std::same_as<T, Value>) {
            return *this;
        } else {
            if (_type == &TypeOf<T>()) return *static_cast<const T*>(_content.get());
            T value{};
            if (_type) TypeOf<T>().Set(&value, *this);
            return value;
        }
    }

    const Type* Kind() const { return _type; }
    // The object or component that the value points at, if it does.
    Referable* Target() const { return _type ? _type->Target(_content.get()) : nullptr; }

private:
    const Type* _type = nullptr;
    std::shared_ptr<const void> _content;
};

#include "TypeFor.h"
