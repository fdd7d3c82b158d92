#pragma once
#include "Packet.h"
#include "RelayRoom.h"

// What a game and the room service say to each other. Each packet begins with one of these; what it holds besides
// stands behind it. `actor` is the number of a player in his room, `view` that of an object that all see.

enum class ToRooms : uint8_t {
    AskTime,     // double: comes back with the answer
    CreateRoom,  // RoomOptions, list of expected users
    JoinRoom,    // name, list of expected users, password
    LeaveRoom,   //
    FindPeople,  // list of users
    ChangeRoom,  // RelayProperties
    ShowRoom,    // bool: whether the lobby lists it
    ChangeMe,    // RelayProperties
    MakeMaster,  // actor
    Create,      // view, bool: of the room, bytes of what it is
    Destroy,     // view
    Call,        // CallFor, actor, view, bytes of the call
    State,       // double: when it was so, list of StateOfView. The only one that may get lost
};

enum class ToGame : uint8_t {
    Time,   // double: what was asked with; double: the clock of the rooms
    Rooms,  // list of RelayRoom
    // Actor of this game, actor of the master, RelayRoom, list of Person. What was made and called before follows.
    Entered,
    NotCreated,     // sentence
    NotEntered,     // code, sentence
    Left,           //
    People,         // list of users, list of the names of their rooms
    RoomChanged,    // actor of who did it, RelayProperties
    RoomStays,      // list of what he can't change now, RelayProperties: as it is; what is missing there isn't set
    RoomShown,      // bool
    PersonCame,     // Person
    PersonLeft,     // actor
    PersonChanged,  // actor, RelayProperties
    PersonNamed,    // actor, nickname
    Master,         // actor
    Created,        // actor, view, bool: of the room, bytes
    Destroyed,      // view
    Called,         // actor, view, bytes
    States,         // actor, double, list of StateOfView
};

enum class CallFor : uint8_t { Others, OthersAndLater, Lasting, Master, One };  // see NetworkView::Target

// What a service says when it ends a line. One that is lost ends without a word.
// Closed: the service itself ends, as it does when nobody plays on its machine any more.
enum class Farewell : uint32_t { None, SentAway, Closed };

// The ways of a packet: in order and surely, or the newest only.
enum class Way : uint8_t { Sure, Loose };

struct StateOfView {
    int32_t view = 0;
    std::string bytes;
};
inline void Write(PacketWriter& to, const StateOfView& state) { to << state.view << state.bytes; }
inline void Read(PacketReader& from, StateOfView& state) { from >> state.view >> state.bytes; }

// Somebody in a room, as the others hear of him.
struct Person {
    int32_t actor = 0;
    std::string userId, nickname;
    RelayProperties properties;
};
inline void Write(PacketWriter& to, const Person& person) {
    to << person.actor << person.userId << person.nickname << person.properties;
}
inline void Read(PacketReader& from, Person& person) {
    from >> person.actor >> person.userId >> person.nickname >> person.properties;
}

namespace RoomLimits {
    constexpr size_t message = 256 << 10;  // bytes
    constexpr size_t answer = 32 << 20;    // a room with all its people is more than one of them may say
    constexpr size_t keptOfOne = 4 << 20;  // of what one player has the service keep for newcomers
    constexpr size_t properties = 500, text = 64 << 10, name = 200;
    constexpr size_t listed = 4 << 10;    // what the lobby shows of a room
    constexpr size_t peopleSought = 500;  // at once
}
