/*
 * Tells at compile time what a T is and turns that into the behaviour of Type. The concepts sort T
 * into number, enumeration, link, list, record or type with a text of its own, and each method
 * walks a chain of such cases in which the first match wins, so the order of the branches matters.
 * Text from data comes in through Read and ReadElement, values from calls through Set, and copies
 * pass through Copy and then FollowCopy. Lists hand each entry to TypeOf of the entry type, so
 * nested types need no code of their own.
 */
#pragma once
#include <type_traits>

#include "Engine/Maths/Numbers.h"
#include "JsonFor.h"
#include "Value.h"

// The one implementation of Type: what a T can do follows from what stands beside it.

template <class T>
constexpr bool IsList = false;
// Only std::vector counts as a list; other containers fall through to the later branches.
template <class T>
constexpr bool IsList<std::vector<T>> = true;
template <class T>
constexpr bool IsRef = false;
template <class T>
constexpr bool IsRef<Ref<T>> = true;

// Flags are kept out although C++ counts bool as integral: they are read as words, and a number
// given to them is only tested against zero.
template <class T>
concept Whole = std::integral<T> && !std::same_as<T, bool>;
template <class T>
concept Enumeration = std::is_enum_v<T> && requires(T value) { MembersOf(value); };
template <class T>
concept Record = requires { typename T::Described; };
// The overload must be declared before TypeFor is first used for the type, or the type counts as
// having no text.
template <class T>
concept Readable = requires(std::string_view text, T& value) { ReadText(text, value); };
template <class T>
concept Printable = requires(const T& value) { PrintText(value); };

// What lies behind the link that a text spells: the object at that path, or its component of the named class.
Referable* FindTarget(std::string_view path, const TypeMark& type, const LinkPlace& place, void*& target);
// The same for something that is already at hand, such as the argument of a call.
void* CastTarget(Referable& whole, const TypeMark& type, Referable*& found);
std::string PrintTarget(Referable* whole);

// Sets the fields of a component or a record from the attributes and children of its element.
void ReadFields(const Class& described, void* owner, const pugi::xml_node& element, const LinkPlace& place);
void ReadField(
    const Class& described, void* owner, const std::string& name, std::string_view text, const LinkPlace& place);
bool IsFirstOfItsName(const pugi::xml_node& element);
void FollowRecord(const Class& record, void* value);
std::string PrintRecord(const Class& record, const void* value);
template <class T>
const Class& ClassOf();

// Because these two never return, branches that end in them need no value, as in Spelled.
[[noreturn]] void FailNoText(const Type& type);
[[noreturn]] void FailConversion(const Value& from, const Type& to);

// Holds no state. The void pointers are cast without a check, so the caller must pass the address
// of a live T.
template <class T>
class TypeFor final : public Type {
public:
    void WriteJson(const void* value, Json& to) const override { WriteAsJson(*static_cast<const T*>(value), to); }
    void ReadJson(void* value, const Json& from) const override { ReadFromJson(*static_cast<T*>(value), from); }

    std::string Name() const override { return MarkOf<T>.Name(); }

    void Read(void* to, std::string_view text, const LinkPlace& place) const override {
        T& value = *static_cast<T*>(to);
        if constexpr (std::same_as<T, bool> || std::floating_point<T>) {
            ReadText(text, value);
        } else if constexpr (Whole<T>) {
            // The upper end is compared as uint64_t and cut to what int64_t holds: a uint8_t takes
            // 0 to 255, a uint64_t only 0 to INT64_MAX.
            value = T(ReadWhole(text, int64_t(std::numeric_limits<T>::min()),
                int64_t(std::min<uint64_t>(std::numeric_limits<T>::max(), INT64_MAX))));
        } else if constexpr (Enumeration<T>) {
            value = Checked(ReadMember(text, MembersOf(value)));
        } else if constexpr (IsRef<T>) {
            void* target = nullptr;
            Referable* whole = FindTarget(text, MarkOf<std::remove_pointer_t<decltype(value.Get())>>, place, target);
            // A link keeps two things, the typed pointer to the target and the whole that it
            // belongs to. When nothing is found it becomes empty.
            value = whole ? T(static_cast<decltype(value.Get())>(target), *whole) : T();
        } else if constexpr (IsList<T>) {
            ReadEntries(value, text, place);
        } else if constexpr (Readable<T>) {
            ReadText(text, value);
        } else {
            FailNoText(*this);
        }
    }

