#pragma once
#include "Class.h"
#include "ForEach.h"

// DESCRIBE(Class, (Bases), (public names), (private names)) stands last in a class and names fields and operations.
// What stands in the first list can be read and called from outside: by data files, by the driver and by name.
// What stands in the second one can only be set by data files. Copies take over every field that stands in either.
// A header only declares this: its classes join the program in a file that the build writes. Those of a .cpp file join
// it right there.
#define DESCRIBE(Self, Bases, Public, ...)                                                                            \
public:                                                                                                               \
    using Described = Self;                                                                                           \
    template <class Builder>                                                                                          \
    static void DescribeTo(Builder& builder) {                                                                        \
        FOR_EACH(DESCRIBE_BASE, EXPAND_LIST Bases)                                                                    \
        FOR_EACH(DESCRIBE_OPEN, EXPAND_LIST Public)                                                                   \
        __VA_OPT__(FOR_EACH(DESCRIBE_CLOSED, EXPAND_LIST __VA_ARGS__))                                                \
        builder.FindSteps([]<class C>(C*, ::Class::Steps& steps) {                                                    \
            if constexpr (requires { &C::OnFrame; }) steps.frame = !::IsComponentStep<decltype(&C::OnFrame)>;         \
            if constexpr (requires { &C::OnPhysicsStep; })                                                            \
                steps.physics = !::IsComponentStep<decltype(&C::OnPhysicsStep)>;                                      \
            if constexpr (requires { &C::OnAfterUpdates; })                                                           \
                steps.afterUpdates = !::IsComponentStep<decltype(&C::OnAfterUpdates)>;                                \
        });                                                                                                           \
    }                                                                                                                 \
                                                                                                                      \
