#pragma once
#include "Class.h"
#include "ForEach.h"

// DESCRIBE(Class, (Bases), (public names), (private names)) stands last in a class. The names are fields and operations.
// What stands in the first list can be read and called from outside: by data files, by the driver and by name.
// What stands in the second one can only be set by data files. Copies take over every field that stands in either.
// A header only declares this. Its classes join the program in one file that the build writes, those of a .cpp file right there.
#define DESCRIBE(Self, Bases, Public, ...)                                                                                                                    \
public:                                                                                                                                                       \
    using Described = Self;                                                                                                                                   \
    template <class Builder>                                                                                                                                  \
    static void DescribeTo(Builder& builder) {                                                                                                                \
        FOR_EACH(DESCRIBE_BASE, EXPAND_LIST Bases)                                                                                                            \
        FOR_EACH(DESCRIBE_OPEN, EXPAND_LIST Public)                                                                                                           \
        __VA_OPT__(FOR_EACH(DESCRIBE_CLOSED, EXPAND_LIST __VA_ARGS__))                                                                                        \
        builder.FindSteps([]<class C>(C*, ::Class::Steps& steps) {                                                                                            \
            if constexpr (requires { &C::OnFrame; }) steps.frame = !::IsComponentStep<decltype(&C::OnFrame)>;                                                 \
            if constexpr (requires { &C::OnPhysicsStep; }) steps.physics = !::IsComponentStep<decltype(&C::OnPhysicsStep)>;                                   \
            if constexpr (requires { &C::OnAfterUpdates; }) steps.afterUpdates = !::IsComponentStep<decltype(&C::OnAfterUpdates)>;                            \
        });                                                                                                                                                   \
    }                                                                                                                                                         \
                                                                                                                                                              \
