#pragma once
#include "Engine/Drawing/LooseFaces.h"
#include "Item.h"

// Draws what all sources of loose faces show now.
class LoosePainter {
public:
    void AddItems(const Viewer& viewer, std::vector<Item*>& items);

private:
    struct Drawn {
        LooseFaces faces;
        std::unique_ptr<Ogre::VertexData> vertices;
        std::unique_ptr<Item> solid, clear, added;
    };
    void Fill(Drawn& drawn);

    std::vector<std::unique_ptr<Drawn>> _drawn;  // of each source
};

// Indices that turn each four corners into two triangles; grows as needed.
Ogre::HardwareIndexBufferSharedPtr QuadIndices(size_t quads);
