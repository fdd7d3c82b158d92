#pragma once
#include <map>

#include "Engine/Drawing/Canvas.h"
#include "Item.h"

// Draws all sheets of flat pictures over the world. Those that did not change keep their buffers.
class CanvasPainter {
public:
    void AddItems(int width, int height, std::vector<Item*>& items);

private:
    struct Drawn {
        std::unique_ptr<Ogre::VertexData> vertices;
        std::vector<std::unique_ptr<Item>> items;  // of each run
        bool seen = true;
    };
    void Fill(Drawn& drawn, const CanvasSheet& sheet);

    std::map<const CanvasSheet*, Drawn> _drawn;
    // Of sheets that are gone, for those to come: some drivers
    // keep a little memory for ever with each buffer that is made.
    std::vector<std::unique_ptr<Ogre::VertexData>> _spare;
};