    void ReadElement(void* to, const pugi::xml_node& element, const LinkPlace& place) const override {
        if constexpr (IsList<T>) {
            // What a template has in the list already is replaced as a whole.
            T& list = *static_cast<T*>(to);
            // Runs once per child element, so only the first may clear. With two entries from a
            // template and three elements, the first leaves one entry and the others bring it to
            // three.
            if (IsFirstOfItsName(element)) list.clear();
            typename T::value_type entry{};
            TypeOf<typename T::value_type>().ReadElement(&entry, element, place);
            list.push_back(std::move(entry));
        } else if constexpr (Record<T>) {
            ReadFields(ClassOf<T>(), to, element, place);
        } else if constexpr (requires(T& value) { ReadElementOf(value, element, place); }) {
            ReadElementOf(*static_cast<T*>(to), element, place);
        } else {
            Type::ReadElement(to, element, place);
        }
    }

    std::string Print(const void* from) const override {
        const T& value = *static_cast<const T*>(from);
        // Has to come before Printable: an int converts equally well to bool, float and double, so
        // PrintText would be ambiguous for it.
        if constexpr (Whole<T>) {
            return std::to_string(value);
        } else if constexpr (Enumeration<T>) {
            return PrintMember(int64_t(value), MembersOf(value));
        } else if constexpr (IsRef<T>) {
            return PrintTarget(value.Whole());
        } else if constexpr (IsList<T>) {
            std::string text;
            // The quotes keep entries with blanks together, so that ReadEntries can split the text
            // again: two vectors become "0 1 2" "3 4 5".
            for (const typename T::value_type& entry : value)
                text += (text.empty() ? "" : " ") + QuoteWord(TypeOf<typename T::value_type>().Print(&entry));
            return text;
        } else if constexpr (Printable<T>) {
            return PrintText(value);
        } else if constexpr (Record<T>) {
            return PrintRecord(ClassOf<T>(), from);
        } else {
            return "(" + Name() + ")";
        }
    }

    void Copy(void* to, const void* from) const override {
        if constexpr (std::is_copy_assignable_v<T>) {
            *static_cast<T*>(to) = *static_cast<const T*>(from);
            // The assignment alone leaves links pointing into the original. Twins must be set
            // before this; without them the links stay as they are.
            FollowCopy(to);
        }
    }

    void FollowCopy(void* copied) const override {
        if constexpr (IsRef<T>) {
            T& link = *static_cast<T*>(copied);
            link = Copying::Follow(link);
        } else if constexpr (IsList<T>) {
            // Numbers and texts hold no links, so the walk is spared. The test also keeps out
            // std::vector<bool>, whose entries can't be bound to auto&.
            if constexpr (!std::is_arithmetic_v<typename T::value_type> &&
                !std::same_as<typename T::value_type, std::string>)
                for (auto& entry : *static_cast<T*>(copied)) TypeOf<typename T::value_type>().FollowCopy(&entry);
        } else if constexpr (requires(T& value) { FollowLinks(value); }) {
            FollowLinks(*static_cast<T*>(copied));
        } else if constexpr (Record<T>) {
            FollowRecord(ClassOf<T>(), copied);
        }
    }

    Value Get(const void* value) const override {
        if constexpr (std::is_copy_constructible_v<T>) return Value(*static_cast<const T*>(value));
        else return {};
    }

    Value Spelled(std::string_view text, const LinkPlace& place) const override {
        // A field that takes any value keeps the text as it stands: "5" stays a text here, while
        // for an int it becomes the number 5.
        if constexpr (std::same_as<T, Value>) {
            return std::string(text);
        } else if constexpr (std::is_copy_constructible_v<T> && std::is_default_constructible_v<T>) {
            T value{};
            Read(&value, text, place);
            return Value(std::move(value));
        } else {
            FailNoText(*this);
        }
    }

