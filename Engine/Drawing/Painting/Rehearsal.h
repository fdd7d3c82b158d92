#pragma once
#include <set>

#include "Item.h"

// The driver makes a program when something is first drawn with it, and that takes longer than a picture may. So each
// is used while a map loads, on faces without extent.
class Rehearsal {
public:
    Rehearsal();
    // What to draw into each kind of target, and into the shadow
    // map. Nothing but the first time, and when shadows come.
    std::vector<Item*> Items(bool withShadows);

private:
    std::unique_ptr<Ogre::VertexData> _corners;
    Ogre::HardwareIndexBufferSharedPtr _indices;
    std::vector<std::unique_ptr<Item>> _items;
    std::set<unsigned> _done;
};
