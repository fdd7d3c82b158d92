#pragma once
#include <memory>
#include <span>
#include <typeinfo>

#include "Value.h"

class Component;

// What a class tells about itself with DESCRIBE. Data files, the driver, calls by name and the content check read it.
class Class {
public:
    struct Field {
        std::string name;
        const Type* type;
        void* (*address)(void* owner);
        bool open;  // listed among the public names
    };
    struct Operation {
        std::string name;
        std::vector<const Type*> parameters;
        const Type* result;  // none when it returns nothing
        Value (*call)(void* owner, std::span<const Value> arguments);

        // Fails with a sentence when the arguments do not fit. What code
        // may leave out, since it has a default, is wanted here too.
        Value Call(void* owner, std::span<const Value> arguments) const;
    };
    // Which of the repeated steps the class has; others are never called.
    struct Steps {
        bool frame = true, physics = true, afterUpdates = true;
    };

    std::string name;
    const std::type_info* type = nullptr;
    std::vector<const Class*> bases;
    std::vector<Field> fields;  // own ones, in declared order
    std::vector<Operation> operations;
    Steps steps;
    std::string (*nameInJson)(const std::string& field) = nullptr;  // only where it differs; empty leaves the field out
    // None for records and for classes that only others derive from.
    Component* (*make)() = nullptr;
    std::shared_ptr<void> (*makeRecord)() = nullptr;
    void* (*cast)(Component*) = nullptr;  // to this class or interface, none when the component has another

    // By its name, with its namespaces ("ItemPerks.Perk") or, where
    // that is clear, without. None when no such class is described.
    static const Class* Find(std::string_view name);
    static const Class* FindType(const TypeMark& type);
    static const Class& Of(const TypeMark& type);  // one that must be there
    static const Class* FindType(const std::type_info& type);

    // Own ones first, then those of the bases.
    const Field* FindField(std::string_view name) const;
    const Operation* FindOperation(std::string_view name) const;
    const std::vector<const Field*>& AllFields() const;
    bool Is(const Class& other) const;

    // Fails with a sentence when the name is unknown or the arguments do not fit.
    Value Call(void* owner, std::string_view operation, std::span<const Value> arguments) const;

    // For DESCRIBE.
    using TypeFunction = const Type&();
    static const Class& Make(const TypeMark& mark, const std::type_info& type, void (*describe)(Class&));
    void AddField(const char* name, TypeFunction* type, void* (*address)(void*), bool open);
    void AddOperation(const char* name, std::initializer_list<TypeFunction*> parameters, TypeFunction* result,
        Value (*call)(void*, std::span<const Value>));

private:
    mutable std::vector<const Field*> _all;
};

// Registers a class before main begins; it is described when someone first asks.
class ClassEntry {
public:
    ClassEntry(const TypeMark& type, const Class& (*describe)());
};
