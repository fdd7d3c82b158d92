/*
 * Turns values into text and JSON and back, from single numbers up to whole records and links
 * between scene objects. ReadText and PrintText handle single values; ReadFields and the record
 * functions walk the fields of a Class and leave each one to its Type, which gets the field's
 * address. A link is a path that FindTarget follows from the place it was written at, after which
 * CastTarget picks the object or component of the wanted type. What cannot be read throws BadValue
 * with a sentence.
 */
#include "Type.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>
#include <pugixml.hpp>

#include "Describe.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Maths/Color.h"
#include "Engine/Objects/SceneObject.h"

template const Type& TypeOf<bool>();
template const Type& TypeOf<int>();
template const Type& TypeOf<float>();
template const Type& TypeOf<std::string>();
template const Type& TypeOf<Vector3>();

namespace {
    std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

    // Cuts off everything up to and including the space, so control characters too. The cast keeps
    // bytes above 127, as in UTF-8, from counting as negative and being cut as well.
    std::string_view Trimmed(std::string_view text) {
        while (!text.empty() && (unsigned char)text.front() <= ' ') text.remove_prefix(1);
        while (!text.empty() && (unsigned char)text.back() <= ' ') text.remove_suffix(1);
        return text;
    }

    // Wants exactly N numbers: with too few, end is 0 before the loop is through; with too many,
    // something is left in rest. For N = 2, "1" fails in the second round and "1 2 3" after the
    // loop.
    template <size_t N>
    std::array<float, N> ReadNumbers(std::string_view text, const char* meaning) {
        std::array<float, N> numbers{};
        std::string_view rest = Trimmed(text);
        for (float& number : numbers) {
            const size_t end = std::min(rest.find_first_of(" \t\n"), rest.size());
            if (!end) throw BadValue(Quoted(text) + " is not " + meaning);
            ReadText(rest.substr(0, end), number);
            rest = Trimmed(rest.substr(end));
        }
        if (!rest.empty()) throw BadValue(Quoted(text) + " is not " + meaning);
        return numbers;
    }

    // A plus before a digit says nothing.
    std::string_view WithoutPlus(std::string_view number) {
        // std::from_chars takes no plus, so it is skipped: substr starts at true, which is 1. In
        // "+-5" it stays, so that the text fails instead of reading as -5.
        return number.substr(number.starts_with('+') && !number.starts_with("+-"));
    }

    bool SameWithoutCase(std::string_view a, std::string_view b) {
        const auto small = [](char letter) { return std::tolower((unsigned char)letter); };
        return std::ranges::equal(a, b, {}, small, small);
    }
}

void ReadText(std::string_view text, bool& value) {
    text = Trimmed(text);
    if (SameWithoutCase(text, "true") || text == "1") value = true;
    else if (SameWithoutCase(text, "false") || text == "0") value = false;
    else throw BadValue(Quoted(text) + " is neither true nor false");
}

void ReadText(std::string_view text, double& value) {
    std::string digits(Trimmed(text));
    // Commas count as separators of thousands: "1,200.5" is 1200.5, and "1,5" is 15.
    std::erase(digits, ',');
    const char* const beyond = digits.data() + digits.size();
    const auto [end, error] = std::from_chars(WithoutPlus(digits).data(), beyond, value);
    // The whole text has to be used up, so "12x" fails. from_chars also understands "inf" and
    // "nan", which isfinite turns away.
    if (error != std::errc() || end != beyond || !std::isfinite(value))
        throw BadValue(Quoted(text) + " is not a number");
}

void ReadText(std::string_view text, float& value) {
    double exact;
    ReadText(text, exact);
    if (std::abs(exact) > std::numeric_limits<float>::max()) throw BadValue(Quoted(text) + " is too large a number");
    value = float(exact);
}

void ReadText(std::string_view text, std::string& value) { value = text; }

