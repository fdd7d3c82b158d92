#pragma once
#include <optional>

#include "RoomMessages.h"

// Closes what a game and the room service say to each other, so that nobody else reads or writes it. Each connection
// has a key of its own. A packet can be opened once, and none that was sent before it can be opened after it.
class Seal {
public:
    enum class Side : uint8_t { Game, Rooms };
    static constexpr size_t KeySize = 32;

    Seal(std::string key, Side side);  // the key has KeySize bytes
    std::string Close(std::string_view packet, Way way);
    std::optional<std::string> Open(std::string_view closed, Way way);

private:
    std::string _key;
    Side _side;
    uint64_t _sent[2]{}, _seen[2]{};  // for each way
};
