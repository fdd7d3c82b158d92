#pragma once
#include "Guest.h"

// Where a RoomHost leads its guests.
class House {
public:
    virtual ~House() = default;
    virtual void Enter(Guest& guest) = 0;
    virtual void Leave(Guest& guest) = 0;
    virtual void Receive(Guest& guest, std::string_view packet) = 0;  // fails with BadPacket
    // Nothing is urgent here, and a line may be silent for a while.
    virtual bool IsCalm() const { return false; }
};

class Houses {
public:
    virtual ~Houses() = default;
    virtual std::shared_ptr<House> Find(const std::string& version) = 0;  // none: he is sent away
    virtual void LookAround() = 0;                                        // a few times a second
};