// Both bounds are allowed values. No commas or fractions here: "1,200" and "12.0" fail, and so
// does what an int64_t can't hold, before the bounds are looked at.
int64_t ReadWhole(std::string_view text, int64_t lowest, int64_t highest) {
    const std::string_view digits = WithoutPlus(Trimmed(text));
    int64_t value;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    if (error != std::errc() || end != digits.data() + digits.size())
        throw BadValue(Quoted(text) + " is not a whole number");
    if (value < lowest || value > highest)
        throw BadValue(Quoted(text) + " is not between " + std::to_string(lowest) + " and " + std::to_string(highest));
    return value;
}

int64_t CutWhole(double number) {
    if (std::isfinite(number) && std::abs(number) >= 0x1p63)
        throw BadValue(PrintText(number) + " is too large for a whole number");
    return ToWhole<int64_t>(number);
}

static constexpr const char* Blanks = " \t\r\n";
// Moves text past the word it hands out: say "hello there" now gives the three words say, hello
// there and now. The result tells the end from an empty word, as "" gives true. A quote that is
// never closed reaches to the end of the text.
bool TakeWord(std::string_view& text, std::string& word) {
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    if (text.empty()) return false;
    const bool isQuoted = text[0] == '"';
    text.remove_prefix(isQuoted);
    const size_t end = std::min(text.find_first_of(isQuoted ? "\"" : Blanks), text.size());
    word = text.substr(0, end);
    text.remove_prefix(std::min(end + isQuoted, text.size()));
    return true;
}
std::string QuoteWord(const std::string& word) {
    return word.empty() || word.find_first_of(Blanks) != word.npos ? Quoted(word) : word;
}

void ReadText(std::string_view text, Vector2& value) {
    const auto [x, y] = ReadNumbers<2>(text, "two numbers, such as \"1 2\"");
    value = {x, y};
}
void ReadText(std::string_view text, Vector3& value) {
    const auto [x, y, z] = ReadNumbers<3>(text, "three numbers, such as \"0 1.5 2\"");
    value = {x, y, z};
}
void ReadText(std::string_view text, Quaternion& value) {
    const auto [x, y, z] = ReadNumbers<3>(text, "a turn in degrees about x, y and z, such as \"0 90 0\"");
    value = Quaternion::Euler(x, y, z);
}

void ReadText(std::string_view text, Color& value) {
    std::string digits(Trimmed(text));
    // From the back, so that an insertion moves only digits already doubled, and down to index 1,
    // which spares the #: "#fa0", "#fa00", "#faa00", "#ffaa00".
    if (digits.size() == 4 || digits.size() == 5)  // one digit a part: "#fa0" is "#ffaa00"
        for (size_t i = digits.size(); i-- > 1;) digits.insert(i, 1, digits[i]);
    uint32_t bits = 0;
    const bool whole = digits.size() == 9;
    if (digits.starts_with('#') && (digits.size() == 7 || whole)) {
        const auto [end, error] = std::from_chars(digits.data() + 1, digits.data() + digits.size(), bits, 16);
        if (error == std::errc() && end == digits.data() + digits.size()) {
            // Six digits mean opaque: e2762f becomes e2762fff, so that the shifts below fit both
            // lengths.
            if (!whole) bits = bits << 8 | 255;
            value = {float(bits >> 24) / 255, float(bits >> 16 & 255) / 255, float(bits >> 8 & 255) / 255,
                float(bits & 255) / 255};
            return;
        }
    }
    throw BadValue(Quoted(text) + " is not a color, such as \"#e2762f\"");
}

