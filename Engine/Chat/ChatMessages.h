#pragma once
#include "ChatClient.h"
#include "Engine/Rooms/Packet.h"

// What a game and the chat service say to each other, over a line like that to the rooms.
// Each packet begins with one of these; what it holds besides stands behind it. Whatever
// must not get lost or come twice has a number, since the line may break at any moment.

enum class ToChat : uint8_t {
    // Number of the game's run, of the last private line that it has, of the last line of its own that it has no more.
    Begin,
    Leave,
    // List of channels, list of the last line that it has of each, how many of those before a newcomer wants.
    Subscribe,
    Publish,   // number, channel, text
    Tell,      // number, user, text
    Complain,  // number, user, nothing
    Presence,  // presence
    Watch,     // list of users
    Heard,     // number of the last private line that it has
};

enum class FromChat : uint8_t {
    Begun,       //
    Subscribed,  // list of channels
    Taken,       // number of the last line of its own that needn't come again
    Lines,       // channel, number of the last one, list of Line
    Told,        // number, Line, channel, the sender's home
    Complained,  // number, as those that were told have it
    Presences,   // list of users, list of presences
};

namespace ChatLimits {
    constexpr const char* greeting = "chat 2";  // in place of the version of a room: nobody lands in the wrong service
    constexpr size_t line = 2 << 10;            // bytes of what all read
    constexpr size_t told = 150 << 10;          // of what one game tells another, such as the looks of a squad of three
    constexpr size_t kept = 50;                 // lines of each channel
    constexpr size_t watched = 500;             // people
}

inline void Write(PacketWriter& to, const ChatClient::Line& line) { to << line.sender << line.name << line.text; }
inline void Read(PacketReader& from, ChatClient::Line& line) { from >> line.sender >> line.name >> line.text; }
