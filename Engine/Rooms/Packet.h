#pragma once
#include <bit>
#include <cmath>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Maths/Quaternion.h"

// Something that can't be read. Whoever receives it drops the packet.
struct BadPacket : std::runtime_error {
    using runtime_error::runtime_error;
};

template <class T>
concept Plain = std::is_arithmetic_v<T> || std::is_enum_v<T>;

// Values one after the other, as they travel. They are read in the same order, as the same types.
// A type of one's own has `void Write(PacketWriter&, const T&)` and `void Read(PacketReader&, T&)` beside it.
class PacketWriter {
public:
    template <class T>
    PacketWriter& operator<<(const T& value) {
        static_assert(std::endian::native == std::endian::little);
        if constexpr (Plain<T>) _bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
        else if constexpr (std::convertible_to<T, std::string_view>) WriteText(value);
        else Write(*this, value);
        return *this;
    }
    const std::string& Bytes() const { return _bytes; }

private:
    void WriteText(std::string_view text) {
        *this << uint32_t(text.size());
        _bytes += text;
    }
    std::string _bytes;
};

template <class... T>
std::string Packed(const T&... values) {
    PacketWriter writer;
    (writer << ... << values);
    return writer.Bytes();
}

// Whatever can't be is refused with BadPacket: texts longer than the packet, and numbers that are none.
class PacketReader {
public:
    explicit PacketReader(std::string_view bytes) : _rest(bytes) {}

    template <class T>
    T Take() {
        T value{};
        *this >> value;
        return value;
    }
    template <class T>
    PacketReader& operator>>(T& value) {
        if constexpr (std::same_as<T, bool>) value = Take<uint8_t>() != 0;
        else if constexpr (Plain<T>) std::memcpy(&value, Cut(sizeof value).data(), sizeof value);
        else if constexpr (std::same_as<T, std::string> || std::same_as<T, std::string_view>)
            value = Cut(Take<uint32_t>());
        else Read(*this, value);
        if constexpr (std::floating_point<T>)
            if (!std::isfinite(value)) throw BadPacket("a number is none");
        return *this;
    }
    bool IsAtEnd() const { return _rest.empty(); }
    std::string_view Rest() const { return _rest; }

private:
    std::string_view Cut(size_t length) {
        if (length > _rest.size()) throw BadPacket("it ends too early");
        const std::string_view cut = _rest.substr(0, length);
        _rest.remove_prefix(length);
        return cut;
    }
    std::string_view _rest;
};

template <class T>
void Write(PacketWriter& to, const std::vector<T>& list) {
    to << uint32_t(list.size());
    for (const T& entry : list) to << entry;
}
template <class T>
void Read(PacketReader& from, std::vector<T>& list) {
    for (uint32_t left = from.Take<uint32_t>(); left > 0; left--) {
        if (from.IsAtEnd()) throw BadPacket("a list ends too early");
        list.push_back(from.Take<T>());
    }
}
inline void Write(PacketWriter& to, const Vector3& vector) { to << vector.x << vector.y << vector.z; }
inline void Read(PacketReader& from, Vector3& vector) { from >> vector.x >> vector.y >> vector.z; }
inline void Write(PacketWriter& to, const Quaternion& turn) { to << turn.x << turn.y << turn.z << turn.w; }
inline void Read(PacketReader& from, Quaternion& turn) { from >> turn.x >> turn.y >> turn.z >> turn.w; }
