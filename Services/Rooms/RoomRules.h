#pragma once
#include <algorithm>
#include <functional>

#include "Engine/Rooms/RoomMessages.h"

// Who may change what in a room, to what, and when; how many things he may have there, and how often he may say what.
// RoomRules.cpp has the table of this game.
struct RoomRules {
    // Opener: it stays as he has made it. Owner: whose it is. Survivor: none of the others lives.
    enum class Who { Opener, Master, Owner, Survivor, Everybody };
    using Content = RelayProperties::Content;

    // Somebody wants to change a property, of the room or of his own.
    struct Wish {
        const Content& value;
        const RelayProperties &room, &his;
        double now = 0;                // by the clock of the rooms, which begins anew after 2^32 milliseconds
        bool isMaster = false;         // he is the one who decides for all
        bool isAgain = false;          // he has changed this one before
        int people = 0, inBattle = 0;  // in the room, and of these who have reached its map
        double sinceMet = 0;           // seconds since the second one came in
    };
    struct Property {
        std::string name;
        Who who = Who::Everybody;
        std::function<bool(const Content& value)> isValue;
        std::function<bool(const Wish& wish)> fits = {};  // into the moment; none: it always does
    };
    struct Object {
        std::string path;
        size_t most = 0;        // that one player has at a time
        bool isFigure = false;  // whoever plays has it as long as he is there
        bool isOfRoom = false;  // the master makes it for all; nothing else
    };
    struct Call {
        std::string name;
        double eachSecond = 0;
        Who who = Who::Everybody;  // of those whom the NetworkView of its object lets
    };
    struct Message {
        ToRooms kind;
        double eachSecond = 0;
    };

    // What has no row: a property of the room is the master's, one of a
    // player his own, and objects and calls are only counted together.
    std::vector<Property> ofRoom, ofPlayer;
    std::vector<Object> objects;
    std::vector<Call> calls;
    std::vector<Message> messages;
    // The flags of a player who has reached the map, and who is out.
    std::string inBattle, dead;
    std::string squad;  // that he leads: these users need no password
    // Then nobody else comes in, and the lobby doesn't list it.
    std::function<bool(const RelayProperties& room, double now)> hasBegun;

    size_t mostObjects = 60;  // that one player has at a time, all together
    size_t mostExpected = 2;  // for whom one player has places kept
    size_t mostRooms = 20;    // that were opened from one address

    static const RoomRules& OfThisGame();

    template <class Row>
    static const Row* Find(const std::vector<Row>& rows, const auto& key, auto Row::*field) {
        const auto found = std::ranges::find(rows, key, field);
        return found == rows.end() ? nullptr : &*found;
    }
};
