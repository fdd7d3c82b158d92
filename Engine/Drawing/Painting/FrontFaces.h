#pragma once
#include <span>
#include <vector>

#include "Engine/Models/ModelData.h"
#include "Item.h"
#include "View.h"

// The faces of a batch, by the planes in which they lie.
class FacePlanes {
public:
    FacePlanes(const ModelData& data, const ModelData::Batch& batch);

    // Adds the corners of all faces that turn their front to an eye. Each part has eyes of its own: their place in its
    // space, and 1; or all 0 when nothing of it is seen. `firstVertex`: where the vertices of the batch begin.
    void AddFronts(std::span<const Ogre::Vector4> eyes, uint32_t firstVertex, std::vector<uint32_t>& corners) const;

    const size_t parts;
    uint32_t firstVertex = 0, vertices = 0;  // in the model

private:
    struct Plane {
        Vector3 normal;
        float away;          // from the origin, along the normal
        uint32_t part, end;  // of its corners; those of the next plane follow
    };
    std::vector<Plane> _planes;
    const uint32_t* _corners;
};

// What is drawn of things in one view: only those faces that turn their front to
// the eye. The others would be left out in any case, but not before their corners
// are worked out, and without a graphics card that is most of the driver's work.
class FrontFaces {
public:
    // Between these two, things are taken; they can be drawn from then on until the next begin.
    void Begin(const View& view);
    void End();
    // An item may be several alike, whose vertices follow each other. Answers whether anything of it is seen.
    bool Take(Item& item, const FacePlanes& planes, uint32_t firstVertex);

private:
    struct Taken {
        Item* item;
        size_t first, corners;
    };
    Ogre::Vector3 _eye;
    std::vector<Ogre::Vector4> _eyes;
    std::vector<uint32_t> _corners;
    std::vector<Taken> _taken;
    Ogre::HardwareIndexBufferSharedPtr _buffer;
};