std::string PrintText(bool value) { return value ? "True" : "False"; }
// As short as it can be and read back as the same number. What a whole
// number can say has all of its digits, so that those can read it too.
template <class Number>
static std::string PrintNumber(Number value) {
    char text[32];
    char* const beyond = text + sizeof text;
    // The shortest form of 100000 is "1e+05", which ReadWhole would refuse, so whole numbers are
    // written in fixed form. Below 2^63 they have at most 19 digits and a sign, which fits into
    // text.
    const bool isWhole = std::abs(value) < 0x1p63 && value == std::trunc(value);
    if (isWhole) return {text, std::to_chars(text, beyond, value, std::chars_format::fixed).ptr};
    return {text, std::to_chars(text, beyond, value).ptr};
}
std::string PrintText(double value) { return PrintNumber(value); }
std::string PrintText(float value) { return PrintNumber(value); }
std::string PrintText(const std::string& value) { return value; }
std::string PrintText(const Vector2& value) { return PrintText(value.x) + " " + PrintText(value.y); }
std::string PrintText(const Vector3& value) {
    return PrintText(value.x) + " " + PrintText(value.y) + " " + PrintText(value.z);
}
std::string PrintText(const Quaternion& value) { return PrintText(value.EulerAngles()); }
std::string PrintText(const Color& value) {
    std::string text = "#";
    for (float part : {value.r, value.g, value.b, value.a}) {
        // Rounds to the nearest: 0.5 gives 127.5 + 0.5 = 128, written 80. Clamping keeps the
        // result within 0 to 255 and thereby both digits within the table.
        const int byte = int(Clamp01(part) * 255 + 0.5f);
        for (int digit : {byte >> 4, byte & 15}) text += "0123456789ABCDEF"[digit];
    }
    return text;
}

// Takes the next name off a list as DESCRIBE_ENUM spells it: "(Gun, Shotgun)" gives Gun and leaves
// ", Shotgun)". With just ")" left it gives an empty name. The text must not be empty, since npos
// is no valid prefix.
std::string_view TakeName(std::string_view& names) {
    names.remove_prefix(names.find_first_not_of("(, "));
    const std::string_view name = names.substr(0, names.find_first_of(",)"));
    names.remove_prefix(name.size());
    return name;
}

int64_t ReadMember(std::string_view text, const EnumMembers& members) {
    const std::string_view name = Trimmed(text);
    for (const EnumMember& member : members)
        if (SameWithoutCase(member.name, name)) return member.value;
    // A number is taken even when no member has it, so that what PrintMember writes for such a
    // value can be read again.
    if (!name.empty() && (name[0] == '-' || (name[0] >= '0' && name[0] <= '9')))
        return ReadWhole(name, INT64_MIN, INT64_MAX);

    std::string all;
    for (const EnumMember& member : members) all += (all.empty() ? "" : ", ") + std::string(member.name);
    throw BadValue(Quoted(text) + " is none of " + all);
}

std::string PrintMember(int64_t value, const EnumMembers& members) {
    const auto member = std::ranges::find(members, value, &EnumMember::value);
    return member == members.end() ? std::to_string(value) : std::string(member->name);
}

void Type::ReadElement(void* value, const pugi::xml_node& element, const LinkPlace& place) const {
    const pugi::xml_attribute written = element.attribute("value");
    Read(value, written ? written.value() : element.child_value(), place);
}

// ---------------------------------------------------------------- links

void* CastTarget(Referable& whole, const TypeMark& type, Referable*& found) {
    // One of the two has to succeed: what is no object is used as a component below without
    // another test. found receives the object or component that the returned pointer belongs to.
    auto* object = dynamic_cast<SceneObject*>(&whole);
    auto* component = dynamic_cast<Component*>(&whole);
    if (&type == &MarkOf<SceneObject>) {
        found = object ? object : component->Object().Get();
        // Cast to the very type before it turns into void*, since whoever gets the pointer can
        // only cast back to that type, and the bases of one object may have different addresses.
        return static_cast<SceneObject*>(found);
    }
    if (&type == &MarkOf<Component>) {
        found = component;
        if (object && !object->Components().empty()) found = object->Components().front();
        return static_cast<Component*>(found);
    }

    const Class* wanted = Class::FindType(type);
    if (!wanted || !wanted->cast) return nullptr;
    // A component that fits is taken itself; otherwise the components of its object are tried in
    // order, and the first that fits wins.
    if (!object) {
        if (void* cast = wanted->cast(component)) {
            found = component;
            return cast;
        }
        object = component->Object().Get();
    }
    for (Component* one : object->Components())
        if (void* cast = wanted->cast(one)) {
            found = one;
            return cast;
        }
    return nullptr;
}

