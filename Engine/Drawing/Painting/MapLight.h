#pragma once
#include <vector>

#include "Engine/Models/ModelData.h"
#include "Item.h"

// The light of the maps at any place, for things that move: what
// their lamps give, and how much of the sky's light arrives.
class MapLight {
public:
    // Call once a frame: takes over the maps that are there.
    void Follow();

    Item::Light At(const Vector3& place) const;
    // Against the former frame.
    bool HasChanged() const { return _hasChanged; }

private:
    struct Lamp {
        bool operator==(const Lamp&) const = default;
        Vector3 place;
        Ogre::Vector3 light;
        float reach;
    };
    struct Room {
        bool operator==(const Room&) const = default;
        Pose map;
        const ModelData::Room* room;
    };
    std::vector<Lamp> _lamps;
    std::vector<Room> _rooms;
    bool _hasChanged = false;
};