private:                                                                                                                                                      \
    void CheckDescription() const { static_assert(std::same_as<decltype(this), const Self*>, "DESCRIBE(" #Self ", ...) stands in a class of another name"); } \
    DESCRIBE_ENTRY(Self)

#define EXPAND_LIST(...) __VA_ARGS__
#define DESCRIBE_BASE(name) builder.template AddBase<name>();
#define DESCRIBE_OPEN(name) builder.template Add<&Described::name>(#name, true);
#define DESCRIBE_CLOSED(name) builder.template Add<&Described::name>(#name, false);

#define DESCRIBE_NO_ENTRY(Self)
#define DESCRIBE_OWN_ENTRY(Self) static inline const ::ClassEntry describedEntry{::MarkOf<Self>, &::ClassOf<Self>};
#ifdef REGISTERS_CLASSES  // the file that the build writes
#define DESCRIBE_ENTRY DESCRIBE_OWN_ENTRY
#else  // only at include level 0, which is the .cpp file itself
#define DESCRIBE_ENTRY(Self) DESCRIBE_SECOND(DESCRIBE_JOIN(DESCRIBE_AT_LEVEL_, __INCLUDE_LEVEL__), DESCRIBE_NO_ENTRY, )(Self)
#define DESCRIBE_AT_LEVEL_0 , DESCRIBE_OWN_ENTRY
#define DESCRIBE_SECOND(...) DESCRIBE_SECOND_OF(__VA_ARGS__)
#define DESCRIBE_SECOND_OF(first, second, ...) second
#define DESCRIBE_JOIN(a, b) DESCRIBE_JOIN_BOTH(a, b)
#define DESCRIBE_JOIN_BOTH(a, b) a##b
#endif

// DESCRIBE_ENUM(GunType, (Gun, Shotgun)) stands behind an enumeration, or behind the class that it belongs to.
#define DESCRIBE_ENUM(Enum, Members)                                                        \
    inline const ::EnumMembers& MembersOf(Enum) {                                           \
        using enum Enum;                                                                    \
        static const ::EnumMembers members{FOR_EACH(DESCRIBE_MEMBER, EXPAND_LIST Members)}; \
        return members;                                                                     \
    }
#define DESCRIBE_MEMBER(name) {#name, int64_t(name)},

// Steps are private: a class can only look at its own ones, and at those that it has from Component. Where it can't look, a base has the step.
template <class M>
constexpr bool IsComponentStep = std::same_as<M, void (Component::*)()>;

// Gathers what DESCRIBE lists.
template <class Self>
class ClassBuilder {
public:
    explicit ClassBuilder(Class& described) : _class(described) {}

    template <class Base>
    void AddBase() {
        static_assert(std::is_base_of_v<Base, Self>, "DESCRIBE names a base that the class does not derive from");
        static_assert(!std::is_base_of_v<Component, Self> || std::is_base_of_v<Component, Base>, "DESCRIBE names only the component among the bases");
        if constexpr (Record<Base>) _class.bases.push_back(&ClassOf<Base>());
    }

    template <auto Member>
    void Add(const char* name, bool open) {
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
    void AddMember(const char* name, bool open, T C::*) {
        if constexpr (!std::is_function_v<T>)
            _class.fields.push_back(
                {name, &TypeOf<std::remove_const_t<T>>(), [](void* owner) -> void* { return const_cast<std::remove_const_t<T>*>(&(Owner(owner).*Member)); }, open});
        else AddOperation<Member>(name, Member);
    }
    template <auto Member, class T>
    void AddMember(const char* name, bool open, T*) {
        if constexpr (!std::is_function_v<T>)
            _class.fields.push_back({name, &TypeOf<std::remove_const_t<T>>(), [](void*) -> void* { return const_cast<std::remove_const_t<T>*>(Member); }, open});
        else AddStatic<Member>(name, Member);
    }

    template <auto Member, class R, class C, class... A>
    void AddOperation(const char* name, R (C::*)(A...)) {
        AddCall<R, A...>(name, [](void* owner, auto... arguments) -> R { return (Owner(owner).*Member)(std::move(arguments)...); });
    }
    template <auto Member, class R, class C, class... A>
    void AddOperation(const char* name, R (C::*)(A...) const) {
        AddCall<R, A...>(name, [](void* owner, auto... arguments) -> R { return (Owner(owner).*Member)(std::move(arguments)...); });
    }
    template <auto Member, class R, class... A>
    void AddStatic(const char* name, R (*)(A...)) {
        AddCall<R, A...>(name, [](void*, auto... arguments) -> R { return Member(std::move(arguments)...); });
    }

    template <class R, class... A, class Call>
    void AddCall(const char* name, Call) {
        using Result = std::decay_t<R>;
        const Type* result = nullptr;
        if constexpr (!std::is_void_v<R>) result = &TypeOf<Result>();
        _class.operations.push_back({name, {&TypeOf<std::decay_t<A>>()...}, result, [](void* owner, std::span<const Value> arguments) -> Value {
                                         return [&]<size_t... I>(std::index_sequence<I...>) -> Value {
                                             if constexpr (std::is_void_v<R>) {
                                                 Call()(owner, arguments[I].template As<std::decay_t<A>>()...);
                                                 return {};
                                             } else {
                                                 return Value(Result(Call()(owner, arguments[I].template As<std::decay_t<A>>()...)));
                                             }
                                         }(std::index_sequence_for<A...>());
                                     }});
    }

    Class& _class;
};

template <class T>
const Class& ClassOf() {
    static const Class& described = []() -> const Class& {
        Class& made = *new Class;
        made.name = MarkOf<T>.Name();
        made.type = &typeid(T);
        if constexpr (std::is_base_of_v<Component, T>) {
            if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) made.make = []() -> Component* { return new T; };
        } else if constexpr (std::is_default_constructible_v<T> && std::is_copy_constructible_v<T>) {
            made.makeRecord = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
        }
        if constexpr (std::is_polymorphic_v<T> && !std::same_as<T, SceneObject>) made.cast = [](Component* component) -> void* { return dynamic_cast<T*>(component); };
        ClassBuilder<T> builder(made);
        T::DescribeTo(builder);
        if constexpr (requires { T::NameInJson(std::string()); }) made.nameInJson = [](const std::string& field) -> std::string { return T::NameInJson(field); };
        return made;
    }();
    return described;
}
