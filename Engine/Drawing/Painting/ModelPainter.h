#pragma once
#include <map>
#include <memory>

#include "Engine/Drawing/Model.h"
#include "Item.h"
#include "View.h"

// Draws the models of the scene, those parts of them that can be seen, in as much detail as their distance deserves.
class ModelPainter {
public:
    // Call once a frame: takes over what came, went and moved.
    void Follow();
    void AddItems(const View& view, std::vector<Item*>& items);
    // What throws shadows into this box: things that stand still, or things that move.
    void AddCasters(bool still, const View& sun, std::vector<Item*>& items);
    // Counts up when what stands still has changed.
    int StillVersion() const { return _stillVersion; }

private:
    struct Buffers {
        std::unique_ptr<Ogre::VertexData> vertices;
        Ogre::HardwareIndexBufferSharedPtr indices;
    };
    struct Drawn {  // one Model
        Ref<Model> model;
        const ModelData* data = nullptr;
        std::vector<std::unique_ptr<Item>> items;  // of each batch
        bool still = false, seen = true;
    };

    const Buffers& BuffersOf(const ModelData& data);
    void Place(Drawn& drawn);
    unsigned SwitchesFor(const ModelData::Batch& batch, bool moves) const;

    std::map<const ModelData*, Buffers> _buffers;
    std::map<const Model*, Drawn> _drawn;
    int _stillVersion = 0;
};