private:                                                                                                              \
    void CheckDescription() const {                                                                                   \
        static_assert(                                                                                                \
            std::same_as<decltype(this), const Self*>, "DESCRIBE(" #Self ", ...) stands in a class of another name"); \
    }                                                                                                                 \
    static inline const ::OwnEntry<Self, __INCLUDE_LEVEL__ == 0 || REGISTERS_CLASSES(__FILE__)> describedEntry{};

#define EXPAND_LIST(...) __VA_ARGS__
#define DESCRIBE_BASE(name) builder.template AddBase<name>();
#define DESCRIBE_OPEN(name) builder.template Add<&Described::name>(#name, true);
#define DESCRIBE_CLOSED(name) builder.template Add<&Described::name>(#name, false);

#ifndef REGISTERS_CLASSES  // of this header? The files that the build writes answer it
#define REGISTERS_CLASSES(header) false
#endif

// DESCRIBE_ENUM(GunType, (Gun, Shotgun)) stands behind an enumeration, or behind the class that it belongs to.
#define DESCRIBE_ENUM(Enum, Members)                                                              \
    inline const ::EnumMembers& MembersOf(Enum) {                                                 \
        using enum Enum;                                                                          \
        static const auto members = ::ListMembers<Enum>(TEXT_OF(Members), {EXPAND_LIST Members}); \
        return members;                                                                           \
    }
#define TEXT_OF(...) #__VA_ARGS__  // with what macros among them stand for, as KEYS does

// Steps are private: a class can only look at its own ones, and at those
// that it has from Component. Where it can't look, a base has the step.
template <class M>
constexpr bool IsComponentStep = std::same_as<M, void (Component::*)()>;

// Gathers what DESCRIBE lists. There are thousands of members: what
// isn't particular to one is left to Class, so that it is compiled once.
template <class Self>
class ClassBuilder {
public:
    explicit ClassBuilder(Class& described) : _class(described) {}

    template <class Base>
    void AddBase() {
        static_assert(std::is_base_of_v<Base, Self>, "DESCRIBE names a base that the class does not derive from");
        static_assert(!std::is_base_of_v<Component, Self> || std::is_base_of_v<Component, Base>,
            "DESCRIBE names only the component among the bases");
        if constexpr (Record<Base>) _class.bases.push_back(&ClassOf<Base>());
    }

    template <auto Member>
    [[gnu::always_inline]] void Add(const char* name, bool open) {
        AddMember<Member>(name, open, Member);
    }

    template <class Find>
    void FindSteps(Find find) {
        if constexpr (std::is_base_of_v<Component, Self>) find(static_cast<Self*>(nullptr), _class.steps);
    }

private:
    static Self& Owner(void* owner) {
        if constexpr (std::is_base_of_v<Component, Self>) return *static_cast<Self*>(static_cast<Component*>(owner));
        else return *static_cast<Self*>(owner);
    }

    template <auto Member, class T, class C>
    [[gnu::always_inline]] void AddMember(const char* name, bool open, T C::*) {
        if constexpr (std::is_function_v<T>) AddOperation<Member>(name, Member);
        else _class.AddField(name, &TypeOf<std::remove_const_t<T>>, &AddressOf<Member>, open);
    }
    template <auto Member, class T>
    [[gnu::always_inline]] void AddMember(const char* name, bool open, T*) {
        if constexpr (std::is_function_v<T>) AddOperation<Member>(name, Member);
        else _class.AddField(name, &TypeOf<std::remove_const_t<T>>, &AddressOf<Member>, open);
    }
    template <auto Member>
    static void* AddressOf([[maybe_unused]] void* owner) {
        if constexpr (std::is_member_pointer_v<decltype(Member)>)
            return const_cast<void*>(static_cast<const void*>(&(Owner(owner).*Member)));
        else return const_cast<void*>(static_cast<const void*>(Member));
    }

    template <auto Member, class R, class C, class... A>
    [[gnu::always_inline]] void AddOperation(const char* name, R (C::*)(A...)) {
        AddCall<Member, R, std::decay_t<A>...>(name);
    }
    template <auto Member, class R, class C, class... A>
    [[gnu::always_inline]] void AddOperation(const char* name, R (C::*)(A...) const) {
        AddCall<Member, R, std::decay_t<A>...>(name);
    }
    template <auto Member, class R, class... A>
    [[gnu::always_inline]] void AddOperation(const char* name, R (*)(A...)) {
        AddCall<Member, R, std::decay_t<A>...>(name);
    }

    template <auto Member, class R, class... A>
    [[gnu::always_inline]] void AddCall(const char* name) {
        Class::TypeFunction* result = nullptr;
        if constexpr (!std::is_void_v<R>) result = &TypeOf<std::decay_t<R>>;
        _class.AddOperation(name, {&TypeOf<A>...}, result, [](void* owner, std::span<const Value> arguments) {
            return Call<Member, R, A...>(owner, arguments, std::index_sequence_for<A...>());
        });
    }
    template <auto Member, class R, class... A, size_t... I>
    static Value Call(
        [[maybe_unused]] void* owner, [[maybe_unused]] std::span<const Value> arguments, std::index_sequence<I...>) {
        const auto call = [&]() -> R {
            if constexpr (std::is_member_pointer_v<decltype(Member)>)
                return (Owner(owner).*Member)(arguments[I].template As<A>()...);
            else return Member(arguments[I].template As<A>()...);
        };
        if constexpr (std::is_void_v<R>) {
            call();
            return Value();
        } else {
            return Value(std::decay_t<R>(call()));
        }
    }

    Class& _class;
};

template <class T>
void DescribeAs(Class& made) {
    if constexpr (std::is_base_of_v<Component, T>) {
        if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
            made.make = []() -> Component* { return new T; };
    } else if constexpr (std::is_default_constructible_v<T> && std::is_copy_constructible_v<T>) {
        made.makeRecord = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    }
    if constexpr (std::is_polymorphic_v<T> && !std::same_as<T, SceneObject>)
        made.cast = [](Component* component) -> void* { return dynamic_cast<T*>(component); };
    ClassBuilder<T> builder(made);
    T::DescribeTo(builder);
    if constexpr (requires { T::NameInJson(std::string()); })
        made.nameInJson = [](const std::string& field) -> std::string { return T::NameInJson(field); };
}
template <class T>
const Class& Described() {
    static const Class& described = Class::Make(MarkOf<T>, typeid(T), &DescribeAs<T>);
    return described;
}
template <class T>
constexpr bool IsOfTemplate = false;
template <template <class...> class Any, class... A>
constexpr bool IsOfTemplate<Any<A...>> = true;

// Components are described where they join the program, and only there. Those of a template join it nowhere.
template <class T>
const Class& ClassOf() {
    if constexpr (std::is_base_of_v<Component, T> && !IsOfTemplate<T>) {
        static const Class& known = Class::Of(MarkOf<T>);
        return known;
    } else {
        return Described<T>();
    }
}

// By which a class joins the program, where it does.
template <class T, bool isHere>
struct OwnEntry {
    constexpr OwnEntry() {}
};
template <class T>
struct OwnEntry<T, true> : ClassEntry {
    OwnEntry() : ClassEntry(MarkOf<T>, &Described<T>) {}
};
