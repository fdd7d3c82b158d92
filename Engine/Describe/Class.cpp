/*
 * Holds the table of classes that have joined the program and builds their descriptions.
 * ClassEntry objects fill the table with functions, not descriptions; the first lookup that calls
 * such a function leads to Class::Make, which keeps the result for good. Lookups by name, mark or
 * type_info all rest on this table. Calls by name then find the operation, own ones before those
 * of the bases, and check the count of arguments before they run it.
 */
#include "Class.h"

#include <algorithm>
#include <map>
#include <typeindex>

#include "Describe.h"
#include "Engine/Objects/SceneObject.h"

namespace {
    using Describe = const Class& (*)();
    struct Entry {
        Describe describe;
        std::string name;
        bool isLocal;  // to one file, such as the classes of a test; others come before it
    };
    // Static inside a function, so that the map exists as soon as the first ClassEntry needs it,
    // in whatever order the files' statics are constructed.
    auto& Entries() {
        static std::map<const TypeMark*, Entry> entries;
        return entries;
    }

    std::string Listed(const auto& entries) {
        std::string list;
        for (const auto& entry : entries) list += (list.empty() ? "" : ", ") + entry;
        return list;
    }
}

ClassEntry::ClassEntry(const TypeMark& type, Describe describe) {
    const bool isLocal = std::string_view(type.signature).find("(anonymous") != std::string_view::npos;
    Entries()[&type] = {describe, type.Name(), isLocal};
}

const Class& Class::Make(const TypeMark& mark, const std::type_info& type, void (*describe)(Class&)) {
    Class& made = *new Class;  // for as long as the program runs
    made.name = mark.Name();
    made.type = &type;
    // Has to add every field before the next step: _all keeps pointers into the vector, and one
    // more push_back could move its elements.
    describe(made);
    // Now, and not when somebody first asks: that may be several threads at once.
    for (const Field& field : made.fields) made._all.push_back(&field);
    // A base is described in full before it is pushed to bases, so its _all already holds the
    // fields of its own bases.
    for (const Class* base : made.bases) made._all.insert(made._all.end(), base->_all.begin(), base->_all.end());
    return made;
}
void Class::AddField(const char* name, TypeFunction* type, void* (*address)(void*), bool open) {
    fields.push_back({name, &type(), address, open});
}
void Class::AddOperation(const char* name, std::initializer_list<TypeFunction*> parameters, TypeFunction* result,
    Value (*call)(void*, std::span<const Value>)) {
    Operation& made = operations.emplace_back(Operation{name, {}, result ? &result() : nullptr, call});
    for (TypeFunction* const type : parameters) made.parameters.push_back(&type());
}

const Class* Class::Find(std::string_view name) {
    static std::map<std::string, const Class*, std::less<>> known;
    if (const auto before = known.find(name); before != known.end()) return before->second;

    // With the dot, "Perk" fits "ItemPerks.Perk" but not "SuperPerk".
    const std::string ending = "." + std::string(name);
    int best = -1;
    bool isClear = true;
    const Class* found = nullptr;
    for (const auto& [type, entry] : Entries()) {
        if (entry.name != name && !entry.name.ends_with(ending)) continue;
        // A whole name counts 2, and a class that is not local to one file counts 1. An exact
        // local match (2) thus beats a mere ending elsewhere (1). Two classes of the same best
        // rank make the name unclear, until a higher rank comes along.
        const int rank = 2 * (entry.name == name) + !entry.isLocal;
        if (rank < best) continue;
        isClear = rank > best;
        best = rank;
        found = &entry.describe();
    }
    if (!isClear) throw BadValue("several classes are called " + std::string(name) + "; write the whole name");
    // Only a hit is remembered; an unknown name is searched for again next time.
    return found ? known[std::string(name)] = found : nullptr;
}

const Class* Class::FindType(const TypeMark& type) {
    const auto found = Entries().find(&type);
    return found == Entries().end() ? nullptr : &found->second.describe();
}

const Class& Class::Of(const TypeMark& type) {
    if (const Class* const found = FindType(type)) return *found;
    throw std::logic_error(
        type.Name() + " has not joined the program: its header stands in no folder whose classes the build registers");
}

const Class* Class::FindType(const std::type_info& type) {
    // Filled once, at the first call, which describes every class in the table. A class that
    // joined later would not be found here.
    static const auto known = [] {
        std::map<std::type_index, const Class*> all;
        for (const auto& [mark, entry] : Entries()) all[*entry.describe().type] = &entry.describe();
        return all;
    }();
    const auto found = known.find(type);
    return found == known.end() ? nullptr : found->second;
}

const Class::Field* Class::FindField(std::string_view wanted) const {
    const auto own = std::ranges::find(fields, wanted, &Field::name);
    if (own != fields.end()) return &*own;
    for (const Class* base : bases)
        if (const Field* found = base->FindField(wanted)) return found;
    return nullptr;
}

const Class::Operation* Class::FindOperation(std::string_view wanted) const {
    const auto own = std::ranges::find(operations, wanted, &Operation::name);
    if (own != operations.end()) return &*own;
    for (const Class* base : bases)
        if (const Operation* found = base->FindOperation(wanted)) return found;
    return nullptr;
}

const std::vector<const Class::Field*>& Class::AllFields() const { return _all; }

bool Class::Is(const Class& other) const {
    return this == &other || std::ranges::any_of(bases, [&](const Class* base) { return base->Is(other); });
}

Value Class::Call(void* owner, std::string_view operation, std::span<const Value> arguments) const {
    const Operation* found = FindOperation(operation);
    if (!found) {
        std::vector<std::string> names;
        for (const Operation& one : operations) names.push_back(one.name);
        throw BadValue(name + " has no operation \"" + std::string(operation) + "\"; it has " +
            (names.empty() ? "none" : Listed(names)));
    }
    return found->Call(owner, arguments);
}

Value Class::Operation::Call(void* owner, std::span<const Value> arguments) const {
    // Only the count is compared here. Whether each value fits its parameter comes out in As,
    // inside the generated call.
    if (parameters.size() == arguments.size()) return call(owner, arguments);
    std::vector<std::string> types;
    for (const Type* parameter : parameters) types.push_back(parameter->Name());
    std::string wanted = "no arguments";
    if (!types.empty()) wanted = "these arguments, also those with defaults: " + Listed(types);
    throw BadValue(name + " takes " + wanted + "; it was given " + std::to_string(arguments.size()));
}