// A path may begin with a name that stands further down: "volume"
// leads to the object of that name, wherever it is below.
static Ref<SceneObject> FindBelow(const SceneObject& from, std::string_view path) {
    // Tried here before going down, so that a nearer match on the same branch wins. Below,
    // children are searched one after the other, each to its full depth.
    if (const Ref<SceneObject> found = from.Child(path)) return found;
    if (path.starts_with('.')) return {};
    for (int i = 0; i < from.ChildCount(); i++)
        if (const Ref<SceneObject> found = FindBelow(*from.Child(i), path)) return found;
    return {};
}

// Gives two results: target is the pointer in the wanted type, and the returned one is the object
// or component it belongs to. An empty path returns null and leaves target untouched.
Referable* FindTarget(std::string_view path, const TypeMark& type, const LinkPlace& place, void*& target) {
    if (path.empty()) return nullptr;
    if (!place.object) throw BadValue(Quoted(path) + " is a link, which only data files can have");
    // A leading slash starts at place.top: "/a" looks for a from there, and "/" alone leaves below
    // empty and means the top object itself.
    const bool fromTop = path.starts_with('/');
    SceneObject* const from = fromTop ? place.top : place.object;
    const std::string_view below = fromTop ? path.substr(1) : path;
    const Ref<SceneObject> object = below.empty() ? Ref<SceneObject>(from) : FindBelow(*from, below);
    if (!object) throw BadValue("there is no object " + Quoted(path) + " below " + from->Name());

    Referable* found = nullptr;
    target = CastTarget(*object, type, found);
    if (!target) throw BadValue("the object " + Quoted(path) + " has no " + type.Name());
    return found;
}

std::string PrintTarget(Referable* whole) {
    if (const auto* object = dynamic_cast<SceneObject*>(whole)) return object->Name();
    if (const auto* component = dynamic_cast<Component*>(whole)) return component->Object()->Name();
    return {};
}

// ---------------------------------------------------------------- components and records

static std::string FieldNames(const Class& described) {
    std::string names;
    for (const Class::Field* field : described.AllFields()) names += (names.empty() ? "" : ", ") + field->name;
    return names.empty() ? "none" : names;
}

static const Class::Field& FieldOf(const Class& described, std::string_view name) {
    if (const Class::Field* field = described.FindField(name)) return *field;
    throw BadValue(described.name + " has no field " + Quoted(name) + "; it has " + FieldNames(described));
}

// A field with a setter is set through it, so that the setter can refuse what does not fit.
void ReadField(
    const Class& described, void* owner, const std::string& name, std::string_view text, const LinkPlace& place) {
    // For "speed" this is "SetSpeed". FindOperation also looks in the bases, and since the setter
    // comes first, a name with a setter but no field works as well.
    const std::string setter = "Set" + std::string(1, char(std::toupper((unsigned char)name[0]))) + name.substr(1);
    const Class::Operation* operation = described.FindOperation(setter);
    if (operation && operation->parameters.size() == 1) {
        const Value value = operation->parameters[0]->Spelled(text, place);
        operation->call(owner, {&value, 1});
        return;
    }
    const Class::Field& field = FieldOf(described, name);
    field.type->Read(field.address(owner), text, place);
}

void ReadFields(const Class& described, void* owner, const pugi::xml_node& element, const LinkPlace& place) {
    // With a file at hand, each attribute and element goes through its Try together with its
    // place; without one, an exception leaves ReadFields at the first failure.
    const auto attempt = [&](const auto& at, const auto& deed) {
        if (place.file) place.file->Try(at, deed);
        else deed();
    };
    for (const pugi::xml_attribute& attribute : element.attributes())
        attempt(attribute, [&] { ReadField(described, owner, attribute.name(), attribute.value(), place); });
    for (const pugi::xml_node& child : element.children()) {
        if (child.type() != pugi::node_element) continue;
        attempt(child, [&] {
            // Elements go straight to the field, without a look for a setter, so they need a field
            // of that name.
            const Class::Field& field = FieldOf(described, child.name());
            field.type->ReadElement(field.address(owner), child, place);
        });
    }
}

bool IsFirstOfItsName(const pugi::xml_node& element) { return !element.previous_sibling(element.name()); }

