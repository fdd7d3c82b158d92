#pragma once
#include "UserMaps.h"

// A built map on its way to the others in a room. They look through what has come, since other games may send anything.
class SharedMap {
public:
    static std::string Pack(const UserMaps::Map& map);
    static std::string Unpack(const std::string& packed);  // into JSON; empty when it can't be read

    // None when nobody could play there. What this game can't have built
    // is left out: unknown blocks, places far away, more than fits.
    static std::optional<UserMaps::Map> Read(const std::string& json);
};
