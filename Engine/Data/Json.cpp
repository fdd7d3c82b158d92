/*
 * Keeps a JSON text as a tree of nlohmann nodes and hands out handles into it. Parsing runs
 * through an event reader that puts each value straight into its place. A handle is a shared
 * pointer to the whole tree and a raw pointer to one node, so the tree lives as long as a handle
 * to it does. Failed lookups lead to a null node outside the tree. Typed reading and writing let
 * the described type walk the same handles, and the form kept in the tree travels with them.
 */
#include "Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "Engine/Describe/Type.h"
#include "Engine/Text/Text.h"

namespace {
    // The members of an object in their order. In a large one each is
    // found by its name at once; the library compares it with all others.
    template <class Name, class Content, class Less = std::less<Name>,
        class Allocator = std::allocator<std::pair<const Name, Content>>>
    class Members : public nlohmann::ordered_map<Name, Content, Less, Allocator> {
    public:
        using List = nlohmann::ordered_map<Name, Content, Less, Allocator>;
        using List::List;
        using typename List::iterator;

        // Positions are stored rather than iterators, because the vector beneath moves its
        // elements as it grows.
        iterator find(std::string_view name) {
            if (_places.empty()) return std::ranges::find(*this, name, &List::value_type::first);
            const auto place = _places.find(std::string(name));
            return place == _places.end() ? this->end() : this->begin() + place->second;
        }
        template <class Key>
        std::pair<iterator, bool> emplace(Key&& name, Content&& content) {
            // A known name keeps its content and comes back with false; the caller overwrites it
            // through the iterator if it wants to.
            if (const iterator known = find(name); known != this->end()) return {known, false};
            List::Container::emplace_back(std::forward<Key>(name), std::move(content));
            // The 17th member finds an empty index, so the loop runs from 0 to 16 and enters them
            // all. At the 18th it starts at 17 and enters just the new one.
            if (this->size() > few)
                for (size_t i = _places.size(); i < this->size(); i++)
                    _places.emplace((*this).begin()[ptrdiff_t(i)].first, i);
            return {std::prev(this->end()), true};
        }

    private:
        static constexpr size_t few = 16;
        std::unordered_map<Name, size_t> _places;  // of large objects only
    };
    using Node = nlohmann::basic_json<Members>;

    constexpr size_t Deepest = 64;

    // Makes the tree while the text is read.
    class Reader : public nlohmann::json_sax<Node> {
    public:
        explicit Reader(Node& top) : _top(top) {}

        bool null() override { return Put(nullptr); }
        bool boolean(bool value) override { return Put(value); }
        bool number_integer(int64_t value) override { return Put(value); }
        bool number_unsigned(uint64_t value) override { return Put(value); }
        bool number_float(double value, const std::string&) override { return Put(value); }
        bool string(std::string& value) override { return Put(std::move(value)); }
        // JSON text has no binary values; the library raises this event for its binary formats.
        bool binary(Node::binary_t&) override { return false; }
        bool start_object(size_t) override { return Open(Node::object()); }
        bool start_array(size_t) override { return Open(Node::array()); }
        // The member is made before its value arrives, so that Put can write through _next. A name
        // that comes twice gives the same node again, so {"a":1,"a":2} ends up with 2.
        bool key(std::string& name) override {
            _next = &(*_open.back())[name];
            return true;
        }
        bool end_object() override { return Close(); }
        bool end_array() override { return Close(); }
        // Parse doesn't look at what sax_parse returns, so a failure has to leave as an exception.
        bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override {
            throw BadValue(error.what());
        }

    private:
        // With nothing open the value becomes the top, in a list it gets a new last element, and
        // in an object it fills the member that key() has just prepared.
        bool Put(Node value) {
            if (_open.empty()) _next = &_top;
            else if (_open.back()->is_array()) _next = &_open.back()->emplace_back();
            *_next = std::move(value);
            return true;
        }
        bool Open(Node value) {
            // 64 containers may be open at once, and plain values may still stand in the
            // innermost; the 65th start fails.
            if (_open.size() == Deepest) throw BadValue("it goes deeper than 64");
            Put(std::move(value));
            // Put left _next at the stored container. Its address holds while it is open, since
            // its parents don't grow until it is closed.
            _open.push_back(_next);
            return true;
        }
        bool Close() {
            _open.pop_back();
            return true;
        }

