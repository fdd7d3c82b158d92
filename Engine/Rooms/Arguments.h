#pragma once
#include "Engine/Describe/Value.h"
#include "Packet.h"

// How the arguments of a call travel: flags, numbers, texts, turns, lists and types of the game's own as they are, all
// else as its text. What points at an object can't; BadPacket says so.
void Write(PacketWriter& to, const Value& value);
void Read(PacketReader& from, Value& value);
