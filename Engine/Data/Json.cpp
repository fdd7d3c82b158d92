#include "Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "Engine/Describe/Type.h"
#include "Engine/Text/Text.h"

using Node = nlohmann::ordered_json;

static constexpr int Deepest = 64;

struct Json::Tree {
    Node top;
    JsonForm form;
};

static Node& At(void* node) { return *static_cast<Node*>(node); }
static Node& Nothing() {
    static thread_local Node nothing;
    return nothing = nullptr;
}

Json::Json() : _tree(std::make_shared<Tree>()), _node(&_tree->top) {}

bool Json::Parse(std::string_view text, Json& to, std::string* mistake) {
    Json read;
    try {
        read._tree->top = Node::parse(text, [](int depth, Node::parse_event_t, Node&) { return depth <= Deepest ? true : throw BadValue("it goes deeper than 64"); });
    } catch (const std::exception& error) {
        if (mistake) *mistake = error.what();
        return false;
    }
    to = read;
    return true;
}

std::string Json::Print() const { return At(_node).dump(-1, ' ', false, Node::error_handler_t::replace); }

bool Json::IsNull() const { return At(_node).is_null(); }
bool Json::IsObject() const { return At(_node).is_object(); }
bool Json::IsList() const { return At(_node).is_array(); }
bool Json::IsText() const { return At(_node).is_string(); }

bool Json::ToFlag(bool& flag) const {
    if (!At(_node).is_boolean()) return false;
    flag = At(_node).get<bool>();
    return true;
}
bool Json::ToNumber(double& number) const {
    if (!At(_node).is_number()) return false;
    number = At(_node).get<double>();
    return std::isfinite(number);
}
bool Json::ToWhole(int64_t& number) const {
    if (!At(_node).is_number_integer() || (At(_node).is_number_unsigned() && At(_node).get<uint64_t>() > INT64_MAX)) return false;
    number = At(_node).get<int64_t>();
    return true;
}
std::string Json::Text() const { return IsText() ? At(_node).get_ref<const std::string&>() : IsNull() ? "" : Print(); }

void* Json::Find(std::string_view name) const {
    if (!IsObject()) return nullptr;
    auto& members = At(_node).get_ref<Node::object_t&>();
    const auto exact = std::ranges::find(members, name, &Node::object_t::value_type::first);
    if (exact != members.end()) return &exact->second;
    if (!_tree->form.anyCase) return nullptr;
    const auto similar = std::ranges::find_if(members, [&](const auto& member) { return ::Text::EqualsIgnoringCase(member.first, name); });
    return similar == members.end() ? nullptr : &similar->second;
}

bool Json::Has(std::string_view name) const { return Find(name); }
Json Json::operator[](std::string_view name) const {
    void* const found = Find(name);
    return {_tree, found ? found : &Nothing()};
}
Json Json::operator[](size_t index) const { return {_tree, IsList() && index < Size() ? &At(_node)[index] : &Nothing()}; }

size_t Json::Size() const { return IsObject() || IsList() ? At(_node).size() : 0; }
std::vector<std::string> Json::Names() const {
    std::vector<std::string> names;
    if (IsObject())
        for (const auto& [name, value] : At(_node).items()) names.push_back(name);
    return names;
}

void Json::SetNull() { At(_node) = nullptr; }
void Json::SetFlag(bool value) { At(_node) = value; }
void Json::SetWhole(int64_t value) { At(_node) = value; }
void Json::SetFraction(double value) { At(_node) = value; }
// As short as it can be without becoming another float.
void Json::SetFraction(float value) {
    char digits[32];
    double shortest = value;
    std::from_chars(digits, std::to_chars(digits, digits + sizeof digits, value).ptr, shortest);
    SetFraction(shortest);
}
void Json::SetText(const std::string& value) { At(_node) = value; }
void Json::SetObject() { At(_node) = Node::object(); }
void Json::SetList() { At(_node) = Node::array(); }

Json Json::Add(const std::string& name) {
    if (!IsObject()) SetObject();
    return {_tree, &At(_node)[name]};
}
Json Json::Add() {
    if (!IsList()) SetList();
    At(_node).push_back(nullptr);
    return {_tree, &At(_node).back()};
}

const JsonForm& Json::Form() const { return _tree->form; }

std::string Json::WriteValue(const Type& type, const void* value, const JsonForm& form) {
    Json tree;
    tree._tree->form = form;
    type.WriteJson(value, tree);
    return tree.Print();
}

bool Json::ReadValue(std::string_view text, const Type& type, void* value, std::string* mistake, const JsonForm& form) {
    Json tree;
    if (!Parse(text, tree, mistake)) return false;
    tree._tree->form = form;
    try {
        type.ReadJson(value, tree);
        return true;
    } catch (const std::exception& error) {
        if (mistake) *mistake = error.what();
        return false;
    }
}
