/*
 * Puts properties, rooms and room options into packets and takes them out again, field by field
 * without names, so each Write and its Read must keep the same fields in the same order.
 */
#include "RelayProperties.h"

#include "RelayRoom.h"

void Write(PacketWriter& to, const RelayProperties& properties) {
    to << uint16_t(properties.Values().size());
    for (const auto& [name, content] : properties.Values()) {
        // The kind is the place in Content, such as 0 for bool and 4 for double, so a new order
        // there changes what packets mean.
        to << name << uint8_t(content.index());
        std::visit([&](const auto& value) { to << value; }, content);
    }
}

// Turns the number into a type by trying one kind after the other: 4 passes bool and the three
// whole numbers and takes a double. From 6 on no kind is left, and it throws.
template <size_t kind = 0>
static RelayProperties::Content ReadContent(PacketReader& from, size_t wanted) {
    if constexpr (kind < std::variant_size_v<RelayProperties::Content>) {
        if (kind == wanted) return from.Take<std::variant_alternative_t<kind, RelayProperties::Content>>();
        return ReadContent<kind + 1>(from, wanted);
    } else {
        throw BadPacket("a property is of no known kind");
    }
}
void Read(PacketReader& from, RelayProperties& properties) {
    for (int left = from.Take<uint16_t>(); left > 0; left--) {
        const std::string name = from.Take<std::string>();
        properties.Set(name, ReadContent(from, from.Take<uint8_t>()));
    }
}

void Write(PacketWriter& to, const RelayRoom& room) {
    to << room.name << room.playerCount << room.maxPlayers << room.isVisible << room.hasPassword << room.properties;
}
void Read(PacketReader& from, RelayRoom& room) {
    from >> room.name >> room.playerCount >> room.maxPlayers >> room.isVisible >> room.hasPassword >> room.properties;
}

void Write(PacketWriter& to, const RoomOptions& options) {
    to << options.name << options.maxPlayers << options.isVisible << options.isOpen << options.password
       << options.properties << options.listedKeys << options.orOneWithSame;
}
void Read(PacketReader& from, RoomOptions& options) {
    from >> options.name >> options.maxPlayers >> options.isVisible >> options.isOpen >> options.password >>
        options.properties >> options.listedKeys >> options.orOneWithSame;
}
