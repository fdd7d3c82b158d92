/*
 * Picks at compile time how a type is written to JSON and read from it, through two chains of if
 * constexpr in which the first fitting branch wins. The order counts: bool is also integral, a
 * string also has begin and value_type, and a table is also a vector. Lists, tables and optionals
 * call the same templates for what they hold; records and shared records go to functions that walk
 * the fields of a Class. A value that does not fit ends in FailJson, which throws.
 */
#pragma once
#include <cmath>
#include <memory>
#include <optional>
#include <typeinfo>
#include <utility>

#include "Engine/Data/Json.h"
#include "Type.h"

// How a T becomes JSON and comes back. A type with a form of its own has WriteJson and ReadJson beside it.

template <class T>
constexpr bool IsOptional = false;
template <class T>
constexpr bool IsOptional<std::optional<T>> = true;
template <class T>
constexpr bool IsTable = false;  // texts to values, in order
template <class T>
constexpr bool IsTable<std::vector<std::pair<std::string, T>>> = true;
template <class T>
constexpr bool IsShared = false;  // a record, or one of a class derived from it
template <class T>
constexpr bool IsShared<std::shared_ptr<T>> = true;

// Declarations are enough here: Class is used only by reference.
class Class;
template <class T>
const Class& ClassOf();
void WriteRecordJson(const Class& record, const void* value, Json& to);
void ReadRecordJson(const Class& record, void* value, const Json& from);
void WriteSharedJson(const Class& declared, const std::type_info& real, const void* value, Json& to);
std::shared_ptr<void> ReadSharedJson(const Class& declared, const Json& from);
[[noreturn]] void FailJson(const Json& from, const std::string& wanted);

template <class T>
const std::type_info& RealType(const T& record) {
    // For a class with virtual functions this is the class of the object itself, so a derived
    // record behind a pointer to its base is recognised. Without any, it is just T.
    return typeid(record);
}

template <class T>
void WriteAsJson(const T& value, Json& to) {
    if constexpr (requires { WriteJson(value, to); }) {
        WriteJson(value, to);
    } else if constexpr (std::same_as<T, bool>) {
        to.SetFlag(value);
    } else if constexpr (std::integral<T> || std::is_enum_v<T>) {
        to.SetWhole(int64_t(value));
    } else if constexpr (std::floating_point<T>) {
        to.SetFraction(value);
    } else if constexpr (std::same_as<T, std::string>) {
        to.SetText(value);
    } else if constexpr (IsOptional<T>) {
        value ? WriteAsJson(*value, to) : to.SetNull();
    } else if constexpr (IsShared<T>) {
        value ? WriteSharedJson(ClassOf<typename T::element_type>(), RealType(*value), value.get(), to) : to.SetNull();
    } else if constexpr (IsTable<T>) {
        to.SetObject();
        for (const auto& [name, entry] : value) {
            Json member = to.Add(name);
            WriteAsJson(entry, member);
        }
    } else if constexpr (requires {
                             typename T::value_type;
                             value.begin();
                         }) {
        to.SetList();
        // Spelled as value_type, since the elements of a std::vector<bool> are proxies: here they
        // become a bool, which has a branch above.
        for (const typename T::value_type& entry : value) {
            Json member = to.Add();
            WriteAsJson(entry, member);
        }
    } else if constexpr (requires { typename T::Described; }) {
        WriteRecordJson(ClassOf<T>(), &value, to);
    } else if constexpr (requires { PrintText(value); }) {
        to.SetText(PrintText(value));
    } else {
        // A type without any form becomes null, and null is read back as T().
        to.SetNull();
    }
}

template <class T>
void ReadFromJson(T& value, const Json& from) {
    double number;
    int64_t whole;
    if constexpr (requires { ReadJson(value, from); }) {
        ReadJson(value, from);
    } else if constexpr (IsOptional<T>) {
        if (from.IsNull()) value.reset();
        else ReadFromJson(value.emplace(), from);
    } else if (from.IsNull()) {
        value = T();
    } else if constexpr (IsShared<T>) {
        value = std::static_pointer_cast<typename T::element_type>(
            ReadSharedJson(ClassOf<typename T::element_type>(), from));
    } else if constexpr (std::same_as<T, bool>) {
        if (!from.ToFlag(value)) FailJson(from, "true or false");
    } else if constexpr (std::integral<T> || std::is_enum_v<T>) {
        using Number =
            typename std::conditional_t<std::is_enum_v<T>, std::underlying_type<T>, std::type_identity<T>>::type;
        // Tried first because a double holds whole numbers exactly only up to 2^53. Otherwise a
        // fraction is cut towards zero, 2.7 to 2; the limit of 2^63 keeps the cast to int64_t
        // defined.
        if (!from.ToWhole(whole)) {
            if (!from.ToNumber(number) || std::abs(number) >= 0x1p63) FailJson(from, "a whole number");
            whole = int64_t(number);
        }
        // For an enumeration the range is that of its underlying type; whether a member has the
        // value is not asked.
        if (!std::in_range<Number>(whole)) FailJson(from, "a number that fits");
        value = T(whole);
    } else if constexpr (std::floating_point<T>) {
        // Tested after the cast to T: 1e300 is finite as a double but not as a float.
        if (!from.ToNumber(number) || !std::isfinite(T(number))) FailJson(from, "a number");
        value = T(number);
    } else if constexpr (std::same_as<T, std::string>) {
        value = from.Text();
    } else if constexpr (IsTable<T>) {
        if (!from.IsObject()) FailJson(from, "an object");
        value.clear();
        for (const std::string& name : from.Names())
            ReadFromJson(value.emplace_back(name, typename T::value_type::second_type()).second, from[name]);
    } else if constexpr (requires { value.emplace_back(); }) {
        if (!from.IsList()) FailJson(from, "a list");
        value.clear();
        for (size_t i = 0; i < from.Size(); i++) {
            // Read into a separate value, since a std::vector<bool> has no element that a bool&
            // could refer to.
            typename T::value_type entry{};
            ReadFromJson(entry, from[i]);
            value.push_back(std::move(entry));
        }
    } else if constexpr (requires { typename T::Described; }) {
        if (!from.IsObject()) FailJson(from, "an object");
        ReadRecordJson(ClassOf<T>(), &value, from);
    } else if constexpr (requires { ReadText(std::string_view(), value); }) {
        ReadText(from.Text(), value);
    } else {
        FailJson(from, "something that can be written as text");
    }
}
