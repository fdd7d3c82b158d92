#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

template <class T>
const class Type& TypeOf();

// What some documents want otherwise.
struct JsonForm {
    // "$type" names the class of what a std::shared_ptr points at, where that is another than the declared one. Reading
    // makes described records that derive from the declared one, and nothing else.
    bool types = false;
    bool basesFirst = false;  // the members of base classes come before the own ones
    bool anyCase = false;     // members are found without regard to letter case
};

// A JSON text as a tree. Copies of this handle share one tree; whatever is missing reads as null, so that one can walk
// on without asking. Described records turn into JSON and back by themselves:
//     std::string text = Json::Write(record);
//     if (!Json::Read(text, record, &mistake)) ...
class Json {
public:
    Json();  // a new tree that holds null

    // None (and what is wrong) when the text is no JSON, or goes deeper than 64.
    static bool Parse(std::string_view text, Json& to, std::string* mistake = nullptr);
    std::string Print() const;  // compact

    bool IsNull() const;
    bool IsObject() const;
    bool IsList() const;
    bool IsText() const;
    bool ToFlag(bool& flag) const;
    bool ToNumber(double& number) const;
    bool ToWhole(int64_t& number) const;
    std::string Text() const;  // of texts; of everything else as JSON, of null nothing

    bool Has(std::string_view name) const;
    Json operator[](std::string_view name) const;  // null when there is none
    Json operator[](size_t index) const;
    size_t Size() const;
    std::vector<std::string> Names() const;  // of an object, in order

    void SetNull();
    void SetFlag(bool value);
    void SetWhole(int64_t value);
    void SetFraction(double value);
    void SetFraction(float value);
    void SetText(const std::string& value);
    void SetObject();
    void SetList();
    // Adds a value to an object or a list. Fill it before the next one is added.
    Json Add(const std::string& name);
    Json Add();

    template <class T>
    static std::string Write(const T& value, const JsonForm& form = {}) {
        return WriteValue(TypeOf<T>(), &value, form);
    }
    // Members are found by name; unknown ones are ignored, missing ones
    // leave what is there. When the text can't be read, nothing is changed.
    template <class T>
    static bool Read(std::string_view text, T& value, std::string* mistake = nullptr, const JsonForm& form = {}) {
        T read = value;
        if (!ReadValue(text, TypeOf<T>(), &read, mistake, form)) return false;
        value = std::move(read);
        return true;
    }

    const JsonForm& Form() const;

private:
    struct Tree;
    Json(std::shared_ptr<Tree> tree, void* node) : _tree(std::move(tree)), _node(node) {}
    static std::string WriteValue(const Type& type, const void* value, const JsonForm& form);
    static bool ReadValue(
        std::string_view text, const Type& type, void* value, std::string* mistake, const JsonForm& form);
    void* Find(std::string_view name) const;  // none when there is none

    std::shared_ptr<Tree> _tree;
    void* _node;
};
