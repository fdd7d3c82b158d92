#pragma once
#include "Engine/Drawing/Surroundings.h"
#include "Item.h"

// The sky behind everything: a dome whose corners carry its colors, and on it sun, moon and stars, made of squares like
// all here. Below the horizon there is nothing but the horizon's color, which the picture begins with.
class SkyPainter {
public:
    SkyPainter();
    Item& ItemFor(const Air& air);

private:
    struct Corner {
        float place[3];
        uint8_t color[4];
    };
    struct Star {
        Vector3 way;  // in the sky that isn't turned
        float size, strength;
    };

    void Paint(const Air& air);
    // A square that faces the eye. Sizes are shares of its distance.
    void AddSquare(const Vector3& way, float wide, float high, const Color& color);
    void AddDisc(const Vector3& way, float size, const Color& color);

    std::unique_ptr<Ogre::VertexData> _vertices;
    Ogre::HardwareIndexBufferSharedPtr _order;
    std::vector<Vector3> _directions;
    std::vector<Star> _stars;
    std::vector<Corner> _corners;
    std::unique_ptr<Item> _item;
    Air _painted;
};
