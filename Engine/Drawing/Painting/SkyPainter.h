#pragma once
#include "Engine/Models/ModelData.h"
#include "Item.h"

// The sky behind everything: a dome whose corners carry its colors. Below the horizon there is nothing but the horizon's color, which the
// picture begins with.
class SkyPainter {
public:
    SkyPainter();
    Item& ItemFor(const ModelData::Surroundings& light);

private:
    void Color(const ModelData::Surroundings& light);

    std::unique_ptr<Ogre::VertexData> _vertices;
    std::vector<Vector3> _directions;
    std::unique_ptr<Item> _item;
    ModelData::Surroundings _colored;
};
