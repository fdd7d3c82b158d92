#pragma once
#include "Engine/Drawing/LooseFaces.h"
#include "Item.h"

// Draws what all sources of loose faces show now.
class LoosePainter {
public:
    void AddItems(const Viewer& viewer, std::vector<Item*>& items);
    // One face without extent of each kind, from each source.
    void AddRehearsal(std::vector<Item*>& items);

private:
    struct Drawn {
        LooseFaces faces;
        std::unique_ptr<Ogre::VertexData> vertices;
        std::unique_ptr<Item> solid, clear, added;
    };
    static void Fill(Drawn& drawn, std::vector<Item*>& items);

    std::vector<std::unique_ptr<Drawn>> _drawn;  // of each source
};

// Indices that turn each four corners into two triangles; grows as needed.
Ogre::HardwareIndexBufferSharedPtr QuadIndices(size_t quads);