void FollowRecord(const Class& record, void* value) {
    for (const Class::Field* field : record.AllFields()) field->type->FollowCopy(field->address(value));
}

std::string PrintRecord(const Class& record, const void* value) {
    std::string text;
    for (const Class::Field* field : record.AllFields())
        text += (text.empty() ? "" : " ") + field->name + "=" +
            field->type->Print(field->address(const_cast<void*>(value)));
    return text;
}

void FailNoText(const Type& type) { throw BadValue("a " + type.Name() + " can't be written as text"); }
void FailConversion(const Value& from, const Type& to) {
    throw BadValue("a " + (from.IsNone() ? "missing value" : from.Kind()->Name()) + " is no " + to.Name());
}

// ---------------------------------------------------------------- JSON

// A record can give its members and itself other names there, or leave members out, with a static `NameInJson(name)`.
static std::string NameInJson(const Class& record, const std::string& name) {
    return record.nameInJson ? record.nameInJson(name) : name;
}

// Adds the own fields of part, and those of its bases before or after them, as the form asks.
// record stays the class that is written, so its nameInJson also decides about fields of bases.
// value stays the same pointer too: in a record, a described base has to begin where the record
// begins.
static void AddMembers(const Class& part, const Class& record, const void* value, Json& to) {
    const auto addBases = [&] {
        for (const Class* base : part.bases) AddMembers(*base, record, value, to);
    };
    if (to.Form().basesFirst) addBases();
    for (const Class::Field& field : part.fields) {
        const std::string name = NameInJson(record, field.name);
        if (name.empty()) continue;
        Json member = to.Add(name);
        field.type->WriteJson(field.address(const_cast<void*>(value)), member);
    }
    if (!to.Form().basesFirst) addBases();
}

void WriteRecordJson(const Class& record, const void* value, Json& to) {
    to.SetObject();
    AddMembers(record, record, value, to);
}

// Goes by the fields, not by what the JSON has: unknown members are passed over, and a field
// without a member keeps its value.
void ReadRecordJson(const Class& record, void* value, const Json& from) {
    for (const Class::Field* field : record.AllFields()) {
        const std::string name = NameInJson(record, field->name);
        if (!name.empty() && from.Has(name)) field->type->ReadJson(field->address(value), from[name]);
    }
}

void WriteSharedJson(const Class& declared, const std::type_info& real, const void* value, Json& to) {
    const Class* record = Class::FindType(real);
    if (!record) record = &declared;
    to.SetObject();
    if (to.Form().types && record != &declared) to.Add("$type").SetText(NameInJson(*record, record->name));
    AddMembers(*record, *record, value, to);
}

std::shared_ptr<void> ReadSharedJson(const Class& declared, const Json& from) {
    if (!from.IsObject()) FailJson(from, "an object");
    const Class* record = &declared;
    if (from.Form().types && from.Has("$type")) {
        const std::string name = from["$type"].Text();
        record = Class::Find(name.substr(0, name.find(',')));  // some name a module behind it
        // ReadFromJson casts the result to the declared class without a test, so another class
        // must not get past here.
        if (!record || !record->Is(declared)) FailJson(from["$type"], "a kind of " + declared.name);
    }
    // Components, and classes that can't be default-constructed or copied, have no makeRecord.
    if (!record->makeRecord) FailJson(from, "a " + record->name + " that can be made");
    std::shared_ptr<void> made = record->makeRecord();
    ReadRecordJson(*record, made.get(), from);
    return made;
}

void FailJson(const Json& from, const std::string& wanted) {
    throw BadValue(from.Print().substr(0, 40) + " is not " + wanted);
}

void WriteJson(const Vector3& value, Json& to) {
    to.Add("x").SetFraction(value.x);
    to.Add("y").SetFraction(value.y);
    to.Add("z").SetFraction(value.z);
}
void ReadJson(Vector3& value, const Json& from) {
    // An axis without a number keeps its old value; nothing fails here.
    for (const auto& [name, axis] : {std::pair{"x", &value.x}, {"y", &value.y}, {"z", &value.z}})
        if (double number; from[name].ToNumber(number)) *axis = float(number);
}
