/*
 * Keeps one navigation mesh for each map asked for. Find starts work only when the map's arrival
 * number has changed: a map with a number is baked by a helper and handed over through
 * Frame::Later, any other is read from its file at once. Both ways end in the constructor, which
 * gives the stored squares to the library.
 */
#include "NavigationMesh.h"

#include <DetourNavMesh.h>

#include <bit>
#include <map>

#include "Baking/NavigationBaker.h"
#include "Engine/Content/Resources.h"
#include "Engine/Log/Log.h"
#include "Engine/Models/BinaryFile.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Helpers.h"

static constexpr uint32_t Version = 0x4e415602;  // another number for each change of what follows

template <class File>
static void Transfer(File& file, NavigationMesh::Data& data) {
    file(data.corner, data.side, data.squares);
}

void NavigationMesh::Data::Write(const std::filesystem::path& file) const { BinaryWriter::Write(*this, file, Version); }
NavigationMesh::Data NavigationMesh::Data::Read(const std::filesystem::path& file) {
    return BinaryReader::Read<Data>(file, Version);
}

NavigationMesh::NavigationMesh(Data data) : _data(std::move(data)), _mesh(dtAllocNavMesh()) {
    dtNavMeshParams parameters{{_data.corner.x, _data.corner.y, _data.corner.z}, _data.side, _data.side};
    // Squares and polygons share the 22 bits, so the count is rounded up to a power of two: 100
    // squares make 128 tiles, which leaves 4194304 / 128 = 32768 polygons for each.
    parameters.maxTiles = int(std::bit_ceil(std::max<size_t>(1, _data.squares.size())));
    parameters.maxPolys = (1 << 22) / parameters.maxTiles;  // the library numbers them with 22 bits
    bool sound = dtStatusSucceed(_mesh->init(&parameters));
    for (std::string& square : _data.squares) {
        auto* const bytes = reinterpret_cast<unsigned char*>(square.data());
        // Without flags the library doesn't take over the bytes: they must stay in _data as long
        // as the mesh lives.
        sound = sound && dtStatusSucceed(_mesh->addTile(bytes, int(square.size()), 0, 0, nullptr));
    }
    if (sound) return;
    // A constructor that throws gets no destructor call, so the mesh is freed here.
    dtFreeNavMesh(_mesh);
    throw std::runtime_error("a navigation mesh is damaged; build the content anew");
}
NavigationMesh::~NavigationMesh() { dtFreeNavMesh(_mesh); }

namespace {
    struct Known {
        int arrival = -1;  // of the map that it was made for
        std::shared_ptr<const NavigationMesh> mesh;
    };
    Known& Of(const std::string& map) {
        static auto& all = *new std::map<std::string, Known>;
        return all[map];
    }

    void Make(const std::string& name, const ModelData& map) {
        const NavigationBaker baker(map);
        std::vector<std::string> squares;
        for (size_t i = 0; i < baker.Squares(); i++) squares.push_back(baker.Bake(i));
        auto mesh = std::make_shared<const NavigationMesh>(baker.Join(std::move(squares)));
        Frame::Later([name, mesh, arrival = map.arrival] {
            // If the map has arrived anew during the baking, this mesh belongs to the former one
            // and is dropped.
            if (Known& known = Of(name); known.arrival == arrival) known.mesh = mesh;
        });
    }
}

std::shared_ptr<const NavigationMesh> NavigationMesh::Find(const std::string& map) {
    const ModelData* const data = ModelData::Find(map);
    const int arrival = data ? data->arrival : 0;
    Known& known = Of(map);
    if (known.arrival == arrival) return known.mesh;
    // Noted before the work begins: whoever asks meanwhile starts no second baking, and a file
    // that is absent or damaged isn't tried again at each call.
    known = {arrival, nullptr};
    if (arrival) {
        Helpers::Do([map, copy = *data] { Guard("the ways of " + map, [&] { Make(map, copy); }); });
    } else if (const std::filesystem::path file = Resources::Find("Maps/" + map, ".navigation"); !file.empty()) {
        Guard("the ways of " + map, [&] { known.mesh = std::make_shared<const NavigationMesh>(Data::Read(file)); });
    }
    return known.mesh;
}
