#pragma once
#include <map>
#include <memory>

#include "Engine/Drawing/Model.h"
#include "Engine/Maths/Bounds.h"
#include "Engine/Models/Sights.h"
#include "MapLight.h"
#include "MeshCrowd.h"
#include "View.h"

// Draws the models of the scene, those parts of them that can be seen, in as much detail as their distance deserves.
class ModelPainter {
public:
    // Call once a frame: takes over what came, went and moved.
    void Follow();
    // Shadows are looked up only where the sun's view reaches; without one nowhere.
    void AddItems(const View& view, const View* sun, std::vector<Item*>& items);

    // The shadows of what rests are drawn once, into a map, and those of all others in each frame. This is one of
    // several equally large shares of the next map, which holds as soon as it is taken.
    void AddResting(const View& sun, std::vector<Item*>& items, int share, int shares);
    void TakeNextMap() { _map = 1 - _map; }
    // What else throws shadows into the sun's view that somebody sees, with the places that it covers. `way`: of a
    // shadow, for each meter that it falls.
    std::vector<Bounds> AddMoving(
        const View& sun, const View& view, const Vector3& way, float ground, std::vector<Item*>& items);

    // These count up: when a map of the world came or went,
    int WorldVersion() const { return _worldVersion; }
    // and when something has left a shadow behind.
    int LeftVersion() const { return _leftVersion; }
    // Something rests that the map doesn't have yet.
    bool IsMapDue() const { return _isMapDue; }

private:
    struct Buffers {
        std::unique_ptr<Ogre::VertexData> vertices;
        std::vector<std::unique_ptr<FacePlanes>> planes;  // of each batch, once it is drawn
        std::vector<float> reaches;                       // of each part: meters from its joint to its farthest corner
    };
    // Over the border between two levels of detail: for a moment both are
    // drawn, the one that goes ever thinner, so that nothing changes at once.
    struct Crossing {
        // Meters from the border where all is done, however fast one goes.
        static constexpr float Before = 18, Behind = 12;
        float share = 0;  // that lies behind it
        bool isBeyond = false;
        void Go(float away, float border, float step);
    };
    struct Piece {  // what is drawn of one batch
        std::unique_ptr<Item> item;
        bool fixed;  // has no matrix at all
        bool rests;
        int quietFrames = 0;
        int number = 0;        // says in which share of a map it is drawn
        bool isInMap[2] = {};  // of the shadows of what rests: the one that holds, and the next
        Crossing into, out;
        long seenIn = -10;  // the last frame
        bool IsInMap() const { return isInMap[0] || isInMap[1]; }
    };
    struct Drawn {  // one Model
        Ref<Model> model;
        const ModelData* data = nullptr;
        // A map in its real size, which stays where it appears; a small one is a thing like others.
        bool isWorld = false;
        std::vector<Piece> pieces;  // of each batch
        unsigned switches = 0;      // that its material asks for
        Ogre::TexturePtr texture;   // in place of the tiles
        bool plain = true;          // looks as the art says
        bool standsOut = false;     // see Engine/Drawing/StandsOut.h
        bool seen = true;
        Bounds bounds;                   // of a model with joints: where its parts are now, in the world
        const Sights* sights = nullptr;  // of a map: what its houses and hills hide
    };
    struct Outlook {  // from an eye over one map
        const Drawn& map;
        Vector3 place;
        Sights::Look look;
    };

    Buffers& BuffersOf(const ModelData& data);
    Drawn Begin(Model& model);
    void Paint(Drawn& drawn);
    void Place(Drawn& drawn);
    bool PlaceParts(const Drawn& drawn, const ModelData::Batch& batch, Item& item) const;
    void Surround(Drawn& drawn);
    static bool Sees(const View& view, const Drawn& drawn, const ModelData::Batch& batch, const Pose& pose);
    static Bounds SpaceOf(const Drawn& drawn, size_t piece, const Pose& pose);
    std::vector<Outlook> OutlooksOf(const View& view) const;
    static bool IsHidden(const std::vector<Outlook>& outlooks, const Drawn& drawn, size_t piece, const Pose& pose);
    static bool IsSeaOfSmall(const Drawn& drawn, const ModelData::Batch& batch);
    void Rest(Piece& piece, bool moved);
    bool Casts(const View& sun, const Drawn& drawn, size_t piece, const Pose& pose) const;
    unsigned SwitchesFor(const Drawn& drawn, size_t piece) const;
    float ShareOf(Piece& piece, const ModelData::Batch& batch, float away) const;
    const FacePlanes& PlanesOf(const ModelData& data, size_t piece);
    // Draws the piece itself, or one more thing of its crowd.
    void Add(Drawn& drawn, size_t piece, unsigned switches, std::vector<Item*>& items);
    void AddCrowds(std::vector<Item*>& items);
    static void AddEdges(std::vector<Item*>& items);

    std::map<const ModelData*, Buffers> _buffers;
    std::map<const Model*, Drawn> _drawn;
    std::map<std::pair<const ModelData::Batch*, unsigned>, MeshCrowd> _crowds;
    FrontFaces _faces;
    MapLight _mapLight;
    int _worldVersion = 0, _leftVersion = 0, _pieces = 0;
    int _map = 0;
    bool _isMapDue = false;
    long _frames = 0;
};
