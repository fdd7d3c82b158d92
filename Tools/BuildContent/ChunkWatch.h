#pragma once
#include "Engine/Maths/Random.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Models/Sights.h"
#include "SightLines.h"

// Finds out which chunks of a map are seen from where, eighth by eighth of the cells that an eye can be in. It looks at
// spots on their faces: first at any, then at those that are seen from beside, since what shows through a window or
// above a wall is seldom met by chance.
class ChunkWatch {
public:
    // Tells `sights` which batches are one chunk. `open`: the cell of each row.
    ChunkWatch(const ModelData& map, const SightLines& lines, Sights& sights, const std::vector<int>& open);
    void Look();
    // What a row of `sights` ends with.
    std::string SeenFrom(size_t row) const;

private:
    struct Spot {
        Vector3 place, normal;  // without one it is seen from both sides
    };
    struct Face {
        Vector3 corners[3], normal;
    };
    struct Chunk {
        std::vector<size_t> batches;
        bool isBeyond = false;  // reaches out of the map
        std::vector<Face> faces;
        std::vector<Spot> spots;
    };
    struct Place {  // of an eighth, counted in eighths
        int x, y, z;
    };

    static void AddFaces(const ModelData& map, const ModelData::Batch& batch, std::vector<Face>& faces);
    static std::vector<Spot> SpotsOn(const std::vector<Face>& faces, uint64_t seed);
    Place PlaceOf(size_t eighth) const;
    int EighthAt(const Place& place) const;
    std::vector<size_t> Beside(size_t eighth) const;
    void LookFrom(size_t row, uint64_t pass);
    void LookAnywhere(size_t eighth, size_t chunk, RandomSequence& chance);
    void LookWhereOthersDo(size_t eighth, size_t chunk, const std::vector<size_t>& beside, RandomSequence& chance);
    void Doubt(size_t eighth);
    void Note(size_t eighth, size_t chunk, uint16_t spot);
    bool Sees(size_t eighth, size_t chunk, int spot, RandomSequence& chance);

    const SightLines& _lines;
    const Sights& _sights;
    const std::vector<int>& _open;
    std::vector<Chunk> _chunks;
    // Eighth by eighth, the number of a spot on each chunk from 1 on, or 0; and as it was before this pass.
    std::vector<uint16_t> _seen, _before;
};
