#pragma once
#include <map>
#include <memory>

#include "Crowd.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Maths/Bounds.h"
#include "MapLight.h"
#include "View.h"

// Draws the models of the scene, those parts of them that can be seen, in as much detail as their distance deserves.
class ModelPainter {
public:
    // Call once a frame: takes over what came, went and moved.
    void Follow();
    // Shadows are looked up only where the sun's view reaches; without one nowhere.
    void AddItems(const View& view, const View* sun, std::vector<Item*>& items);

    struct Ball {
        Vector3 middle;
        float reach;
    };
    // What throws shadows into the sun's view: all that rests, or all that moves, with the places that it covers. Of several shares that are
    // equally large only one.
    std::vector<Ball> AddCasters(bool resting, const View& sun, std::vector<Item*>& items, int share = 0, int shares = 1);
    // Counts up when what rests has changed.
    int RestingVersion() const { return _restingVersion; }

private:
    struct Buffers {
        std::unique_ptr<Ogre::VertexData> vertices;
        Ogre::HardwareIndexBufferSharedPtr indices;
        std::vector<float> reaches;  // of each part: meters from its joint to its farthest corner
    };
    struct Piece {  // what is drawn of one batch
        std::unique_ptr<Item> item;
        bool fixed;  // has no matrix at all
        bool rests;
        int quietFrames = 0;
    };
    struct Drawn {  // one Model
        Ref<Model> model;
        const ModelData* data = nullptr;
        std::vector<Piece> pieces;  // of each batch
        unsigned switches = 0;      // that its material asks for
        Ogre::TexturePtr texture;   // in place of the tiles
        bool plain = true;          // looks as the art says
        bool seen = true;
        Bounds bounds;  // of a model with joints: where its parts are now, in the world
    };

    const Buffers& BuffersOf(const ModelData& data);
    Drawn Begin(Model& model);
    void Paint(Drawn& drawn);
    void Place(Drawn& drawn);
    void Surround(Drawn& drawn);
    static bool Sees(const View& view, const Drawn& drawn, const ModelData::Batch& batch, const Pose& pose);
    void Rest(Piece& piece, bool moved);
    unsigned SwitchesFor(const Drawn& drawn, size_t piece) const;
    // Draws the piece itself, or one more thing of its crowd.
    void Add(Drawn& drawn, size_t piece, unsigned switches, std::vector<Item*>& items);
    void AddCrowds(std::vector<Item*>& items);

    std::map<const ModelData*, Buffers> _buffers;
    std::map<const Model*, Drawn> _drawn;
    std::map<std::pair<const ModelData::Batch*, unsigned>, Crowd> _crowds;
    MapLight _mapLight;
    int _restingVersion = 0;
    long _frames = 0;
};
