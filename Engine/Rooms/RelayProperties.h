#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <variant>

#include "Packet.h"

// What everybody in a room can read about the room or a player. Each value keeps the kind that it was written with.
class RelayProperties {
public:
    using Content = std::variant<bool, uint8_t, int32_t, int64_t, double, std::string>;

    RelayProperties() = default;
    RelayProperties(std::initializer_list<std::pair<const std::string, Content>> values) : _values(values) {}

    const std::map<std::string, Content>& Values() const { return _values; }
    void Set(const std::string& name, Content value) { _values[name] = std::move(value); }
    void Remove(const std::string& name) { _values.erase(name); }
    void Merge(const RelayProperties& changes) {
        for (const auto& [name, value] : changes._values) _values[name] = value;
    }

    // None when it is missing or of a kind that can't be read so: numbers turn into each other, nothing else does.
    template <class T>
    std::optional<T> Get(const std::string& name) const {
        const auto found = _values.find(name);
        if (found == _values.end()) return {};
        return std::visit([](const auto& value) { return Convert<T>(value); }, found->second);
    }

private:
    template <class T, class V>
    static std::optional<T> Convert(const V& value) {
        constexpr bool numbers =
            std::is_arithmetic_v<T> && std::is_arithmetic_v<V> && !std::is_same_v<T, bool> && !std::is_same_v<V, bool>;
        if constexpr (std::is_same_v<T, V>) return value;
        else if constexpr (numbers && std::is_integral_v<T> && std::is_floating_point_v<V>) return ToWhole<T>(value);
        else if constexpr (numbers) return T(value);
        else return {};
    }
    template <class T>
    static std::optional<T> ToWhole(double value) {
        constexpr double beyond = double(std::numeric_limits<T>::max());
        if (!(value > -beyond && value < beyond)) return {};
        return T(value);
    }

    std::map<std::string, Content> _values;
};
void Write(PacketWriter& to, const RelayProperties& properties);
void Read(PacketReader& from, RelayProperties& properties);
