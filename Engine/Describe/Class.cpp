#include "Class.h"

#include <algorithm>
#include <map>

#include "Describe.h"
#include "Engine/Objects/SceneObject.h"

namespace {
    using Maker = const Class& (*)();
    auto& Entries() {
        static std::multimap<std::string, Maker, std::less<>> entries;
        return entries;
    }

    // "... [T = ItemPerks::Perk]" becomes "ItemPerks.Perk".
    std::string NameFrom(std::string_view signature) {
        const size_t at = signature.rfind("T = ") + 4;
        std::string name(signature.substr(at, signature.size() - at - 1));
        constexpr std::string_view unnamed = "(anonymous namespace)::";
        for (size_t found; (found = name.find(unnamed)) != name.npos;) name.erase(found, unnamed.size());
        for (size_t colons; (colons = name.find("::")) != name.npos;) name.replace(colons, 2, ".");
        return name;
    }

    std::string Listed(const auto& entries) {
        std::string list;
        for (const auto& entry : entries) list += (list.empty() ? "" : ", ") + entry;
        return list;
    }
}

ClassEntry::ClassEntry(const char* signature, Maker describe) { Entries().emplace(NameFrom(signature), describe); }

void NameClass(Class& described, const char* signature) { described.name = NameFrom(signature); }

const Class* Class::Find(std::string_view name) {
    const auto& entries = Entries();
    if (entries.count(name) > 1) throw BadValue("there are several classes called " + std::string(name));
    if (const auto exact = entries.find(name); exact != entries.end()) return &exact->second();
    const Class* found = nullptr;
    for (const auto& [full, describe] : entries) {
        if (!full.ends_with(name) || full.size() == name.size() || full[full.size() - name.size() - 1] != '.') continue;
        if (found) throw BadValue("both " + found->name + " and " + full + " are called " + std::string(name) + "; write the whole name");
        found = &describe();
    }
    return found;
}

const Class* Class::FindType(const char* signature) { return Find(NameFrom(signature)); }

std::vector<const Class*> Class::All() {
    std::vector<const Class*> all;
    for (const auto& [name, describe] : Entries()) all.push_back(&describe());
    return all;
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

const std::vector<const Class::Field*>& Class::AllFields() const {
    if (_all.empty()) {
        for (const Field& field : fields) _all.push_back(&field);
        for (const Class* base : bases) _all.insert(_all.end(), base->AllFields().begin(), base->AllFields().end());
    }
    return _all;
}

bool Class::Is(const Class& other) const {
    return this == &other || std::ranges::any_of(bases, [&](const Class* base) { return base->Is(other); });
}

Value Class::Call(void* owner, std::string_view operation, std::span<const Value> arguments) const {
    const Operation* found = FindOperation(operation);
    if (!found) {
        std::vector<std::string> names;
        for (const Operation& one : operations) names.push_back(one.name);
        throw BadValue(name + " has no operation \"" + std::string(operation) + "\"; it has " + (names.empty() ? "none" : Listed(names)));
    }
    if (found->parameters.size() != arguments.size())
        throw BadValue(name + "." + found->name + " takes " + std::to_string(found->parameters.size()) + " arguments, not " + std::to_string(arguments.size()));
    return found->call(owner, arguments);
}