    void Set(void* to, const Value& from) const override {
        T& value = *static_cast<T*>(to);
        double number = 0;
        int64_t whole = 0;
        if constexpr (std::same_as<T, std::string>) {
            value = from.Text();
        } else if constexpr (IsRef<T>) {
            Referable* found = nullptr;
            Referable* given = from.Target();
            void* target =
                given ? CastTarget(*given, MarkOf<std::remove_pointer_t<decltype(value.Get())>>, found) : nullptr;
            // None and an empty text clear the link. Any other value without a fitting target is
            // refused, even a text that spells a path, since there is no place here to look it up
            // from.
            if (!target && !from.IsNone() && !from.Text().empty()) FailConversion(from, *this);
            value = target ? T(static_cast<decltype(value.Get())>(target), *found) : T();
        } else if constexpr (std::same_as<T, bool>) {
            // Any number but 0 is true, so 0.5 is too. Only what has no number is read as a word.
            if (from.ToNumber(number)) value = number != 0;
            else ReadText(from.Text(), value);
        } else if constexpr (std::floating_point<T>) {
            if (from.ToNumber(number)) value = T(number);
            else ReadText(from.Text(), value);
        } else if constexpr (Whole<T> || Enumeration<T>) {
            // Whole numbers are tried first because a double holds them exactly only up to 2^53. A
            // fraction is cut, so 3.9 becomes 3, and the result must still fit T.
            if (from.ToWhole(whole)) value = Checked(whole);
            else if (from.ToNumber(number)) value = Checked(CutWhole(number));
            else Read(to, from.Text(), {});
        } else if constexpr (std::is_copy_assignable_v<T>) {
            // The test must stay in front of As, which calls Set again for any other kind and
            // would never come to an end.
            if (from.Kind() == this) value = from.As<T>();
            else if (IsList<T> || Readable<T>) Read(to, from.Text(), {});
            else FailConversion(from, *this);
        } else {
            FailConversion(from, *this);
        }
    }

    bool ToNumber(const void* value, double& number) const override {
        // Flags count as numbers too, true as 1 and false as 0.
        if constexpr (std::is_arithmetic_v<T> || Enumeration<T>) {
            number = double(*static_cast<const T*>(value));
            return true;
        } else {
            return false;
        }
    }

    bool ToWhole(const void* value, int64_t& number) const override {
        // Floating point types answer false, which sends Set on to ToNumber and CutWhole.
        if constexpr (std::is_integral_v<T> || Enumeration<T>) {
            number = int64_t(*static_cast<const T*>(value));
            return true;
        } else {
            return false;
        }
    }

    Referable* Target(const void* value) const override {
        if constexpr (IsRef<T>) return static_cast<const T*>(value)->Whole();
        else return nullptr;
    }

private:
    // What goes beyond the type is refused, or it would become another number.
    static T Checked(int64_t whole) {
        using Number =
            typename std::conditional_t<std::is_enum_v<T>, std::underlying_type<T>, std::type_identity<T>>::type;
        // Picks the trait first and takes its ::type afterwards, as underlying_type has none for
        // plain numbers. For a uint8_t, 300 is refused instead of turning into 44, and -1 instead
        // of 255.
        if (!std::in_range<Number>(whole))
            throw BadValue(std::to_string(whole) + " is too much for a " + MarkOf<T>.Name());
        return T(whole);
    }

    template <class E>
    void ReadEntries(std::vector<E>& list, std::string_view text, const LinkPlace& place) const {
        list.clear();
        for (std::string word; TakeWord(text, word);) {
            // A fresh entry for each word, so nothing carries over from the one before.
            E entry{};
            TypeOf<E>().Read(&entry, word, place);
            list.push_back(std::move(entry));
        }
    }
};

template <class T>
const Type& TypeOf() {
    // One object per T for the whole run. Its address serves as the identity of the type:
    // Value::As and Set compare these pointers.
    static const TypeFor<T> type;
    return type;
}

// The common ones are compiled once.
extern template const Type& TypeOf<bool>();
// Each line here needs its matching explicit instantiation in one source file, or linking fails.
extern template const Type& TypeOf<int>();
extern template const Type& TypeOf<float>();
extern template const Type& TypeOf<std::string>();
extern template const Type& TypeOf<Vector3>();
