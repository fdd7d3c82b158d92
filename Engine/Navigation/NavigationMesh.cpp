#include "NavigationMesh.h"

#include <DetourNavMesh.h>

#include <bit>
#include <map>

#include "Engine/Content/Resources.h"
#include "Engine/Log/Log.h"
#include "Engine/Models/BinaryFile.h"

static constexpr uint32_t Version = 0x4e415601;  // another number for each change of what follows

template <class File>
static void Transfer(File& file, NavigationMesh::Data& data) {
    file(data.corner, data.side, data.squares);
}

void NavigationMesh::Data::Write(const std::filesystem::path& file) const {
    BinaryWriter writer;
    uint32_t version = Version;
    writer(version, const_cast<Data&>(*this));
    writer.Save(file);
}

NavigationMesh::Data NavigationMesh::Data::Read(const std::filesystem::path& file) {
    BinaryReader reader(file);
    uint32_t version;
    reader(version);
    if (version != Version) throw std::runtime_error(file.string() + " was built by another version of the game; build the content anew");
    Data data;
    reader(data);
    return data;
}

NavigationMesh::NavigationMesh(Data data) : _data(std::move(data)), _mesh(dtAllocNavMesh()) {
    dtNavMeshParams parameters{{_data.corner.x, _data.corner.y, _data.corner.z}, _data.side, _data.side};
    parameters.maxTiles = int(std::bit_ceil(std::max<size_t>(1, _data.squares.size())));
    parameters.maxPolys = (1 << 22) / parameters.maxTiles;  // the library numbers them with 22 bits
    bool sound = dtStatusSucceed(_mesh->init(&parameters));
    for (std::string& square : _data.squares)
        sound = sound && dtStatusSucceed(_mesh->addTile(reinterpret_cast<unsigned char*>(square.data()), int(square.size()), 0, 0, nullptr));
    if (sound) return;
    dtFreeNavMesh(_mesh);
    throw std::runtime_error("a navigation mesh is damaged; build the content anew");
}
NavigationMesh::~NavigationMesh() { dtFreeNavMesh(_mesh); }

const NavigationMesh* NavigationMesh::Find(const std::string& map) {
    static auto& known = *new std::map<std::string, std::unique_ptr<NavigationMesh>>;
    if (const auto found = known.find(map); found != known.end()) return found->second.get();
    std::unique_ptr<NavigationMesh>& mesh = known[map];
    const std::filesystem::path file = Resources::Find("Maps/" + map, ".navigation");
    if (!file.empty()) Guard("the ways of " + map, [&] { mesh = std::make_unique<NavigationMesh>(Data::Read(file)); });
    return mesh.get();
}
