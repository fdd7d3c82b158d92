#pragma once
#include <concepts>
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Objects/Ref.h"

class Class;
class DataFile;
class Value;
class Json;
class SceneObject;
struct Vector2;
struct Vector3;
struct Quaternion;
struct Color;
namespace pugi {
    class xml_node;
}

// A value that does not fit; the text tells the writer of the data or the call what to do instead.
struct BadValue : std::runtime_error {
    using runtime_error::runtime_error;
};

// How texts become values and back. A type of your own can be a field of a class once it has this pair beside it.
void ReadText(std::string_view text, bool& value);
void ReadText(std::string_view text, double& value);
void ReadText(std::string_view text, float& value);
void ReadText(std::string_view text, std::string& value);
void ReadText(std::string_view text, Vector2& value);
void ReadText(std::string_view text, Vector3& value);
void WriteJson(const Vector3& value, Json& to);  // {"x":1.0,"y":2.0,"z":3.0}
void ReadJson(Vector3& value, const Json& from);
void ReadText(std::string_view text, Quaternion& value);
void ReadText(std::string_view text, Color& value);
int64_t ReadWhole(std::string_view text, int64_t lowest, int64_t highest);
int64_t CutWhole(double number);  // without its fraction; infinity and what is not a number are 0
// Lists are words with blanks between them. Quotes hold together what has blanks itself: `"0 1 2" "3 4 5"`.
bool TakeWord(std::string_view& text, std::string& word);  // the next one; false when there is none
std::string QuoteWord(const std::string& word);
std::string PrintText(bool value);
std::string PrintText(double value);
std::string PrintText(float value);
std::string PrintText(const std::string& value);
std::string PrintText(const Vector2& value);
std::string PrintText(const Vector3& value);
std::string PrintText(const Quaternion& value);
std::string PrintText(const Color& value);

// The members of an enumeration, in the order in which they were described.
struct EnumMember {
    std::string_view name;
    int64_t value;
};
using EnumMembers = std::vector<EnumMember>;
std::string_view TakeName(std::string_view& names);  // the next one of "(Gun, Shotgun)"
template <class Enum>
EnumMembers ListMembers(std::string_view names, std::initializer_list<Enum> values) {
    EnumMembers members;
    for (const Enum value : values) members.push_back({TakeName(names), int64_t(value)});
    return members;
}
// By name without regard to case, or as a number.
int64_t ReadMember(std::string_view text, const EnumMembers& members);
std::string PrintMember(int64_t value, const EnumMembers& members);

// Where the links of a data file are looked up: paths lead from the object that they are written in.
struct LinkPlace {
    SceneObject* object = nullptr;
    SceneObject* top = nullptr;      // of the file
    const DataFile* file = nullptr;  // told of mistakes
};

// What the copy of a tree needs to know: links to something inside it lead to its twin in the copy.
class Copying {
public:
    template <class T>
    static Ref<T> Follow(const Ref<T>& link) {
        Referable* whole = link.Whole();
        if (!whole || !whole->_twin) return link;
        const auto shift = reinterpret_cast<char*>(whole->_twin) - reinterpret_cast<char*>(whole);
        return {reinterpret_cast<T*>(reinterpret_cast<char*>(link.Get()) + shift), *whole->_twin};
    }
    static void SetTwin(Referable& original, Referable* twin) { original._twin = twin; }
    static Referable* Twin(const Referable& original) { return original._twin; }
};

// What the engine knows of a C++ type: how its values are read from data, printed, copied and handed over.
class Type {
public:
    virtual ~Type() = default;

    virtual std::string Name() const = 0;
    virtual void Read(void* value, std::string_view text, const LinkPlace& place) const = 0;
    virtual std::string Print(const void* value) const = 0;
    virtual void Copy(void* to, const void* from) const = 0;
    virtual Value Get(const void* value) const = 0;
    virtual void Set(void* value, const Value& from) const = 0;
    // The value that a text in a data file spells.
    virtual Value Spelled(std::string_view text, const LinkPlace& place) const = 0;

    // Lists take an entry from each child element of their name; records read its attributes.
    virtual void ReadElement(void* value, const pugi::xml_node& element, const LinkPlace& place) const;
    // Makes links inside a copied value lead to the copy.
    virtual void FollowCopy(void*) const {}
    // A number for numbers, flags and enumerations; a whole one for those that have no fraction.
    virtual bool ToNumber(const void*, double&) const { return false; }
    virtual bool ToWhole(const void*, int64_t&) const { return false; }
    // As a part of a JSON text.
    virtual void WriteJson(const void* value, Json& to) const = 0;
    virtual void ReadJson(void* value, const Json& from) const = 0;
    // Where a reference points, none for everything else.
    virtual Referable* Target(const void*) const { return nullptr; }
};

template <class T>
const Type& TypeOf();