        Node& _top;
        Node* _next = nullptr;  // where the next value goes
        std::vector<Node*> _open;
    };
}

// The form lies beside the nodes, so that handles made while walking see the same one.
struct Json::Tree {
    Node top;
    JsonForm form;
};

static Node& At(void* node) { return *static_cast<Node*>(node); }
// Set to null at each call, because someone may have written through an earlier handle to it. Each
// thread has its own, so such writes don't meet.
static Node& Nothing() {
    static thread_local Node nothing;
    return nothing = nullptr;
}

Json::Json() : _tree(std::make_shared<Tree>()), _node(&_tree->top) {}

// Reads into a new tree, so a failure leaves `to` as it was. Success points `to` at that tree;
// other handles to its former one keep theirs.
bool Json::Parse(std::string_view text, Json& to, std::string* mistake) {
    Json read;
    try {
        Reader reader(read._tree->top);
        Node::sax_parse(text, &reader);
    } catch (const std::exception& error) {
        if (mistake) *mistake = error.what();
        return false;
    }
    to = read;
    return true;
}

// Bytes that are not UTF-8 are printed as the replacement character; the library's default would
// throw.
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
// Whole numbers count as well and are converted to double, which is exact up to 2^53.
bool Json::ToNumber(double& number) const {
    if (!At(_node).is_number()) return false;
    number = At(_node).get<double>();
    return std::isfinite(number);
}
bool Json::ToWhole(int64_t& number) const {
    // The parser keeps non-negative whole numbers unsigned, so 9223372036854775808 would turn
    // negative in the conversion and is refused. 2.0 is a fraction to the library and is refused
    // too.
    if (!At(_node).is_number_integer() || (At(_node).is_number_unsigned() && At(_node).get<uint64_t>() > INT64_MAX))
        return false;
    number = At(_node).get<int64_t>();
    return true;
}
std::string Json::Text() const { return IsText() ? At(_node).get_ref<const std::string&>() : IsNull() ? "" : Print(); }

// The exact name goes first even with anyCase. Only when it is absent are all members compared,
// and the first similar one counts.
void* Json::Find(std::string_view name) const {
    if (!IsObject()) return nullptr;
    auto& members = At(_node).get_ref<Node::object_t&>();
    const auto exact = members.find(name);
    if (exact != members.end()) return &exact->second;
    if (!_tree->form.anyCase) return nullptr;
    const auto isSimilar = [&](const auto& member) { return ::Text::EqualsIgnoringCase(member.first, name); };
    const auto similar = std::ranges::find_if(members, isSimilar);
    return similar == members.end() ? nullptr : &similar->second;
}

bool Json::Has(std::string_view name) const { return Find(name); }
Json Json::operator[](std::string_view name) const {
    void* const found = Find(name);
    return {_tree, found ? found : &Nothing()};
}
Json Json::operator[](size_t index) const {
    // Without the check on the size the library would lengthen the list with nulls up to the
    // index, so that reading changed the tree.
    return {_tree, IsList() && index < Size() ? &At(_node)[index] : &Nothing()};
}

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
    // 0.1f widened to a double would print as 0.10000000149011612. Its shortest digits are "0.1",
    // and the double read from them prints just so.
    std::from_chars(digits, std::to_chars(digits, digits + sizeof digits, value).ptr, shortest);
    SetFraction(shortest);
}
void Json::SetText(const std::string& value) { At(_node) = value; }
void Json::SetObject() { At(_node) = Node::object(); }
void Json::SetList() { At(_node) = Node::array(); }

// Whatever is no object yet is replaced by an empty one. A name that is already there gives its
// present node.
Json Json::Add(const std::string& name) {
    if (!IsObject()) SetObject();
    return {_tree, &At(_node)[name]};
}
Json Json::Add() {
    if (!IsList()) SetList();
    // The elements lie in a vector that may move when it grows, and a handle to an earlier element
    // would then point at its old place.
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

// The value may be half filled when this fails; Read therefore passes a copy.
bool Json::ReadValue(std::string_view text, const Type& type, void* value, std::string* mistake, const JsonForm& form) {
    Json tree;
    if (!Parse(text, tree, mistake)) return false;
    // Only after Parse, which replaces the tree by one with the default form.
    tree._tree->form = form;
    try {
        type.ReadJson(value, tree);
        return true;
    } catch (const std::exception& error) {
        if (mistake) *mistake = error.what();
        return false;
    }
}
