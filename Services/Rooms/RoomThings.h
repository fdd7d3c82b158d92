#pragma once
#include <deque>

#include "Guest.h"
#include "RoomRules.h"

// What was made in a room, whose it is, and what newcomers must hear:
// how each thing was made, and what was said to it for later ones.
class RoomThings {
public:
    explicit RoomThings(const RoomRules& rules) : _rules(rules) {}

    // Both answer what the others are told. They fail with BadPacket; nothing: it isn't his.
    std::string Create(const Guest& maker, bool isMaster, PacketReader& content);
    std::string Destroy(const Guest& sender, bool isMaster, int32_t view);
    bool Owns(const Guest& guest, bool isMaster, int32_t view) const;
    bool HasFigure(const Guest& guest) const;  // so he plays

    // For newcomers. Where a call is named, the next one of its name takes its place.
    void Keep(const Guest& sender, int32_t view, const std::string& packet, std::string_view call = "");
    void TellAll(const Guest& newcomer) const;
    void Leave(int32_t actor);  // what is his goes with him

private:
    struct Thing {
        int32_t actor;  // who made it
        bool isOfRoom;  // then it belongs to the master, and outlives who made it
        const RoomRules::Object* rule;
    };
    struct Kept {
        int32_t view;
        std::string userId, origin, packet, call;

        size_t Size() const { return packet.size() + 1000; }  // many small ones are a burden too
    };
    void Forget(const std::function<bool(const Kept&)>& isOver);

    const RoomRules& _rules;
    std::map<int32_t, Thing> _things;  // by view
    std::deque<Kept> _kept;
    std::map<std::string, size_t> _bytesOfUser, _bytesOfOrigin;  // who leaves and comes again has said no less
};
