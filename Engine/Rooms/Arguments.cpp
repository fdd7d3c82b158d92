/*
 * Puts one Value of a call into a packet and takes it out again. Each value travels as a byte for
 * its kind and then its content; lists come back to the same two functions for their entries, and
 * types of the game's own go through the functions registered with Relay. Whatever can't be sent
 * or understood ends in BadPacket.
 */
#include "Arguments.h"

#include "Relay.h"

// The numbers travel, so both ends must agree on them: a new kind belongs at the end.
enum class Kind : uint8_t { None, Flag, Whole, Number, Text, Turn, List, Custom };

void Write(PacketWriter& to, const Value& value) {
    int64_t whole;
    double number;
    // The order of the tests matters. Registered types come first, so their own writer wins over
    // the built-in ways, and text comes last as it takes whatever is left. A whole number takes 1
    // + 8 = 9 bytes.
    if (value.IsNone()) to << Kind::None;
    else if (value.Target()) throw BadPacket("an object can't be sent");
    else if (const auto* custom = Relay::FindType(*value.Kind()))
        to << Kind::Custom << custom->code << custom->write(value);
    else if (value.Kind() == &TypeOf<bool>()) to << Kind::Flag << value.As<bool>();
    else if (value.Kind() == &TypeOf<Quaternion>()) to << Kind::Turn << value.As<Quaternion>();
    else if (value.Kind() == &TypeOf<Value::List>()) to << Kind::List << value.As<Value::List>();
    else if (value.ToWhole(whole)) to << Kind::Whole << whole;
    else if (value.ToNumber(number)) to << Kind::Number << number;
    else to << Kind::Text << value.Text();
}

// An unregistered code and bytes that the type's own reader refuses end alike.
static Value ReadCustom(PacketReader& from) {
    const auto* const custom = Relay::FindType(from.Take<uint8_t>());
    const auto value = custom ? custom->read(from.Take<std::string>()) : std::nullopt;
    return value ? *value : throw BadPacket("an argument is of no known type");
}

static int depth = 0;
// Eight lists may lie in each other; the ninth finds depth at 8 and throws. It throws before
// counting, as no destructor runs for a guard that wasn't finished. Without a limit a packet could
// nest lists, at 5 bytes a level, until the stack runs out.
struct Deeper {
    Deeper() {
        constexpr int most = 8;
        if (depth == most) throw BadPacket("lists lie too deep in lists");
        depth++;
    }
    ~Deeper() { depth--; }
};
void Read(PacketReader& from, Value& value) {
    switch (from.Take<Kind>()) {
        case Kind::None:
            return void(value = {});
        case Kind::Flag:
            return void(value = from.Take<bool>());
        case Kind::Whole:
            return void(value = from.Take<int64_t>());
        case Kind::Number:
            return void(value = from.Take<double>());
        case Kind::Text:
            return void(value = from.Take<std::string>());
        case Kind::Turn:
            return void(value = from.Take<Quaternion>());
        case Kind::List: {
            const Deeper guard;
            return void(value = from.Take<Value::List>());
        }
        case Kind::Custom:
            return void(value = ReadCustom(from));
    }
    // The kind is copied from the packet unchecked, so a byte beyond Custom passes the switch and
    // ends here.
    throw BadPacket("an argument is of no known kind");
}
